/** What the version reply says for the whole run. */
export const shared = {
  /** Base address of the login web server, set by the edition. */
  webUrl: "",
  /** The login scene marks servers as closed. */
  isLimit: true,
  /** The client's address as the web server sees it. */
  pIp: "",
};
