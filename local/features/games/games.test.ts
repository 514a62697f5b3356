/*
 * Tests the event games from two sides. The first group plays through a running server, ends the
 * event and looks for the mail that pays the player's place. The second calls the handlers
 * directly and follows the purse play by play until a game refuses. Both set the event's state
 * themselves, so they do not depend on the calendar.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { Refusal } from "#protocol/requests/common";
import { DiceBoard, FallDraw, Fishing, GameRefusal, SlotMachine, SlotSpin, SpiritFall } from "#protocol/requests/games";
import { MailBox } from "#protocol/requests/mail";
import { DropType } from "#rules/drop-type";
import type { Player } from "../../game/player";
import { refreshTables } from "../../game/tables";
import { orderEvent } from "../../own/events";
import { recordOf } from "../../own/record";
import { owned, thing } from "../../own/things";
import { last, type TestClient } from "../../testing/client";
import { lonePlayer } from "../../testing/player";
import { TestServers } from "../../testing/servers";
import fishing from "./fishing";
import luckyCat from "./lucky-cat";
import slotMachine from "./slot-machine";
import spiritFall from "./spirit-fall";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/** A place on the dice board's list takes 60 points. */
async function walkFar(client: TestClient): Promise<void> {
  // A refused throw is taken to mean that an offer waits, so it is answered with the first choice
  // and the loop goes on. The score is read from successful throws alone.
  for (let score = 0; score < 60; ) {
    const { res, ...news } = last(await client.ask("DceMonopolyData", { type: DiceBoard.Throw }), "DseMonopolyData");
    if (res) await client.ask("DceMonopolyData", { type: DiceBoard.Choose, param: 1 });
    else ({ score } = news);
  }
}

// Each row gives the mail's title, the event, the expected place and the way to earn it.
test.each([
  ["灯街棋行", 390001, "5", walkFar],
  [
    "三连好运",
    450001,
    "1",
    (client) => client.ask("DceSlotMachine", { optype: SlotMachine.Spin, param: SlotSpin.Normal }),
  ],
  ["垂钓大师", 460001, "1", (client) => client.ask("DceHokkaidoFishingOpt", { optype: Fishing.Cast, fishtype: 1 })],
] satisfies [string, number, string, (client: TestClient) => Promise<unknown>][])(
  "a place in %s is paid when it is over",
  async (title, event, place, play) => {
    const client = await servers.connect();
    // The event number is part of the account name, so no two cases share a player.
    const uid = last(await client.logIn(`oldplayer${event}`), "DseUserInfo").info?.uid;
    client.line(`gm,setevent,u${uid},${event},3`);
    client.line(`gm,adddrop,u${uid},1,1141,90`);
    await play(client);
    // The event is ended before the mail is asked for, as the place is paid at its end.
    client.line(`gm,setevent,u${uid},${event},0`);
    const { maillist } = last(await client.ask("DceMailOpt", { type: 1, mailtype: MailBox.Rewards }), "DseMailOpt");
    // Comparing the whole list also proves that exactly one such mail came.
    expect(maillist.filter((mail) => mail.title === title).map(({ paramlist }) => paramlist[0].param)).toEqual([place]);
    client.close();
  },
);

const cast = (optype: Fishing, fishtype: number) => (player: Player) =>
  fishing.on.DceHokkaidoFishingOpt(player, { optype, fishtype } as never);
const spin = (param: SlotSpin) => (player: Player) =>
  slotMachine.on.DceSlotMachine(player, { optype: SlotMachine.Spin, param } as never);
const draw = (param: FallDraw) => (player: Player) =>
  spiritFall.on.DceLimitSpiritFall(player, { type: SpiritFall.Draw, param } as never);
const stroke = (player: Player) => luckyCat.on.DceLuckCat(player, { type: 2 } as never);

// The columns are event, play, starting cash, price of each play, points per play and the final
// refusal. Where cash runs out, the start is one short of another round: 149 lasts for two spins
// at 50, and the 49 left cannot pay a third. The cat starts with 5000 against prices of 170 in
// all, so its refusal comes from the number of spins.
test.each([
  ["the lucky cat", 320001, stroke, 5000, [20, 50, 100], undefined, GameRefusal.NoSpinsLeft],
  ["a spin", 450001, spin(SlotSpin.Normal), 149, [0, 0, 0, 50, 50], 1, Refusal.NoCash],
  ["a dear spin", 450001, spin(SlotSpin.Luxury), 599, [200, 200], 1, Refusal.NoCash],
  ["ten spins", 450001, spin(SlotSpin.Ten), 999, [500], 10, Refusal.NoCash],
  ["a worm", 460001, cast(Fishing.Cast, 1), 29, [0, 0, 0, 10, 10], 3, Refusal.NoCash],
  ["ten wicks", 460001, cast(Fishing.CastTen, 3), 179, [90], 80, Refusal.NoCash],
  ["a lamp on the lake", 10001, draw(FallDraw.One), 239, [0, 80, 80], undefined, Refusal.NoCash],
  ["ten lamps", 10001, draw(FallDraw.Ten), 1439, [720], undefined, Refusal.NoCash],
])("%s takes its price, and is refused when there is no more", (_, event, play, cash, prices, points, refusal) => {
  refreshTables();
  const player = lonePlayer("oldgambler");
  const answer = vi.spyOn(player, "send").mockReturnValue();
  const told = () => answer.mock.lastCall?.[1] as { res?: number; score?: number; cash?: number };
  orderEvent(player, event, 3);
  const purse = () => owned(player, thing(DropType.Cash, 0));
  recordOf(player).purse.cash = cash;
  for (const [i, price] of prices.entries()) {
    const before = purse();
    play(player);
    const { res, score, cash: won = 0 } = told();
    // Winnings reach the purse before it is read, so they are added back: from 5000, a price of 20
    // and a win of 30 leave 5010, and 5000 + 30 - 5010 is 20. Games without points must send no
    // score.
    expect([res ?? 0, before + won - purse(), score]).toEqual([0, price, points && points * (i + 1)]);
  }
  const before = purse();
  play(player);
  // A refused play must leave the purse as it was.
  expect([told().res, purse()]).toEqual([refusal, before]);
});
