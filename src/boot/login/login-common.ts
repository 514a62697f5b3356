import { Storage } from "#engine";
import { platform } from "#framework";
import { Game } from "#runtime";

/** On the bus: the publisher's login is done and the servers may be shown; with false the form for direct logins. */
export const LoginCompleteEvent = "LoginCompleteEvent";

const UID = "LOCAL_UID";
const OPEN_ID = "LOCAL_OPENID";

/** Remembers who has logged in on this device. */
export function keepLoginInfo(uid: string, openid: string): void {
  Storage.set(UID, uid);
  Storage.set(OPEN_ID, openid);
}

export function clearLoginInfo(): void {
  for (const key of ["runtime.loginInfo", UID, OPEN_ID]) Storage.remove(key);
}

/** The account at the publisher: the current one, else that of the last login. */
export function getLocalOpenId(): string {
  return platform.openid || Storage.get(OPEN_ID) || "";
}

/** Forgets who has logged in and starts anew. */
export function leaveAccount(): void {
  clearLoginInfo();
  Game.Release();
}
