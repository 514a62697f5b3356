/*
 * Takes a player from the login form to the start of the game. A bus event decides between the
 * form for typed accounts and the list of servers; both lead through the edition's `verify` to a
 * connection with the game server. From there messages take over: the verdict, the ready main
 * screen and the tutorial's state may arrive in any order, and the last of them starts the game.
 * `isWaiting` covers the stretch in which a lost connection gives the form back, and the disabled
 * buttons keep a second login from starting.
 */
import { Clock, classNameOf, GravityParticles, registered, UIEvent } from "#engine";
import {
  audio,
  BaseControl,
  busySpinner,
  Config,
  Controller,
  Dates,
  ModuleManager,
  ObjectState,
  PlatformType,
  ResizeAlign,
  reportFailure,
  skinned,
} from "#framework";
import { type DseAuthState, MsgHead } from "#protocol";
import { User } from "#rules";
import { CloseAlert, confirm, DEV, floatError, floatText, Game, Socket, text } from "#runtime";
import { LoadingRes } from "#uikit";
import { lastTypedName } from "../editions/direct-login";
import { edition } from "../editions/edition";
import { PlatformRuntimeSdkSupport } from "../editions/sdk-support";
import { loadFeatures } from "../features";
import { closeLoadingView, showsScreen } from "../page";
import { loss_before_guide } from "../web-api/marks";
import type { LoginTicket, ServerEntry, ServerList } from "../web-api/replies";
import { shared } from "../web-api/shared";
import { getServerItem } from "./choose-server";
import { enterGame } from "./enter-game";
import { keepLoginInfo, LoginCompleteEvent } from "./login-common";
import { goStraightOn } from "./straight-to";

const LIST_INTERVAL = 30_000;
/**
 * Requests for the list in one round. They follow each other without a pause.
 */
const LIST_ATTEMPTS = 4;
/** What `hot` says of a server that lets nobody in. */
const CLOSED = 2;
/** How long after the last time servers are marked as closed while the web server limits the logins. */
const LIMIT_TIME = 300_000;

/** From the choice of a server, or a typed account, to a player whom the game server has let in. */
@registered("game.ui.Login")
export class Login extends skinned(BaseControl, "ui_login") {
  /** As the player sees it. */
  private server: ServerEntry | null = null;
  private lastIsLimitTime = 0;
  /**
   * This flag and the next are set by messages that may come in either order. Neither is taken
   * back, so `start` can be called after each message and simply checks both.
   */
  private isDseAuthState = false;
  private isDseMainScreenReady = false;
  private isStarted = false;
  /** The login is on its way to the game server. */
  private isWaiting = false;
  private readonly petals = new GravityParticles();

  constructor() {
    super();
    this.resGroupArr = ["ui_login"];
    this.isShowLoading = false;
    this.isDestroyedOnRelease = true;
    this.SetValues({ alignType: ResizeAlign.FILL });
  }

  override OnLoad(): void {
    super.OnLoad();
    Game.Layer.Uilayout.addChild(this);
    this.copyright.text = edition().copyright;
    this.verTxt.text = versionText();
    this.scatterPetals();

    this.onTap(this.noticeBtn, this.onNoticeTxt);
    this.onTap(this.loginbtn, this.logInDirectly);
    this.listenTo(this.logininput, UIEvent.Submit, this.logInDirectly);
    this.onTap(this.startBtn, this.onStartBtn);
    this.onTap(this.serverChangeBtn, this.changeServer);
    // Has to be in place before `checkShowSDKUi` below, which may send this event at once. A
    // listener added later would miss it and both forms would stay hidden.
    this.listen(LoginCompleteEvent, (isPublished: boolean) => (isPublished ? this.publishUI() : this.debugUI()));
    this.listen(MsgHead.DseAuthState, this.onDseAuthState);
    this.listen(MsgHead.DseMainScreenReady, this.onDseMainScreenReady);
    this.listen(MsgHead.DseTutorialOpt, this.start);
    this.listen(Socket.SocketClose, this.connectionLost);
    this.listen(Socket.SocketIO_ERROR, this.connectionLost);

    this.hideshowLoginInfo(false);
    this.checkShowSDKUi();
    // Starts the download early and does not wait for it. `loadFeatures` keeps its promise, so
    // `hasFeatures` later waits for this same download instead of beginning another.
    loadFeatures().catch(reportFailure);
  }

  private scatterPetals(): void {
    const loader = Game.Loader;
    const files = ["assets/particle/ui_petal.png", "assets/particle/ui_petal.plist"];
    this.huabanParticle.addChild(this.petals);
    loader.load(
      files,
      () => {
        const [picture, plist] = files.map((file) => loader.getRes(file));
        if (picture && plist) this.petals.setup(picture, plist);
        this.petals.start();
      },
      this,
      false,
    );
  }

  /** The form that belongs to the edition. The app editions log in at the publisher first. */
  private checkShowSDKUi(): void {
    const needsPublisher = ["PlatformAndroidMarlux", "PlatformIOSMarlux"].includes(classNameOf(edition()));
    if (needsPublisher && !Config.IsLocatLogin) ModuleManager.Ins.GetModule("game.ui.LoginMarlux").Load();
    else Controller.SendName(LoginCompleteEvent, !Config.IsLocatLogin);
    LoadingRes.Ins.DelayRelease();
    closeLoadingView();
    showsScreen("login");
  }

  private hideshowLoginInfo(show: boolean): void {
    // At most one of the two forms shows, by `IsLocatLogin`. The notices belong to the publisher's
    // form, and audit builds hide them as well.
    this.debugGroup.visible = show && Config.IsLocatLogin;
    this.publishGroup.visible = show && !Config.IsLocatLogin;
    this.noticeBtn.visible = show && !Config.IsLocatLogin && !Config.IsAudit;
  }

  // ---- direct login

  private debugUI(): void {
    this.hideshowLoginInfo(true);
    this.logininput.text = lastTypedName();
    this.hostTxt.text = `${Config.serverip}:${Config.serverport}`;
    // Outside development builds this is false without `goStraightOn` being called, and the form
    // waits for the player.
    const name = import.meta.env.DEV && goStraightOn();
    if (!name) return;
    this.logininput.text = name;
    this.logInDirectly();
  }

  private async logInDirectly(): Promise<void> {
    // The disabled button serves as the lock. The keyboard's Submit reaches this method without
    // touching the button, so pressing it twice would otherwise log in twice.
    if (!this.loginbtn.enabled) return;
    // a comma would end the account's name in the login line
    const name = this.logininput.text.replace(/[\s,]/g, "");
    if (!name) return floatText(text("login.noName"));
    this.setBusy(true);
    if (!(await this.hasFeatures())) return;
    // Set before the edition gets to work, so that a connection lost during `verify` already gives
    // the form back.
    this.isWaiting = true;
    await edition().verify(name);
  }

  // ---- login with the publisher's account

  private async publishUI(): Promise<void> {
    this.hideshowLoginInfo(true);
    this.serverTxt.text = "loading...";
    const list = await this.getServerListInfo();
    if (!list) return;
    const server = getServerItem(list.regionList, list.lastLoginGameRegion);
    this.setServerInfo(server);
    // A region of 0 means an account that has not played yet: it starts at once and skips the
    // notices. If its server is open, nothing needs to be repeated. If it is closed, the list is
    // asked for regularly, as for returning players, until the server opens.
    if (list.lastLoginGameRegion === 0) {
      this.onStartBtn();
      if (server.hot !== CLOSED) return;
    } else this.onNoticeTxt();
    this.every(LIST_INTERVAL, this.loopCheckServerInfoList);
  }

  /** Without an answer, or without any server in it, only the way out is left. */
  private async getServerListInfo(): Promise<ServerList | null> {
    for (let attempt = 0; attempt < LIST_ATTEMPTS; attempt++) {
      const list = (await edition().regionList())?.content;
      // The screen may have been released during the request. Then the round ends silently,
      // without a dialog over whatever came next.
      if (this.State !== ObjectState.Ready) return null;
      if (list?.regionList?.length) return list;
    }
    confirm({ text: text("common.float_01"), yes: Game.Release, isNotice: true });
    return null;
  }

  private async loopCheckServerInfoList(): Promise<void> {
    const list = await this.getServerListInfo();
    // Looks up the server that is selected now, not that of the last login, so a choice made in
    // the panel survives the refresh and only its state is renewed.
    if (list) this.setServerInfo(getServerItem(list.regionList, edition().region));
  }

  private setServerInfo(server: ServerEntry): void {
    const now = Clock.now();
    if (shared.isLimit && now - this.lastIsLimitTime < LIMIT_TIME) {
      server.hot = CLOSED;
      this.lastIsLimitTime = now;
    }
    this.server = server;
    this.serverTxt.text = server.name;
    this.stateImg.source = `assets/ui/login/state${server.hot}.png`;
    this.hotImg.source = `assets/ui/login/hot${server.hot}.png`;
    // `onStartBtn` verifies with this region and the refresh looks it up, so it has to change
    // together with `server`. Otherwise the player would log in on another server than the one
    // shown.
    edition().region = server.id;
    User.setServer(server.id, server.name);
  }

  private async changeServer(): Promise<void> {
    // No touches until the reply is there, so that impatient taps do not send more requests. They
    // are allowed again even if there is no list.
    this.setTouchEnabled(false);
    const list = (await edition().regionList())?.content?.regionList;
    this.setTouchEnabled(true);
    if (!list || this.State !== ObjectState.Ready) return;
    const panel = ModuleManager.Ins.GetModule("game.ui.login.ServerSelectPanel");
    panel.setServerListData(list);
    // A server picked in the panel goes through the same method as one chosen automatically, which
    // keeps label, pictures and region in step.
    panel.setCall(this, this.setServerInfo);
    panel.Load();
  }

  private async onNoticeTxt(): Promise<void> {
    if (!Config.IsAudit) await edition().notice();
  }

  private async onStartBtn(): Promise<void> {
    if (!this.server) return;
    if (this.server.hot === CLOSED) {
      confirm({ text: text("common.serverClose"), yes: () => edition().notice() });
      return;
    }
    this.setBusy(true);
    if (!(await this.hasFeatures())) return;
    // There are three ways on. A ticket leads to the connection, with the buttons still locked. A
    // reply without content unlocks them and fetches the list again, as the server may have closed
    // meanwhile. An exception stops the spinner but leaves the start button disabled.
    try {
      const reply = await edition().verify(edition().region);
      if (reply?.content) {
        this.connect(reply.content);
        return;
      }
      this.giveUp();
      this.loopCheckServerInfoList();
    } catch {
      // refused: the edition has said so and offers the way out
      busySpinner()?.stopLoading();
    }
  }

  private connect({ uid, secret, server, port, serverhttps, porthttps }: LoginTicket): void {
    this.isWaiting = true;
    // A secure host in the ticket wins over the plain one, and a port that is absent or 0 becomes
    // 443: "safe.test" with 2443 connects there, without a port to 443.
    if (serverhttps) DEV.c2Server2UID(String(uid), secret, serverhttps, String(porthttps || 443), true);
    else DEV.c2Server2UID(String(uid), secret, server, String(port), false);
    PlatformRuntimeSdkSupport.login();
  }

  // ---- on the way to the game server

  private setBusy(busy: boolean): void {
    this.startBtn.enabled = this.loginbtn.enabled = !busy;
    if (busy) busySpinner()?.playLoading();
    else busySpinner()?.stopLoading();
  }

  private giveUp(): void {
    this.setBusy(false);
    floatText(text("common.float_01"));
  }

  /** The server's first messages need the code of all features. */
  private async hasFeatures(): Promise<boolean> {
    // A failed download stays failed, because `loadFeatures` hands out the same rejected promise
    // again. So the player gets a closing dialog here and not the form for another try.
    try {
      await loadFeatures();
      return true;
    } catch {
      CloseAlert(text("common.confirm_resClose"));
      return false;
    }
  }

  /** Before the server has said anything the player may simply try again. */
  private connectionLost(): void {
    // Close and error may both be reported for one loss. The first clears the flag and the second
    // does nothing, so the message shows once. After the verdict a loss is no longer handled here.
    if (!this.isWaiting) return;
    this.isWaiting = false;
    // Without this the time limit for the server's answer would still run out and report the same
    // failure again.
    DEV.clearEventConnectOuttime();
    this.giveUp();
  }

  private onDseAuthState({ pass, uid }: DseAuthState): void {
    this.isWaiting = false;
    if (!pass) {
      busySpinner()?.stopLoading();
      return;
    }
    const { openid, platformType } = edition();
    edition().uid = uid;
    keepLoginInfo(uid, openid);
    if (platformType === PlatformType.App) loss_before_guide("UUID2OPENID");
    this.isDseAuthState = true;
    this.start();
  }

  private onDseMainScreenReady(): void {
    this.isDseMainScreenReady = true;
    this.start();
  }

  /** Once the server has let the player in, sent everything and said how far the tutorial is, in whatever order. */
  private start(): void {
    // Read from the stored messages and not from an argument, since this is called for three
    // different messages and only one of them carries the tutorial's state.
    const tutorial = Game.GameData.getValue(MsgHead.DseTutorialOpt);
    if (this.isStarted || !this.isDseAuthState || !this.isDseMainScreenReady || !tutorial) return;
    // The tutorial's later steps arrive as the same message while this screen is still fading. Set
    // before anything else happens, the flag keeps them from entering the game twice.
    this.isStarted = true;
    PlatformRuntimeSdkSupport.startGame();
    if (tutorial.res) {
      floatError(tutorial.res, MsgHead.DseTutorialOpt);
      CloseAlert();
      return;
    }
    // The fade and the entry run side by side: `enterGame` below does not wait for the 1500 of the
    // tween. Touches are off so that the fading buttons cannot begin another login.
    this.setTouchEnabled(false);
    this.tween(this as Login)
      .to({ alpha: 0 }, 1500)
      .call(() => this.Release());
    enterGame(tutorial);
  }

  override OnRelease(): void {
    this.petals.stop(true);
    audio.stop(audio.AudioEnum.music);
    super.OnRelease();
  }
}

/** A build that is named by its time shows year, month, day, hour and minute. */
function versionText(): string {
  // "1.2.0" has a dot and is shown as it is. "1700000000000" has none, so it is divided by 1000
  // and 1700000000 is formatted as a time, with nothing between its parts.
  const version = Config.V();
  return version.includes(".") ? version : Dates.Format4(Number(version) / 1000, ["", "", "", "", "", ""]);
}
