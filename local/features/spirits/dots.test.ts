/*
 * Checks that the client's red dots agree with what the server allows. For each kind of dot a pair
 * is built: the client's own test whether the dot is due, and the request that a tap would send.
 * The test runs both against a live server and expects the request to succeed exactly when the dot
 * was due. A second account gives the gifts and the level before anything is compared.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { IncanterGearUp } from "#protocol/requests/incanters";
import { SpiritDevelop } from "#protocol/requests/spirits";
import type { SpiritData } from "#rules";
import { GameClient } from "../../testing/game-client";
import { TestServers } from "../../testing/servers";

const servers = new TestServers();
beforeAll(() => servers.start());
afterAll(() => servers.stop());

/** The red dots of a spirit, each with the step that a tap leads to. */
function dotsOf(client: GameClient) {
  const { Spirits, Equip, Incanter, Prop } = client.rules;
  // Takes the action first and returns the step itself, so that the table below can hold steps
  // that all look alike; 0 means done.
  const develop = (action: SpiritDevelop) => async (spirit: SpiritData, param?: number) => {
    const request = { id: spirit.data.tid, action, param };
    return (await client.ask(MsgHead.DceSpiritDevelop, request, MsgHead.DseSpiritDevelop)).code;
  };
  const gear = (type: number) => async (spirit: SpiritData) =>
    (await client.ask(MsgHead.DceOnekeyEquipmentOpt, { type, pos: spirit.pos }, MsgHead.DseOnekeyEquipmentOpt)).res;
  const read = async ({ data }: SpiritData) => {
    // The last book in the table's order that the player owns. With none left the id is undefined,
    // and the server is expected to turn the request down.
    const book = Prop.getSpiritLevelupPropArray().findLast(({ count }) => count > 0);
    const request = { tid: book?.id, amount: 1, msgType: 1, param: data.tid };
    return (await client.ask(MsgHead.DceUseItem, request, MsgHead.DseUseItem)).code;
  };
  const wakeFate = (spirit: SpiritData) => {
    const { FateID } = spirit.config.data;
    const isAwake = (partner: number) => spirit.data.fate.includes(partner);
    const found = FateID.find((partner) => !isAwake(partner) && Spirits.getDseCollectOptByTid(partner));
    // Prefers a partner who is found and not yet awake. Without one it still asks for a partner
    // who is not awake, so that a missing dot is checked against a real request.
    return develop(SpiritDevelop.Fate)(spirit, found ?? FateID.find((partner) => !isAwake(partner)));
  };
  // the server has nothing against a place that is full
  const hireIncanters = async ({ data, pos }: SpiritData) => {
    const hired = () => Incanter.getSpiritIncanterData(data.tid).filter(Boolean).length;
    // The answer's code says nothing about a change, so success is measured by the number of hired
    // incanters, put into the same form as the other steps: 0 for done, 1 for not.
    const before = hired();
    await client.ask(MsgHead.DceIncanterGearUp, { type: IncanterGearUp.Fill, pos }, MsgHead.DseIncanterGearUp);
    return hired() > before ? 0 : 1;
  };
  return {
    level: [Spirits.satisfyTheConditionLevelup, read],
    reform: [Spirits.satisfyTheConditionReformed, develop(SpiritDevelop.Reform)],
    breakthrough: [Spirits.satisfyTheConditionBreakthrough, develop(SpiritDevelop.Breakthrough)],
    advance: [
      // until the breakthroughs are done their tab stands in its place
      (spirit) => !Spirits.isBreakthrough(spirit) && Spirits.satisfyTheConditionUpgraded(spirit),
      develop(SpiritDevelop.Advance),
    ],
    star: [Spirits.satisfyTheConditionStar, develop(SpiritDevelop.Star)],
    fate: [Spirits.spiritIsActive, wakeFate],
    wear: [({ pos }) => Equip.getSlotReasons(pos).some((slot) => slot.wear), gear(1)],
    incanter: [Incanter.repointIncanterOn, hireIncanters],
    strengthen: [({ pos }) => Equip.getSlotReasons(pos).some((slot) => slot.strengthen), gear(2)],
  } satisfies Record<string, [isDue: (spirit: SpiritData) => boolean, take: (spirit: SpiritData) => Promise<number>]>;
}

/** What the place wears lies in the bag again. */
async function undress(client: GameClient, pos: number): Promise<void> {
  const type = IncanterGearUp.TakeAllOff;
  await client.ask(MsgHead.DceIncanterGearUp, { type, pos }, MsgHead.DseIncanterGearUp);
  for (const { oid } of client.rules.Equip.getEquipbypos(pos)) {
    await client.ask(MsgHead.DceEquipmentGearUp, { oid, pos: 0 }, MsgHead.DseEquipmentGearUp);
  }
}

/** Enough to see a dot go out, few enough to be quick. */
const MOST_STEPS = 3;

test.each([
  ["a newcomer", "newdots", 1, []],
  ["an ordinary player", "olddots", 45, []],
  ["above the first reform", "old high dots", 80, ["1,1004,900", "1,1027,50", "3,0,90000000"]],
])("a red dot leads to what can be done, and without one nothing can: %s", async (_, account, level, gifts) => {
  const client = await GameClient.start();
  await client.logIn(servers.port, account);
  const { Spirits, User } = client.rules;
  const { uid } = User.User().info;
  const master = await servers.connect();
  await master.logIn("oldmaster");
  for (const gift of gifts) master.line(`gm,adddrop,u${uid},${gift}`);
  master.line(`gm,setlevel,u${uid},${level}`);
  // The level is set over another connection, so the client's own copy has to catch up before its
  // rules are asked.
  await expect.poll(() => User.User().info.level, { timeout: 60_000 }).toBe(level);

  // A newcomer's whole team is tried; in the other cases only places such as 1, 4 and 7.
  for (const { data, pos } of Spirits.getTeamSpiritArray().filter(({ pos }) => pos % 3 === 1 || level === 1)) {
    // Looked up anew on each call, because a step may replace the data that the dots are read
    // from.
    const spirit = () => Spirits.getTeamSpiritArray().find(({ data: { tid } }) => tid === data.tid) as SpiritData;
    for (const [name, [isDue, take]] of Object.entries(dotsOf(client))) {
      // Goes on while the dot was due, and includes the first step without one, which has to fail.
      // With a dot due twice, two steps succeed and the third must be refused; with one due three
      // times the loop ends there.
      for (let step = 0, due = true; due && step < MOST_STEPS; step++) {
        due = isDue(spirit());
        const isDone = (await take(spirit())) === 0;
        // Name and place stand on both sides only so that a failure shows which dot was wrong.
        expect({ name, pos, isDone }).toEqual({ name, pos, isDone: due });
      }
    }
    if (level === 1) continue;
    await undress(client, pos);
    for (const name of ["wear", "incanter"] as const) {
      const [isDue, take] = dotsOf(client)[name];
      // The order of the three matters: the dot on a bare place, the step, then the dot again,
      // which must be out.
      const answers = [isDue(spirit()), await take(spirit()), isDue(spirit())];
      expect({ name, pos, answers }).toEqual({ name, pos, answers: [true, 0, false] });
    }
  }
  client.close();
  master.close();
});
