/*
 * Asks the login web server for the version reply and spreads its content over the edition, the
 * shared values and the audit flag. Code that needs those addresses has to wait until a reply with
 * code 0 has come.
 */
import { Config, Console } from "#framework";
import type { Edition } from "../editions/edition";
import { PlatformRuntimeManager } from "../editions/runtime-manager";
import { getLocalOpenId } from "../login/login-common";
import type { VersionContent } from "./replies";
import { query, send, type WebReply } from "./reply";
import { shared } from "./shared";

const RETRY_TIME = 3000;
/**
 * At most one waiting retry is remembered for each edition.
 */
const retries = new Map<Edition, ReturnType<typeof setTimeout>>();

/** Asks for the addresses of the other services. After a failure it asks again by itself until it has them. */
export async function checkPrivilege(edition: Edition, showError = true): Promise<WebReply<VersionContent> | null> {
  const { AppPackageName, AppVersionCode, getVersion } = PlatformRuntimeManager;
  // With a version code from the app, the app's own version is sent; without one, Config.V()
  // stands in both fields.
  const values = {
    channel: edition.channel,
    location: AppVersionCode ? getVersion() : Config.V(),
    packagename: AppPackageName,
    versioncode: AppVersionCode || Config.V(),
    openid: getLocalOpenId(),
    osType: edition.osType,
  };
  const reply = await send<VersionContent>(`${shared.webUrl}version?&${query(values)}`, null, "post", showError);
  // Any answer replaces the retry that was waiting, so a call from elsewhere doesn't leave a
  // second chain running.
  clearTimeout(retries.get(edition));
  if (reply.code !== 0 || !reply.content) {
    Console.log("checkPrivilege error => ", reply.msg);
    // Retries pass false for showError, so a lasting outage doesn't repeat the message every three
    // seconds.
    retries.set(
      edition,
      setTimeout(() => checkPrivilege(edition, false), RETRY_TIME),
    );
    return null;
  }
  const { active, pay, url, cdns, ip = "", isLimit, type } = reply.content;
  Object.assign(edition, { activeUrl: active, payUrl: pay, url, cdns });
  Object.assign(shared, { isLimit, pIp: ip });
  if (type === 3) Config.IsAudit = true;
  return reply;
}

/** The same, once for each run. */
export async function initVersion(edition: Edition): Promise<WebReply | null> {
  // A failure leaves the cache empty, so the next call asks again.
  edition.cacheData.version ??= (await checkPrivilege(edition)) ?? undefined;
  return edition.cacheData.version ?? null;
}
