// Stands in for an app's shell: records every native call and answers from a table. Who pays, pays at the local till.
window.calls = [];
const address = new URLSearchParams(location.search);
/**
 * Keys are service and action joined by a dot; an action without an entry gets no answer from the
 * table. With ?account=anna the login answers "anna|token of anna".
 */
const answers = {
  "AppVersion.getPackageName": address.get("package"),
  "AppVersion.getVersionNumber": address.get("version") ?? "1.0.0",
  "AppVersion.getAppName": "Quillora",
  "Norvik.login": `${address.get("account")}|token of ${address.get("account")}`,
  "Norvik.getPlatformData": { pId: "1", pkgName: "app" },
};
window.cordova = {
  file: { applicationDirectory: new URL("..", location.href).href },
  plugins: {
    notification: {
      local: {
        requestPermission: (answered) => setTimeout(() => answered(true)),
        schedule: (reminders) => window.calls.push(["reminders", reminders.length]),
        cancelAll: () => window.calls.push(["reminders", 0]),
      },
    },
  },
  exec(done, _fail, service, action, args) {
    window.calls.push([service, action, ...args]);
    const answer = answers[`${service}.${action}`];
    // The answer comes in a later turn, so exec has returned to its caller before done runs.
    if (answer !== undefined) setTimeout(() => done?.(answer));
    // The table has no entry for pay, so done waits for the till's reply.
    if (action === "pay") fetch(`/till?uid=${args[7]}&order=${args[0]}`).then(done);
  },
};
// Asks over HTTP whether the file is there: a 404 or a failed request means missing, any other
// status found.
window.resolveLocalFileSystemURL = (url, found, missing) => {
  window.calls.push(["file?", url]);
  const request = new XMLHttpRequest();
  request.open("GET", url);
  request.onload = () => (request.status === 404 ? missing() : found());
  request.onerror = missing;
  request.send();
};
// The extra turn lets the other load listeners finish first.
addEventListener("load", () => setTimeout(() => document.dispatchEvent(new Event("deviceready"))));
