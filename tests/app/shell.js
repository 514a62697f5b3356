// Stands in for the hybrid shell: records every native call and answers from a table.
window.calls = [];
const answers = {
  "AppVersion.getPackageName": "com.kestavon.games.tamsk.fenwyreview",
  "AppVersion.getVersionNumber": "5.0.1",
  "AppVersion.getAppName": "Quillora",
};
window.cordova = {
  file: { applicationDirectory: "app:///" },
  exec(done, _fail, service, action, args) {
    calls.push([service, action, ...args]);
    const answer = answers[`${service}.${action}`];
    if (answer !== undefined) setTimeout(() => done?.(answer));
  },
};
window.resolveLocalFileSystemURL = (url, found, missing) => {
  calls.push(["file?", url]);
  fetch(url.replace("app:///www/", ""), { method: "HEAD" }).then(({ ok }) => (ok ? found() : missing()), missing);
};
addEventListener("load", () => setTimeout(() => document.dispatchEvent(new Event("deviceready"))));

// the review server is the local one
const { WebSocket: Real } = window;
window.WebSocket = class extends Real {
  constructor(url) {
    super(url.replace("wss://localhost:2443", "ws://localhost:5350"));
  }
};
