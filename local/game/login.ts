import { isBanned, type Player } from "./player";
import { TOWN, type World } from "./world";

/**
 * The player of a login line. There are no passwords: "ul,<uid>,<secret>" takes every secret, also the time of the last
 * heartbeat that a reconnect sends, and "gl,web_86_1_<account>_<area>,<code>" every code.
 */
export function playerOfLine(world: World, line: string): Player | undefined {
  const [kind, who = ""] = line.split(",");
  if (kind === "gl") {
    const account = /^[a-z]+_\d+_\d+_(.+)_\d+$/.exec(who)?.[1];
    return account && !isBanned(account) ? world.byAccount(account) : undefined;
  }
  return kind === "ul" && /^\d+$/.test(who) && who !== TOWN ? (world.byUid(who) ?? world.byAccount(who)) : undefined;
}

/** Direct logins belong to development: their client shows its console. */
export const isDeveloper = (line: string) => line.startsWith("gl,");
