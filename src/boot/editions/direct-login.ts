import { Storage } from "#engine";
import { Config } from "#framework";
import { DEV, directLogin } from "#runtime";

const LAST_NAME = "loginTxtName";
/** Larger numbers are players, all else is the name of an account. */
const LARGEST_ACCOUNT = 100_000_000;

/** Logs in on the game server without the login web server. */
export function logInDirectly(typed: string): void {
  const { serverip, serverport, serverarea, serverwss } = Config;
  if (Number.parseInt(typed, 10) > LARGEST_ACCOUNT) {
    DEV.c2Server2UID(typed, directLogin.code, serverip, serverport, serverwss);
  } else DEV.c2Server(typed, serverip, serverport, serverarea, serverwss);
  Storage.set(LAST_NAME, typed);
}

export const lastTypedName = () => Storage.get(LAST_NAME) ?? "";
