import { MsgHead } from "../../src/protocol/message-head";
import type { Game as GameHub } from "../../src/runtime";
import { command, untilScreen } from "../../tests/play";
import { onPhone, scriptOfFrame } from "../phone";
import type { Bench } from "../run";

declare const Game: typeof GameHub;

/** What a frame takes on a crowded guild map, 60 marches and 40 beasts near the own hall, at rest and under a quick finger. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    await command(tab, "setguild", 8001, 1);
    await command(tab, "setland", 1);
    await tab.evaluate((head) => Game.getNewMsg(head).send(), MsgHead.DceGuildBigEarthData);
    await untilScreen(tab, "world");
    await tab.evaluate(crowd, {
      map: MsgHead.DseGuildBigEarthData,
      march: MsgHead.DseGuildBigEarthUpdatePlayer,
      beast: MsgHead.DseGuildBigEarthUpdateBoss,
    });
    await tab.waitForTimeout(3000);
    const atRest = await scriptOfFrame(tab);
    await tab.evaluate(swipe);
    return [
      { name: "guild map at rest: script of a frame", value: atRest, limit: 4 },
      { name: "guild map dragged: script of a frame", value: await scriptOfFrame(tab), limit: 4 },
    ];
  });

export default bench;

type Heads = Record<"map" | "march" | "beast", object>;

/** Runs in the page: beasts round the own hall, and players on their way to them, who take their time. */
function crowd({ map, march, beast }: Heads): void {
  const { guildlist } = Game.GameData.getValue(map as typeof MsgHead.DseGuildBigEarthData) ?? {};
  const home = guildlist?.find(({ guildid }) => guildid === "8001")?.cityno ?? 1;
  const now = Math.floor(Date.now() / 1000);
  const { SocketMessageEvent } = Game.SocketC.constructor as unknown as { SocketMessageEvent: string };
  const tell = (head: object, message: object) => {
    const { id, name } = head as { id: number; name: string };
    Game.Controll.SendName(SocketMessageEvent, [String(id), name, message]);
  };
  const around = (i: number) => home + ((i * 5) % 13) - 6 + 40 * (((i * 7) % 13) - 6);
  for (let i = 0; i < 40; i++) {
    const hp = { maxhp: "100", nowhp: String(99 - i), expiretime: String(now + 9999) };
    const more = { attackrecords: [], firstkillreward: false };
    tell(beast, { updateboss: { bossid: `b${i}`, tblid: [1, 11, 21, 31][i % 4], cityno: around(i), ...hp, ...more } });
  }
  for (let i = 0; i < 60; i++) {
    const who = { uid: `m${i}`, name: `行人${i}`, logos: [], isattack: false };
    const times = { starttime: String(now - 30), attacktime: String(now + 200), finishtime: String(now + 900) };
    tell(march, { playerdata: { ...who, homecity: home, targetcity: around(i % 40), ...times } });
  }
}

/** Runs in the page: a finger that draws large circles, half a screen a second. */
function swipe(): void {
  const { touches } = Game.Config.getRootContainer();
  let step = 0;
  touches.down(7, 360, 700);
  const next = () => {
    step++;
    touches.move(7, 360 + 900 * Math.sin(step / 60), 700 + 900 * Math.cos(step / 60) - 900);
    requestAnimationFrame(next);
  };
  next();
}
