/** How editions without a publisher log in on the game server. Deployments set their own. */
export const directLogin = {
  accountPrefix: "web_86_1_",
  code: "100000000000000",
};
