// Stands in for the publisher's SDK inside the mini-game: grants what is asked for, pays at the local till, and writes down
// what it was asked.
GameGlobal.sdkCalls = [];
GameGlobal.PublisherPageSdk = class {
  login(done, kind) {
    sdkCalls.push(kind);
    const data = { uid: gameSettings.account, guid: "", appid: "1", app_ext: "", game_id: 1, referer: "" };
    done({ code: 1, data: { data } });
  }
  pay({ order_no, actor_id }) {
    sdkCalls.push("pay");
    qq.request({ url: `${gameSettings.webServer}till?uid=${actor_id}&order=${order_no}` });
  }
  log(_role, moment) {
    sdkCalls.push(moment);
  }
};
