import { Storage } from "#engine";
import { platform } from "#framework";

/** On the bus: the publisher's login is done and the servers may be shown; with false the form for direct logins. */
export const LoginCompleteEvent = "LoginCompleteEvent";

const Uid = "LOCAL_UID";
const OpenId = "LOCAL_OPENID";

/** Remembers who has logged in on this device. */
export function keepLoginInfo(uid: string, openid: string): void {
  Storage.set(Uid, uid);
  Storage.set(OpenId, openid);
}

export function clearLoginInfo(): void {
  for (const key of ["runtime.loginInfo", Uid, OpenId]) Storage.remove(key);
}

/** The account at the publisher: the current one, else that of the last login. */
export function getLocalOpenId(): string {
  return platform.openid || Storage.get(OpenId) || "";
}
