import { registered } from "#engine";
import { Path } from "#framework";
import { FloatUI } from "#uikit";
import { ADVICE, settings } from "../settings";
import type { Offer, SignedOrder } from "../web-api/payment";
import type { LoginTicket } from "../web-api/replies";
import { query, send, type WebReply } from "../web-api/reply";
import { checkPrivilege } from "../web-api/version";
import type { PlatformData } from "./edition";
import { PlatformRuntimeManager } from "./runtime-manager";
import { PLUGIN, type Plugin, StoreEdition } from "./store-edition";

/** Builds with a resource key carry the plugin under names of their own. */
function pluginNamed(key: string): Plugin {
  // With the key "abc" the login action is "abc_onEnter"; with "NewStrategy" it stays "onEnter".
  // The plugin itself is named by the key in both cases.
  const action = (name: string) => (key === "NewStrategy" ? name : `${key}_${name}`);
  return {
    name: key,
    login: action("onEnter"),
    logout: action("onExit"),
    pay: action("recharge"),
    report: action("tap"),
    watchLogout: action("exitHook"),
  };
}

@registered("PlatformIOSMarlux")
export class PlatformIOSMarlux extends StoreEdition {
  override osType = "ios";
  /**
   * The key is read once, while the object is being built, so Path.secKey must be set by then;
   * chooseEdition fills it before it has the edition constructed.
   */
  override copyright = Path.secKey ? ADVICE : settings.copyright;
  override readonly currPkg = Path.secKey ? pluginNamed(Path.secKey) : PLUGIN;
  protected override readonly loginRetry = 3000;
  protected override readonly signPath = "/marlux/ios/sign";
  private clientId = "";
  private pst = "";

  /** The login web server knows which account belongs to the SDK's pass. */
  protected override async takeAccount(clientId: string, pst: string): Promise<string | null> {
    // Kept for verify, which sends the pass again.
    Object.assign(this, { clientId, pst });
    const { code, msg, content } = await send(`${this.url}/marlux/ios/getOpenid?${query({ clientid: clientId, pst })}`);
    // without a connection the player has heard of it
    if (code === -1) return "";
    // A reply without content counts as a failure even with code 0, since there would be no
    // account to store. The caller gets the server's message, and null only once the openid is
    // set.
    if (code !== 0 || !content) return msg;
    this.openid = String(content);
    return null;
  }

  override async verify(): Promise<WebReply<LoginTicket> | null> {
    if (!(await checkPrivilege(this))) return null;
    const path = "/marlux/ios/login";
    const { clientId: clientid, region, channel, pst } = this;
    const values = query({ clientid, region, channel, pst, packagename: PlatformRuntimeManager.AppPackageName });
    const reply = await send<LoginTicket>(`${this.url + path}?${values}`, null, "post");
    // A missing connection is told to the player here and ends the login; only a real answer from
    // the server goes on to refuse.
    if (reply.code === -1) {
      FloatUI.Ins.addErrorText(reply.msg);
      return null;
    }
    if (reply.code !== 0) return this.refuse(path, reply);
    this.uid = String(reply.content?.uid ?? "");
    // If the reply names no account, the one found by takeAccount stays.
    this.openid = reply.content?.openid ?? this.openid;
    return reply;
  }

  getPlatformData(): PlatformData {
    return { pId: "IOS", pkgName: PlatformRuntimeManager.AppPackageName };
  }

  protected override orderValues(id: string, offer: Offer, order: SignedOrder): unknown[] {
    const values = super.orderValues(id, offer, order);
    // Overwrites the fifth value in place and appends the openid at the end, so the other values
    // of the base class keep their positions.
    values[4] = 10;
    return [...values, this.openid];
  }
}
