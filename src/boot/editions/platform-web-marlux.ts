/*
 * Connects the game with the site around it: account, application and referrer come from the page
 * address, and so do the switches for the site's services. `initUserInfo` has to run before
 * `verify` and `pay`, which send the fields it fills. Login and the signing of orders go to the
 * web server, while payment, sharing and role reports go to the page SDK. That SDK may be absent;
 * its calls are then skipped and their callbacks don't run.
 */
import { registered } from "#engine";
import { Config, Path } from "#framework";
import { MsgHead } from "#protocol";
import { User } from "#rules";
import { confirm, Game, text } from "#runtime";
import { settings } from "../settings";
import { findOffer, signOrder } from "../web-api/payment";
import type { LoginTicket } from "../web-api/replies";
import { query, send, type WebReply } from "../web-api/reply";
import { shared } from "../web-api/shared";
import { communityLine } from "./community";
import type { PlatformData } from "./edition";
import { createPageSdk, type Done } from "./page-sdk";
import { PlatformBase } from "./platform-base";
import { roleRecord } from "./role-record";
import { PlatformRuntimeManager } from "./runtime-manager";

/** The edition on the publisher's site, whose page hands the account over in the game's address. */
@registered("PlatformWebMarlux")
export class PlatformWebMarlux extends PlatformBase {
  override channel = PlatformRuntimeManager.CHANNEL_CN_MARLUX_WEB;
  override qqInfo = communityLine();
  readonly pageSdk = createPageSdk();
  /**
   * Empty until `initUserInfo` has read the address.
   */
  appid = "";
  game_id = 0;
  referer = "";
  guid = "";

  constructor() {
    super();
    Config.IsDebug = false;
    shared.webUrl = settings.webServer;
  }

  override initUserInfo(text: string): Promise<unknown> {
    const value = (name: string) => Config.GetQueryString2(globalThis.location.href, name) ?? "";
    this.openid = value("uid");
    this.appid = value("appid");
    // A missing or unreadable number parses to NaN and becomes 0; "9" becomes 9.
    this.game_id = Number.parseInt(value("game_id"), 10) || 0;
    this.referer = value("referer");
    this.guid = value("guid");
    offer(value);
    return super.initUserInfo(text);
  }

  /**
   * Has three outcomes: the reply with its ticket on code 0, null when no answer came, and an
   * exception for any other code. The exception keeps the caller from going on as if logged in
   * while the notice is open.
   */
  override async verify(): Promise<WebReply<LoginTicket> | null> {
    const { openid, region, channel, guid, appid } = this;
    const values = query({ openid, region, channel, guid, appid });
    const reply = await send<LoginTicket>(`${this.url}/marlux/h5login?${values}`, null, "post");
    if (reply.code === 0) return reply;
    // without an answer the account may be as good as ever
    if (reply.code === -1) return null;
    confirm({ text: text("login.refused"), yes: reloadSite, isNotice: true });
    throw new Error(`h5login: ${reply.code}`);
  }

  getPlatformData(): PlatformData {
    return { pId: this.appid, pkgName: settings.webPackage };
  }

  /** Tells the publisher how the role stands. */
  statistics(moment: string): void {
    this.pageSdk?.log(roleRecord(this.uid), moment);
  }

  /**
   * `done` is bound to its owner here because the SDK calls it as a plain function. The second
   * callback only logs the result.
   */
  override shareMessage(done: Done, owner?: unknown): void {
    const answer = (result?: unknown) => console.log("page SDK, share:", result);
    const icon = `${Path.resPath}web/100.png`;
    this.pageSdk?.share(text("editions.invitation"), document.title, icon, done.bind(owner), answer);
  }

  override addShortcut(done: Done, owner?: unknown): void {
    this.pageSdk?.saveToDesktop(done.bind(owner));
  }

  mlxsubscribe(done: Done): void {
    this.pageSdk?.subscribe(done);
  }

  mlxverify(done: Done): void {
    this.pageSdk?.verify(done);
  }

  mlxDownWD(done: Done): void {
    this.pageSdk?.download_wd(done);
  }

  /**
   * An empty address opens nothing.
   */
  override openHelp(address = settings.webCustomerService): void {
    if (address) globalThis.open(address, "_blank", "noopener");
  }

  /**
   * False means that nothing is for sale under this id or that no signature came; the SDK is then
   * not asked. True means only that the SDK was asked, not that the player has paid.
   */
  override async pay(id: string): Promise<boolean> {
    const offer = findOffer(id);
    const order = offer && (await signOrder(this, offer, "/marlux/sign", { appid: this.appid }));
    if (!order) return false;
    const { billno, time, sign } = order;
    // `uid` is the site's account and `actor_id` the role in the game, which is "" as long as no
    // role data has arrived.
    this.pageSdk?.pay({
      appid: this.appid,
      game_id: this.game_id,
      uid: this.openid,
      sid: User.ServerID,
      actor_id: Game.GameData.getValue(MsgHead.DseUserInfo)?.info?.uid ?? "",
      order_no: billno,
      money: offer.amount,
      game_coin: offer.number,
      product_id: id,
      subject: offer.name_l,
      time,
      ext: "",
      sign,
      order_ip: "",
      referer: this.referer,
    });
    return true;
  }

  override setLogOut(): void {
    this.pageSdk?.switchAccount();
  }
}

/** What the site says in the page address of its own services. */
function offer(value: (name: string) => string): void {
  const cfg = Config.PlatformCfg;
  // A value that is absent parses to NaN, which is among no wanted numbers, so the service stays
  // off.
  const is = (name: string, ...wanted: number[]) => wanted.includes(Number.parseInt(value(name), 10));
  cfg.isOpenShare = ["wx", "qq"].includes(value("shared_switch"));
  cfg.isOpenSubscribe = cfg.isOpenShare && is("wx_is_subscribe", 1);
  // Needs both values: id_verify_switch=2 with id_verify=2 turns it on, with id_verify=0 it stays
  // off.
  cfg.isIdVerify = is("id_verify_switch", 2) && is("id_verify", 1, 2);
  cfg.isSaveDesktop = is("desktop_switch", 2);
  cfg.isWdDownload = is("wd_download_switch", 1);
}

/** The game usually lies in a frame of the site; only the site can log in anew. */
function reloadSite(): void {
  // Outside a frame `parent` is the window itself, so the game's own page reloads. Under a page of
  // another origin the access throws, and the game is released instead.
  try {
    globalThis.parent.location.reload();
  } catch {
    // the site is of another origin
    Game.Release();
  }
}
