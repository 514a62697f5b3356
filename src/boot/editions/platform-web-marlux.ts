import { registered } from "#engine";
import { Config, Dates } from "#framework";
import { MsgHead } from "#protocol";
import { Guild, User } from "#rules";
import { confirm, Game, text } from "#runtime";
import { settings } from "../settings";
import { signOrder } from "../web-api/payment";
import type { LoginTicket } from "../web-api/replies";
import { query, send, type WebReply } from "../web-api/reply";
import { shared } from "../web-api/shared";
import type { PlatformData } from "./edition";
import { createPageSdk } from "./page-sdk";
import { PlatformBase } from "./platform-base";
import { PlatformRuntimeManager } from "./runtime-manager";

/** The edition on the publisher's site, whose page hands the account over in the game's address. */
@registered("PlatformWebMarlux")
export class PlatformWebMarlux extends PlatformBase {
  override channel = PlatformRuntimeManager.CHANNEL_CN_MARLUX_WEB;
  override qqInfo = settings.communityGroup && `玩家交流QQ群：${settings.communityGroup}`;
  readonly pageSdk = createPageSdk();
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
    this.game_id = Number.parseInt(value("game_id"), 10) || 0;
    this.referer = value("referer");
    this.guid = value("guid");
    return super.initUserInfo(text);
  }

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
    const { info, currency } = Game.GameData.getValue(MsgHead.DseUserInfo) ?? {};
    const guild = Guild.isGuild() ? Game.GameData.getValue(MsgHead.DseGuildData) : undefined;
    const role = {
      serverid: User.ServerID,
      servername: User.ServerName,
      rolename: info?.name ?? "",
      roleid: this.uid,
      rolelevel: info?.level ?? 0,
      viplevel: info?.vipLevel ?? 0,
      fightvalue: info?.power ?? 0,
      balance: currency?.cash ?? 0,
      country: (guild && Guild.getMyUserGuildInfo()?.name) ?? "",
      countryid: guild ? Number.parseInt(guild.id, 10) : 0,
      countryrolename: "",
      timestamp: Date.now(),
      rolecreatetime: Dates.GetServerTime() * 1000,
      roles: [],
    };
    this.pageSdk?.log(role, moment);
  }

  override async pay(id: string): Promise<void> {
    const order = await signOrder(this, id, this.appid);
    if (!order) return;
    const { offer, billno, time, sign } = order;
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
  }

  override setLogOut(): void {
    this.pageSdk?.switchAccount();
  }
}

/** The game usually lies in a frame of the site; only the site can log in anew. */
function reloadSite(): void {
  try {
    globalThis.parent.location.reload();
  } catch {
    // the site is of another origin
    Game.Release();
  }
}
