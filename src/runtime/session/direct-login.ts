/** How development builds log in without the web server. Deployments set their own code before the login. */
export const directLogin = {
  accountPrefix: "web_86_1_",
  code: "100000000000000",
};
