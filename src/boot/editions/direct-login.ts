import { Storage } from "#engine";
import { Config } from "#framework";
import { DEV, directLogin } from "#runtime";

const LastName = "loginTxtName";
/** Larger numbers are players, all else is the name of an account. */
const LargestAccount = 100_000_000;

/** Logs in on the game server without the login web server. */
export function logInDirectly(typed: string): void {
  const { serverip, serverport, serverarea, serverwss } = Config;
  if (Number.parseInt(typed, 10) > LargestAccount) {
    DEV.c2Server2UID(typed, directLogin.code, serverip, serverport, serverwss);
  } else DEV.c2Server(typed, serverip, serverport, serverarea, serverwss);
  Storage.set(LastName, typed);
}

export const lastTypedName = () => Storage.get(LastName) ?? "";
