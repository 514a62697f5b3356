// Stands in for an app's shell: records every native call and answers from a table. Who pays, pays at the local till.
window.calls = [];
const account = new URLSearchParams(location.search).get("account");
const answers = {
  "AppVersion.getPackageName": new URLSearchParams(location.search).get("package"),
  "AppVersion.getVersionNumber": "5.0.1",
  "AppVersion.getAppName": "Quillora",
  "Norvik.login": `${account}|token`,
  "Norvik.getPlatformData": { pId: "1", pkgName: "app" },
  "LocalNotification.requestPermission": true,
};
window.cordova = {
  file: { applicationDirectory: "app:///" },
  exec(done, _fail, service, action, args) {
    window.calls.push([service, action, ...args]);
    const answer = answers[`${service}.${action}`];
    if (answer !== undefined) setTimeout(() => done?.(answer));
    if (action === "pay") fetch(`/till?uid=${args[7]}&order=${args[0]}`).then(done);
  },
};
window.resolveLocalFileSystemURL = (url, found, missing) => {
  window.calls.push(["file?", url]);
  fetch(url.replace("app:///www/", ""), { method: "HEAD" }).then(({ ok }) => (ok ? found() : missing()), missing);
};
addEventListener("load", () => setTimeout(() => document.dispatchEvent(new Event("deviceready"))));

const sockets = [];
window.WebSocket = class extends WebSocket {
  constructor(...address) {
    super(...address);
    sockets.push(this);
  }
};
/** What a phone does that leaves its network. */
window.loseConnection = () => sockets.forEach((socket) => void socket.close());
