import { MsgHead } from "../../src/protocol/message-head";
import type { Game as GameHub } from "../../src/runtime";
import { tap, untilScreen } from "../../tests/play";
import { onPhone, workOfFrame } from "../phone";
import type { Bench } from "../run";

declare const Game: typeof GameHub;

/** What a frame takes on the guild map with ten marches on the screen, at rest and under a quick finger. */
const bench: Bench = (context) =>
  onPhone(context, async (tab) => {
    await tab.evaluate(
      (head) => Game.getNewMsg(head, { guildid: "0", isjoin: true }).send(),
      MsgHead.DceGuildApplyJoin,
    );
    await tab.waitForTimeout(500);
    await tap(tab, "guildBtn");
    await untilScreen(tab, "world");
    await tab.evaluate(march, { whole: MsgHead.DseGuildBigEarthData, one: MsgHead.DseGuildBigEarthUpdatePlayer });
    await tab.waitForTimeout(2000);
    const atRest = await workOfFrame(tab);
    await tab.evaluate(swipe);
    return [
      { name: "guild map at rest: work of a frame", value: atRest, limit: 4 },
      { name: "guild map dragged: work of a frame", value: await workOfFrame(tab), limit: 5 },
    ];
  });

export default bench;

/** Runs in the page: ten players set out from the own hall in all directions, and take their time. */
function march({ whole, one }: { whole: typeof MsgHead.DseGuildBigEarthData; one: object }): void {
  const home = Game.GameData.getValue(whole)?.guildlist[0].cityno ?? 1;
  const now = Math.floor(Date.now() / 1000);
  const { id, name } = one as { id: number; name: string };
  const { SocketMessageEvent } = Game.SocketC.constructor as unknown as { SocketMessageEvent: string };
  for (let i = 0; i < 10; i++) {
    const targetcity = home + [3, -3, 120, -120, 122, -118, 83, -77, 43, 37][i];
    const times = { starttime: String(now - 30), attacktime: String(now + 60), finishtime: String(now + 900) };
    const playerdata = {
      uid: `m${i}`,
      name: `行人${i}`,
      homecity: home,
      targetcity,
      isattack: false,
      logos: [],
      ...times,
    };
    Game.Controll.SendName(SocketMessageEvent, [String(id), name, { playerdata }]);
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
