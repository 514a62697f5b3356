/*
 * Logs in and describes the player for the Android store edition. The account and token that
 * takeAccount stores are what verify later sends to the login web server, so they must be there
 * first. The channel in the server's reply replaces the edition's own, and later requests carry
 * it.
 */
import { registered } from "#engine";
import { callShell } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { getPlatformData } from "../web-api/package-data";
import type { LoginTicket } from "../web-api/replies";
import { query, send, type WebReply } from "../web-api/reply";
import { checkPrivilege } from "../web-api/version";
import type { PlatformData } from "./edition";
import { nameInGuild } from "./role-record";
import { StoreEdition } from "./store-edition";

@registered("PlatformAndroidMarlux")
export class PlatformAndroidMarlux extends StoreEdition {
  override osType = "android";
  protected override readonly loginRetry = 2000;
  protected override readonly signPath = "/marlux/sign";

  protected override async takeAccount(openid: string, openkey: string): Promise<null> {
    // No server is asked here, unlike on iOS; null means that there is no error to tell.
    Object.assign(this, { openid, openkey });
    return null;
  }

  override async verify(): Promise<WebReply<LoginTicket> | null> {
    if (!(await checkPrivilege(this))) return null;
    const path = "/marlux/login";
    const { openid, region, channel, openkey: token } = this;
    // This calls the imported function, not the method of the same name below, whose type has no
    // package_channel. Without one an empty string is sent.
    const package_channel = (await getPlatformData())?.package_channel ?? "";
    const values = query({ openid, region, channel, token, package_channel });
    const reply = await send<LoginTicket>(`${this.url + path}?${values}`, null, "post");
    if (reply.code !== 0) return this.refuse(path, reply);
    this.channel = reply.content?.channel ?? channel;
    return reply;
  }

  getPlatformData(): Promise<PlatformData> {
    return new Promise((resolve) => callShell(resolve, null, this.currPkg.name, "getPlatformData", []));
  }

  protected override roleValues(): unknown[] {
    const { info, currency } = Game.GameData.getValue(MsgHead.DseUserInfo) ?? {};
    const { name = "", vipLevel = "", level = 1 } = info ?? {};
    // The order counts, as the values carry no names. Before the player's data has arrived, the
    // level is 1 and the other values from it are empty strings.
    return [this.uid, name, nameInGuild(), vipLevel, currency?.rechargecash ?? "", level];
  }
}
