/*
 * Brings a logged-in tab to the guilds' map and fills it with beasts and marches for the benches.
 * `joinLand` goes first, since it gives the player guild 8001, round whose hall `enterLand` then
 * places the crowd. The crowd is not asked of a server: it is made up in the page and sent through
 * the client's own event for socket messages.
 */
import type { Page } from "playwright-core";
import { MsgHead } from "../../src/protocol/message-head";
import type { Game as GameHub } from "../../src/runtime";
import { command, tap, untilScreen } from "../../tests/play";

declare const Game: typeof GameHub;

/** A player who leads a guild there, and knows the lesson. */
export async function joinLand(tab: Page): Promise<void> {
  await command(tab, "setguild", 8001, 1);
  await command(tab, "setland", 1);
  // Waits until the guild has reached the client. Before that the id is missing, and NaN > 0 is
  // false, so the wait goes on.
  await tab.waitForFunction((head) => Number(Game.GameData.getValue(head)?.id) > 0, MsgHead.DseGuildData);
}

/** To the guilds' map, with 60 marches and 40 beasts near the own hall. */
export async function enterLand(tab: Page): Promise<void> {
  await tap(tab, "guildBtn");
  await untilScreen(tab, "world");
  // `crowd` runs in the page and can't see this module's imports, so the message heads are handed
  // over as arguments.
  await tab.evaluate(crowd, {
    map: MsgHead.DseGuildBigEarthData,
    march: MsgHead.DseGuildBigEarthUpdatePlayer,
    beast: MsgHead.DseGuildBigEarthUpdateBoss,
  });
}

type Heads = Record<"map" | "march" | "beast", object>;

/** Runs in the page: beasts round the own hall, and players on their way to them, who take their time. */
function crowd({ map, march, beast }: Heads): void {
  const { guildlist } = Game.GameData.getValue(map as typeof MsgHead.DseGuildBigEarthData) ?? {};
  // Falls back to city 1 if the map data or the guild isn't there.
  const home = guildlist?.find(({ guildid }) => guildid === "8001")?.cityno ?? 1;
  const now = Math.floor(Date.now() / 1000);
  const { SocketMessageEvent } = Game.SocketC.constructor as unknown as { SocketMessageEvent: string };
  const tell = (head: object, message: object) => {
    const { id, name } = head as { id: number; name: string };
    Game.Controll.SendName(SocketMessageEvent, [String(id), name, message]);
  };
  // Both remainders give -6 to 6, the second in steps of 40. For i = 0 this is home - 246, for i =
  // 1 home + 39. They are never both zero, so nothing lands on the hall itself.
  const around = (i: number) => home + ((i * 5) % 13) - 6 + 40 * (((i * 7) % 13) - 6);
  for (let i = 0; i < 40; i++) {
    const hp = { maxhp: "100", nowhp: String(99 - i), expiretime: String(now + 9999) };
    const more = { attackrecords: [], firstkillreward: false };
    tell(beast, { updateboss: { bossid: `b${i}`, tblid: [1, 11, 21, 31][i % 4], cityno: around(i), ...hp, ...more } });
  }
  for (let i = 0; i < 60; i++) {
    const who = { uid: `m${i}`, name: `行人${i}`, logos: [], isattack: false };
    // In seconds: on the way for 30 already, with 200 to go, so the marches are still moving while
    // frames are measured.
    const times = { starttime: String(now - 30), attacktime: String(now + 200), finishtime: String(now + 900) };
    // i % 40 keeps the targets on the places of the 40 beasts; marches 40 to 59 share theirs with
    // the first 20.
    tell(march, { playerdata: { ...who, homecity: home, targetcity: around(i % 40), ...times } });
  }
}
