import { registered } from "#engine";
import { Config } from "#framework";
import { signOrder } from "../web-api/payment";
import { query, send } from "../web-api/reply";
import { DirectLoginEdition } from "./direct-login-edition";
import { PlatformRuntimeManager } from "./runtime-manager";
import { payAtTill } from "./till";

/** Hosts that are reached without transport security: this machine and its own network. */
const near = /^(localhost|\[::1\]|127\.|10\.|172\.(1[6-9]|2\d|3[01])\.)|\.localhost$|192\.168/;

/**
 * The edition for development: a typed name is an account. The game server is the page's own host, or the one that the
 * page address names: "?serverip=192.168.0.7&serverport=5173&serverarea=1".
 */
@registered("PlatformDebug")
export class PlatformDebug extends DirectLoginEdition {
  override channel = PlatformRuntimeManager.CHANNEL_DEBUG;

  constructor() {
    super();
    Config.IsDebug = true;
  }

  override async pay(id: string): Promise<void> {
    const order = await signOrder(this, id);
    if (!order) return;
    const { billno, offer } = order;
    payAtTill({ number: billno, uid: this.uid, subject: offer.name_l, money: offer.amount });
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

  override async initUserInfo(_text: string): Promise<void> {
    const { href, hostname, port, protocol } = globalThis.location;
    const value = (name: string) => Config.GetQueryString2(href, name);
    Config.serverip = value("serverip") || hostname;
    Config.serverport = value("serverport") || port || (protocol === "https:" ? "443" : "80");
    Config.serverarea = value("serverarea") || "1";
    Config.serverwss = !near.test(Config.serverip);
    for (const offer of ["isOpenShare", "isOpenSubscribe", "isIdVerify", "isSaveDesktop", "isWdDownload"] as const) {
      Config.PlatformCfg[offer] = true;
    }
  }
}
