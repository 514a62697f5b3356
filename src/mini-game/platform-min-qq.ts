/*
 * Fits the game to the messaging app's runtime and the publisher's SDK: start, login, payment,
 * sharing and kept files. initUserInfo comes first; it waits for the resource host and repeats the
 * SDK login until loginData and openid are filled. verify and the payment build their queries from
 * these, together with region and uid, which this class only reads. Files go straight to the
 * cache, which has to be opened through initFileCacheList before it is used.
 */
import { PlatformBase } from "#boot/editions/platform-base";
import { roleRecord } from "#boot/editions/role-record";
import { tellInLoadingView } from "#boot/page";
import { ADVICE, settings } from "#boot/settings";
import { onPause, onResume } from "#boot/web-api/foreground";
import { findOffer, type Offer } from "#boot/web-api/payment";
import type { LoginTicket } from "#boot/web-api/replies";
import { query, send, type WebReply } from "#boot/web-api/reply";
import { shared } from "#boot/web-api/shared";
import { checkPrivilege, initVersion } from "#boot/web-api/version";
import { registered } from "#engine";
import { audio, Config, type HttpRequestItem, Maths, Path, PlatformType, SysInfo } from "#framework";
import { MsgHead } from "#protocol";
import { confirm, Game, text } from "#runtime";
import { FileCache } from "./file-cache";
import { createSdk, type LoginData, type PreOrder } from "./publisher-sdk";
import { runtime } from "./runtime";
import { checkUpdate } from "./update";

const VERSION_RETRY = 3000;
/**
 * Also the life of the login toast, so it covers the wait between two tries.
 */
const LOGIN_RETRY = 5000;
const SHARE_PICTURES = 10;

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** The edition inside the messaging app. */
@registered("PlatformMinQQ")
export class PlatformMinQQ extends PlatformBase {
  override readonly platformType = PlatformType.MiniGame;
  override channel = settings.miniGameChannel;
  override copyright = ADVICE;
  readonly system = runtime.getSystemInfoSync().system;
  override osType = runtime.getSystemInfoSync().platform;
  private readonly pageSdk = createSdk();
  private readonly cache = new FileCache();
  /**
   * Empty until the SDK login succeeds, which is why its readers fall back on defaults.
   */
  private loginData: Partial<LoginData> = {};

  constructor() {
    super();
    // Set while the edition is built, so it stands before initUserInfo asks for the version.
    shared.webUrl = settings.webServer;
  }

  protected override followForeground(): void {
    runtime.onShow(onResume);
    runtime.onHide(onPause);
    // Sound can be interrupted without the game being hidden, so it has a resume of its own.
    runtime.onAudioInterruptionEnd(() => audio.resume());
  }

  override async initUserInfo(_text: string): Promise<void> {
    runtime.showShareMenu({
      // The message is built when the player shares, not now, so it carries the uid of that
      // moment. Kind 1 marks shares from the app's own menu.
      success: () => runtime.onShareAppMessage(() => this.onShareAppMessage(1)),
      fail: () => console.log("显示转发按钮失败"),
    });
    runtime.setKeepScreenOn?.({ keepScreenOn: true });
    // nothing can be fetched before the resource host is known
    await initVersion(this);
    // Each pass only looks at cdns again; the loop itself sends no request.
    while (!this.cdns) {
      tellInLoadingView("网络不太顺畅，正在重试…");
      await pause(VERSION_RETRY);
    }
    Path.resPath = this.cdns.replace(/\/*$/, "/");
    // A login that fails resolves to false and doesn't throw, so it is simply tried again after
    // five seconds.
    while (!(await this.login())) await pause(LOGIN_RETRY);
  }

  private login(): Promise<boolean> {
    runtime.showToast({ title: "登录中...", icon: "loading", duration: LOGIN_RETRY, mask: true });
    return new Promise((resolve) => {
      this.pageSdk.login(
        (result) => {
          // No result, another code and a missing account all end up falsy here and count as a
          // failed try.
          const account = result?.code === 1 && result.data?.data;
          if (!account) return resolve(false);
          this.loginData = account;
          this.openid = account.uid;
          // Only success takes the toast away; after a failure it runs out by itself as the next
          // try begins.
          runtime.hideToast();
          resolve(true);
        },
        Config.IsAudit ? "test_xcx" : "xcx",
      );
    });
  }

  /**
   * Null stops the entry for any of three reasons: an update is on its way, the privilege check
   * says no, or the login is refused.
   */
  override async verify(region: number): Promise<WebReply<LoginTicket> | null> {
    if (await checkUpdate()) return null;
    if (!(await checkPrivilege(this))) return null;
    const { openid, channel } = this;
    const { guid, appid = "" } = this.loginData;
    // The substitute also replaces an empty guid, whereas appid falls back only when it is
    // undefined.
    const values = query({ openid, region, guid: guid || "123456", appid, channel });
    const reply = await send<LoginTicket>(`${this.url}/QQMiniApp/login?${values}`);
    if (reply.code === 0) return reply;
    console.log("QQMiniApp login =>", reply.msg);
    return null;
  }

  getPlatformData = () => ({ pId: settings.miniGameId, pkgName: "" });

  /**
   * True means that the payment was handed over, not that it was made. The count plays no part;
   * amount is the price.
   */
  override async pay(id: string, _count: number, amount: number): Promise<boolean> {
    const offer = findOffer(id);
    if (!offer) return false;
    // This way branches off before webPay, so no order is registered from here.
    if (SysInfo.getUaInfo().client.iPhone) return this.payInProgram(id, offer);
    // The order must be registered first: its number, time, sign and ip are part of what the SDK
    // is given.
    const order = await this.webPay(id, offer, amount);
    if (!order) {
      confirm({ text: text("editions.payFailed") });
      return false;
    }
    const { appid, game_id, uid, app_ext, referer } = this.loginData;
    // money and ext repeat what webPay has sent, while game_coin comes from the offer. For a price
    // of 6 and an offer of 60 they are 6 and 60.
    this.pageSdk.pay({
      appid,
      game_id,
      uid,
      sid: this.region,
      actor_id: this.uid,
      order_no: order.billno,
      money: amount,
      game_coin: offer.number,
      product_id: id,
      subject: offer.name_l,
      time: order.time,
      ext: app_ext,
      sign: order.sign,
      order_ip: order.ip,
      referer,
    });
    return true;
  }

  private async webPay(itemid: string, { name_l }: Offer, money: number): Promise<PreOrder | null> {
    const { openid, uid, channel, region, payUrl } = this;
    const { appid = "", app_ext = "" } = this.loginData;
    const order = { appid, openid, uid, channel, itemid, region, productName: name_l, money, ext: app_ext };
    const reply = await send<PreOrder>(`${payUrl}/QQMiniApp/preorder?${query(order)}`);
    // A refusal becomes null, which pay turns into a message to the player.
    return reply.code === 0 ? reply.content : null;
  }

  /** Apple's phones pay in a program of its own, where that is allowed. */
  private payInProgram(itemid: string, { number: amt, name_l: itemname }: Offer): boolean {
    if (!Config.IsIosRecharge) {
      confirm({ text: text("editions.notOnIos") });
      return false;
    }
    const { openid, region, uid, channel } = this;
    const values = { gamename: settings.miniGameName, openid, amt, region, uid, itemid, itemname, channel };
    // Used for success and failure alike, or the loading sign would stay over the game when the
    // other program doesn't open.
    const hide = () => runtime.hideLoading();
    runtime.showLoading({ title: "请稍后..." });
    // The other program learns of the purchase through this address alone, so the values have to
    // be complete and escaped; query turns 玉 into %E7%8E%89.
    const path = `pages/pay/index?${query(values)}`;
    runtime.navigateToMiniProgram({ appId: settings.miniGameId, path, success: hide, fail: hide });
    return true;
  }

  statistics(moment: string): void {
    this.pageSdk.log(roleRecord(this.uid), moment);
  }

  /** The runtime never tells whether anything was shared. */
  override shareMessage(done: (result?: unknown) => void, owner?: unknown, kind = 0): void {
    const message = this.onShareAppMessage(kind);
    // The answer is false and comes before the share sheet opens, so the caller doesn't wait for
    // an outcome.
    done.call(owner, false);
    runtime.shareAppMessage(message);
  }

  private onShareAppMessage(kind: number) {
    // One number picks both title and picture, so share.4 goes with 4.jpg; a change to
    // SHARE_PICTURES needs both.
    const number = Maths.randomInt(1, SHARE_PICTURES + 1);
    // Without user info the value is empty, so the query still has all three names.
    const inherited = Game.GameData.getValue(MsgHead.DseUserInfo)?.info?.frominherit ?? "";
    return {
      title: text(`share.${number}`),
      imageUrl: `${Path.resPath}resource/assets/share/${number}.jpg`,
      query: query({ qarn_share: kind, qarn_uid: this.uid, qarn_frominherit: inherited }),
    };
  }

  override initFileCacheList(done: () => void): void {
    this.cache.open();
    done();
  }

  override saveFile(item: HttpRequestItem): unknown {
    return this.cache.save(item);
  }

  override getFile(item: HttpRequestItem): unknown {
    return this.cache.read(item);
  }

  /** Everything is fetched anew at the next start. */
  clearAllFile(tells = true): null {
    this.cache.clear();
    // Callers that clear quietly pass false; otherwise the dialog's yes runs Game.Release.
    if (tells) confirm({ text: text("editions.cleared"), yes: Game.Release, isNotice: true });
    return null;
  }

  exit(): void {
    runtime.triggerGC();
    runtime.exitMiniProgram();
  }

  /**
   * There is no login page to go back to: signing out ends the program, and the next start logs in
   * again.
   */
  override setLogOut(): void {
    this.exit();
  }
}
