// Stands in for the publisher's SDK inside the mini-game: grants what is asked for, and pays at the local till.
GameGlobal.PublisherPageSdk = class {
  login(done) {
    const data = { uid: gameSettings.account, guid: "", appid: "1", app_ext: "", game_id: 1, referer: "" };
    done({ code: 1, data: { data } });
  }
  pay({ order_no, actor_id }) {
    qq.request({ url: `${gameSettings.webServer}till?uid=${actor_id}&order=${order_no}` });
  }
  log() {}
};
