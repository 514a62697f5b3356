import { registered } from "#engine";
import { Config } from "#framework";
import { leaveAccount } from "../login/login-common";
import { findOffer, signOrder } from "../web-api/payment";
import { query, send } from "../web-api/reply";
import { logInDirectly } from "./direct-login";
import { PlatformBase } from "./platform-base";
import { PlatformRuntimeManager } from "./runtime-manager";
import { payAtTill } from "./till";

/** Hosts that are reached without transport security: this machine and its own network. */
const near = /^(localhost|\[::1\]|127\.|10\.|172\.(1[6-9]|2\d|3[01])\.)|\.localhost$|192\.168/;

/**
 * The edition for development: a typed name is an account. The game server is the page's own host, or the one that the
 * page address names: "?serverip=192.168.0.7&serverport=5173&serverarea=1".
 */
@registered("PlatformDebug")
export class PlatformDebug extends PlatformBase {
  override channel = PlatformRuntimeManager.CHANNEL_DEBUG;

  constructor() {
    super();
    Config.IsLocatLogin = true;
    Config.IsDebug = true;
  }

  override async pay(id: string): Promise<boolean> {
    const offer = findOffer(id);
    const order = offer && (await signOrder(this, offer, "/marlux/sign"));
    if (!order) return false;
    return payAtTill({ number: order.billno, uid: this.uid, subject: offer.name_l, money: offer.amount });
  }

  /** Nobody else has to agree here: what players do at a publisher's is done at once. */
  override async shareMessage(done: (isShared: boolean) => void, owner?: unknown): Promise<void> {
    await send(`/shared?${query({ uid: this.uid })}`);
    done.call(owner, true);
  }

  override addShortcut(done: (isAdded: boolean) => void, owner?: unknown): void {
    done.call(owner, true);
  }

  mlxsubscribe(done: (result: number) => void): void {
    done(1);
  }

  mlxverify(done: () => void): void {
    done();
  }

  mlxDownWD(done: () => void): void {
    done();
  }

  override async verify(typed: string): Promise<null> {
    logInDirectly(typed);
    return null;
  }

  override setLogOut(): void {
    leaveAccount();
  }

  /** Nobody else hears of what is tried here. */
  override log(): void {}

  override async initUserInfo(_text: string): Promise<void> {
    const { href, hostname, port, protocol } = globalThis.location;
    const value = (name: string) => Config.GetQueryString2(href, name);
    const named = value("serverip");
    Config.serverip = named || hostname;
    Config.serverport = value("serverport") || port || (protocol === "https:" ? "443" : "80");
    Config.serverarea = value("serverarea") || "1";
    // the page's own server is reached as the page was
    Config.serverwss = named ? !near.test(named) : protocol === "https:";
    for (const offer of ["isOpenShare", "isOpenSubscribe", "isIdVerify", "isSaveDesktop", "isWdDownload"] as const) {
      Config.PlatformCfg[offer] = true;
    }
  }
}
