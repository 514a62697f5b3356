/*
 * Drives the local servers through real connections and checks the messages that come back. Each
 * test starts with a fresh connection, while the servers and their players live on from test to
 * test, so most tests log in under a numbered name. A request gives back what arrived up to its
 * answer, which shows both the answer and the changes told before it; messages that nobody asked
 * for are awaited by name. The servers run in the same process, so spies on the clock or the
 * console reach them as well.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from "vitest";
import { MsgHead } from "#protocol";
import { enhancementCost } from "#rules/equipment/sums";
import type { ClientMessage } from "./game/frames";
import { row, rows } from "./game/tables";
import { last, TestClient } from "./testing/client";
import { TestServers } from "./testing/servers";

const servers = new TestServers();
let client: TestClient;
/**
 * Counts on through the whole run and isn't reset between tests: a name used twice would bring
 * back a player whose purchases and rewards are already spent.
 */
let account = 0;

beforeAll(() => servers.start());
afterAll(() => servers.stop());
beforeEach(async () => {
  client = await servers.connect();
  // Vitest runs a function returned from beforeEach after the test, also after a failed one.
  // Restoring the spies here keeps a shifted clock or a silenced console out of the next test.
  return () => {
    vi.restoreAllMocks();
    client.close();
  };
});

/** A player of its own for each test. */
const enter = () => client.logIn(`oldplayer${++account}`);

describe("a login", () => {
  test("brings the verdict, the start data in their order, and the main screen last", async () => {
    const names = (await enter()).map(({ name }) => name);
    // The first thirteen are fixed in their order, with four storage lists among them. The check
    // after this one asks only that its three names are there, wherever they stand.
    expect(names.slice(0, 13)).toEqual([
      "DseAuthState",
      "DseExamineState",
      "DseUserInfo",
      ...Array(4).fill("DseStorageList"),
      "DseAllSpiritInfo",
      "DseFormationInfo",
      "DseAllEquipmentInfo",
      "DseAllIncanterInfo",
      "DseAllGuardianInfo",
      "DseGuildData",
    ]);
    expect(names).toEqual(expect.arrayContaining(["DseTutorialOpt", "DseTimeLimitGiftData", "DseRechargeBonusOpt"]));
    expect(names.at(-1)).toBe("DseMainScreenReady");
  });

  test("with the last heartbeat for a secret finds the same player, also after a restart", async () => {
    const { uid } = last(await enter(), "DseAuthState");
    await client.ask("DceSetRole", { type: 2, name: "阿圆" });
    // The time in this answer becomes the secret in the login line below, so it has to be fetched
    // while the first connection still works.
    const { time } = last(await client.ask("DceHeartbeat", {}), "DseHeartbeat");
    servers.restart();
    client = await servers.connect();
    client.line(`ul,${uid},${time}`);
    // The name was set before the restart. Finding it shows that the same player has come back,
    // and that the change was stored and not just held in memory.
    expect(last(await client.until("DseMainScreenReady"), "DseUserInfo").info?.name).toBe("阿圆");
  });

  test("of a banned account is refused", async () => {
    client.line("gl,web_86_1_banned7_1,100000000000000");
    // A refusal is answered with the verdict as well, so the test waits for that and not for the
    // main screen, with which a login that passes ends.
    expect(last(await client.until("DseAuthState"), "DseAuthState").pass).toBe(false);
  });

  test("as the town itself is refused", async () => {
    client.line("ul,1000000001,local");
    expect(last(await client.until("DseAuthState"), "DseAuthState").pass).toBe(false);
  });

  test("elsewhere ends the first one for good", async () => {
    await client.logIn("oldtwice");
    const other = await servers.connect();
    await other.logIn("oldtwice");
    expect(last(await client.until("DseSendStopSever"), "DseSendStopSever").type).toBe(2);
    // Nothing is expected of the answer: that it comes at all shows that the newer connection is
    // still served after the older one was told to stop.
    await other.ask("DceHeartbeat", {});
    other.close();
  });
});

test("a chapter that the tutorial doesn't have is refused, and the servers go on", async () => {
  await enter();
  // The largest signed number of 32 bits: it fits into a message, but no table of chapters reaches
  // that far.
  const news = await client.ask("DceTutorialOpt", { chapter: 2147483647, step: 1 });
  expect(last(news, "DseTutorialOpt").res).toBe(2);
  await client.ask("DceHeartbeat", {});
});

test("a name belongs to one player", async () => {
  // Each try comes from another player over a connection of its own, so a refusal can't be due to
  // the player's own earlier renaming.
  const rename = async (name: string) => {
    const other = await servers.connect();
    await other.logIn(`oldnamesake${++account}`);
    const { res } = last(await other.ask("DceSetRole", { type: 2, name }), "DseSetRole");
    other.close();
    return res;
  };
  // The elements are awaited from left to right, so the first player has the name before the
  // second asks for it. The third name is refused at its first use here: names that were in the
  // world beforehand are taken, too.
  expect([await rename("小满月"), await rename("小满月"), await rename("卖糖人的老周")]).toEqual([0, 1000055, 1000055]);
});

test("whoever sends no frames is left at the first one", async () => {
  const error = vi.spyOn(console, "error").mockReturnValue();
  // The listener has to be there before the nonsense goes out, or the close could pass unnoticed
  // and the test would wait until its time is up.
  const gone = new Promise((resolve) => client.socket.on("close", resolve));
  for (let i = 0; i < 1000; i++) client.socket.send(Buffer.from("nonsense"));
  await gone;
  // The loop sends all thousand messages before this side can react to a close. A single error
  // shows that the rest are dropped silently and don't each fill the log.
  expect(error).toHaveBeenCalledOnce();
});

test("frames have the bytes of the contract", async () => {
  const received: Buffer[] = [];
  // Listens on the bare socket, and before the login, because the messages that the client hands
  // out are already decoded.
  client.socket.on("message", (data: Buffer) => received.push(data));
  await enter();
  // The bytes are written out here and not taken from the encoder: a mistake shared by encoder and
  // decoder would otherwise cancel itself out.
  expect(received.at(-1)).toEqual(Buffer.from("000000020242", "hex"));
  client.socket.send(Buffer.from("0006082f00000001", "hex"));
  await client.until("DseHeartbeat");
});

describe("before its answer a request shows what it changed:", () => {
  type Purse = Record<"cash" | "gold" | "vitality", number>;
  // Takes the state from the last DseUserInfo among the messages, so earlier ones in the same
  // answer don't matter. Fields left out count as 0, and gold, which comes as text, is turned into
  // a number to calculate with.
  const purseOf = (received: Parameters<typeof last>[0]): Purse => {
    const { cash = 0, gold = "0", vitality = 0 } = last(received, "DseUserInfo").currency ?? {};
    return { cash, gold: Number(gold), vitality };
  };

  test("a purchase costs money and fills the bag, until it is sold out", async () => {
    const before = purseOf(await enter());
    // Ten pieces cost 200, so 20 each, and they use up the whole offer: a single one more is
    // refused below with 703.
    const answer = await client.ask("DceShopOpt", { type: 2, shopid: 1, count: 10 });
    expect(purseOf(answer).cash).toBe(before.cash - 200);
    expect(last(answer, "DseItemChange").list?.drops).toMatchObject([{ type: 1, index: 1010, amount: 10 }]);
    expect(last(answer, "DseShopOpt")).toMatchObject({ res: 0, shopid: 1, buylist: [{ shopid: 1, count: 10 }] });
    const refusal = await client.ask("DceShopOpt", { type: 2, shopid: 1, count: 1 });
    // toMatchObject wants arrays of the same length, so this also says that the refusal is the one
    // message that comes: neither purse nor bag has changed. The other refusals that are compared
    // as a list work the same way.
    expect(refusal).toMatchObject([{ name: "DseShopOpt", message: { res: 703 } }]);
  });

  test("a used item is gone and its gift is there", async () => {
    const before = purseOf(await enter());
    const answer = await client.ask("DceUseItem", { tid: 1221, amount: 2, msgType: 1 });
    // Amounts in a change are differences, not what is left: two used items show as -2. They bring
    // 10000 gold together, so 5000 each.
    expect(last(answer, "DseItemChange").list?.drops).toMatchObject([{ type: 1, index: 1221, amount: -2 }]);
    expect(purseOf(answer).gold).toBe(before.gold + 10000);
    expect(last(answer, "DseUseItem")).toMatchObject({ code: 0, list: { drops: [{ type: 4, amount: 10000 }] } });
    const refusal = await client.ask("DceUseItem", { tid: 1221, amount: 50, msgType: 1 });
    expect(refusal).toMatchObject([{ name: "DseUseItem", message: { code: 5 } }]);
    const other = await servers.connect();
    // The bag comes spread over several messages, so their items are joined before the search.
    // This other player still has all six, which shows that the first one didn't use them up from
    // a shared stock.
    const bags = (await other.logIn("oldanother")).flatMap(({ message }) => ("items" in message ? message.items : []));
    expect(bags.find(({ tid }) => tid === 1221)?.amount).toBe(6);
    other.close();
  });

  test("experience raises a spirit as far as its player's level", async () => {
    const before = last(await enter(), "DseAllSpiritInfo").soldiers.find(({ tid }) => tid === 30200);
    const answer = await client.ask("DceUseItem", { tid: 1005, amount: 1, param: 30200, msgType: 1 });
    const [spirit] = last(answer, "DseUpdateSpiritInfo").soldiers;
    let { level = 0, exp = 0 } = before ?? {};
    // Works out the remaining experience independently: the item's worth is added, then the price
    // of each level gained is taken off, up to the level that the answer tells. A spirit reformed
    // twice that goes from 20 to 22 pays rows 2020 and 2021.
    exp += row("item", 1005)?.RandomID ?? 0;
    for (; level < spirit.level; level++) exp -= row("spirits_exp", 1000 * spirit.reformed + level)?.Exp ?? 0;
    expect(spirit.exp).toBe(exp);
    expect(spirit.tid).toBe(30200);
    expect(spirit.level).toBeGreaterThan(20);
    const refusal = await client.ask("DceUseItem", { tid: 1005, amount: 1, param: 31000, msgType: 1 });
    expect(refusal).toMatchObject([{ name: "DseUseItem", message: { code: 4 } }]);
  });

  test("sweeps cost stamina, count as fights and bring their loot", async () => {
    const before = purseOf(await enter());
    const answer = await client.ask("DceBattleSweep", { targetID: "10106", type: 1, times: 5 });
    const { BattleSettle, res } = last(answer, "DseBattleSweep");
    expect([res, BattleSettle.length]).toEqual([0, 5]);
    // Five sweeps at 6 stamina each. The second five bring the day's count to ten, and the
    // eleventh sweep is refused with 602.
    expect(purseOf(answer).vitality).toBe(before.vitality - 30);
    expect(purseOf(answer).gold).toBe(before.gold + BattleSettle.reduce((sum, { gold }) => sum + gold, 0));
    const stages = last(answer, "DseStageInfo").chapterinfo?.scenelist[0].stagelist;
    expect(stages?.find(({ stageid }) => stageid === 10106)?.todaytimes).toBe(5);
    await client.ask("DceBattleSweep", { targetID: "10106", type: 1, times: 5 });
    const refusal = await client.ask("DceBattleSweep", { targetID: "10106", type: 1, times: 1 });
    expect(refusal).toMatchObject([{ name: "DseBattleSweep", message: { res: 602 } }]);
  });

  test("five enhancements cost what the levels above say, whatever luck brings", async () => {
    const entered = await enter();
    const [{ oid, enhanceLevel }] = last(entered, "DseAllEquipmentInfo").infos;
    const answer = await client.ask("DceEquipmentEnhance", { oid, times: 5 });
    // The price follows from the level at the start alone: from level 20 on, the rows 20 to 24 are
    // paid. The levels that the five steps really reached are left out, as they depend on luck.
    const gold = [0, 1, 2, 3, 4].reduce((sum, i) => {
      const { upCost = 0 } = row("equip_strengthen", enhanceLevel + i) ?? {};
      // a weapon of quality 4
      return sum + enhancementCost(upCost, 1.1, 2);
    }, 0);
    expect(purseOf(answer).gold).toBe(purseOf(entered).gold - gold);
    expect(last(answer, "DseEquipmentEnhance").enhancelevel).toHaveLength(5);
  });

  test("a resolved piece leaves the list, which then comes whole", async () => {
    const { infos } = last(await enter(), "DseAllEquipmentInfo");
    const { oid } = infos.find(({ pos }) => pos === 0) ?? infos[0];
    const answer = await client.ask("DceReforgeEquip", { action: 1, tid: [oid] });
    // The whole list comes again instead of a difference, so one piece fewer than before is what
    // proves that it is gone.
    expect(last(answer, "DseAllEquipmentInfo").infos).toHaveLength(infos.length - 1);
  });
});

// Each row is a request that has something to give to a fresh old player. It is sent twice with
// the same fields, and its answer has the same name with Dse in place of Dce.
test.each<[ClientMessage, object]>([
  ["DceAchievementOpt", { type: 2, param: 10101 }],
  ["DceAchievementOpt", { type: 6, param: 1 }],
  ["DceCollectOpt", { type: 4, param: 1 }],
  ["DceFriendOpt", { type: 6, uid: "2900000001" }],
  ["DceMailOpt", { type: 2, id: "1" }],
  ["DceModuleGuide", { type: 2, param: 601 }],
  ["DceStageAward", { type: 1, chapterid: 1, sceneid: 5 }],
  ["DceStageFightRewardOpt", { optype: 2, param: 1 }],
  ["DceStoryRewardOpt", { optype: 2 }],
])("a reward is given once: %s %j", async (name, fields) => {
  const { uid } = last(await enter(), "DseAuthState");
  for (const tid of [30600, 32400, 33800]) client.line(`gm,adddrop,u${uid},5,${tid},1`);
  // Three console lines give three results. Unless all are awaited here, the gifts they bring
  // could be taken for the reward of the first request.
  for (let line = 0; line < 3; line++) await client.until("DseClientGMResult");
  const first = await client.ask(name, fields);
  // some answers are followed by the new state
  await client.ask("DceHeartbeat", {});
  const second = await client.ask(name, fields);
  // The name differs from row to row, which the types can't follow; one answer with a res stands
  // for all of them.
  const answer = name.replace("Dce", "Dse") as "DseMailOpt";
  expect(last(first, answer).res).toBe(0);
  expect(first.map((one) => one.name)).toEqual(expect.arrayContaining([expect.stringMatching(/ItemChange|UserInfo/)]));
  expect(last(second, answer).res).toBeGreaterThan(0);
  // A code above 0 isn't enough: a reward could be refused in words and still be handed out. So no
  // change of bag or purse may come along, either.
  expect(second.filter((one) => /ItemChange|UserInfo/.test(one.name))).toEqual([]);
});

test("a guild takes in who applies, and its members help each other", async () => {
  const { uid } = last(await enter(), "DseAuthState");
  // The end of the uid sets the name apart from those of other guilds, since each run of this test
  // founds a new one.
  const name = `会${uid.slice(-6)}`;
  // Without automatic approval the applicant lands on the list first, which the steps below need:
  // the founder reads it and then agrees.
  const founded = await client.ask("DceGuildCreate", { name, badge: "1|11", autoapproval: false });
  const { id: guildid } = last(founded, "DseGuildData");
  const other = await servers.connect();
  const { uid: otherUid } = last(await other.logIn("oldapplicant"), "DseAuthState");
  const applied = await other.ask("DceGuildApplyJoin", { guildid, isjoin: true });
  expect(applied).toMatchObject([{ name: "DseGuildApplyJoin", message: { res: 0 } }]);
  const { applylist } = last(await client.ask("DceGuildData", {}), "DseGuildData");
  expect(applylist).toMatchObject([{ uid: otherUid }]);
  await client.ask("DceGuildManageApply", { uid: otherUid, agree: true });
  // The applicant hasn't asked for this: the guild's data come to him as soon as he is taken in.
  // He has moved from the list to the members, so the list is empty again.
  const guild = last(await other.until("DseGuildData"), "DseGuildData");
  expect([guild.name, guild.memberlist.length, guild.applylist.length]).toEqual([name, 2, 0]);

  const { institute } = last(await client.ask("DceInstituteOpt", { type: 2, instituteid: 1001 }), "DseInstituteOpt");
  await client.ask("DceGuildHelp", { type: 2 });
  await other.ask("DceGuildHelp", { type: 4 });
  // The helper's deed reaches the founder as a message of its own. Only after it is the research
  // read again, so that its new end is sure to be in.
  await client.until("DseGuildHelpNotify");
  const helped = last(await client.ask("DceInstituteOpt", { type: 1 }), "DseInstituteOpt").institute;
  // One help brings the end forward by 60 seconds. Two end times are compared and not what
  // remains, so the time that the test itself takes doesn't count.
  expect(Number(institute?.finishtime) - Number(helped?.finishtime)).toBe(60);
  other.close();
});

test("a fight is told action by action, and settled once, at its end", async () => {
  const { uid } = last(await enter(), "DseAuthState");
  // the next one is far below the team's strength: nobody loses it
  client.line(`gm,setstage,u${uid},30606`);
  await client.until("DseClientGMResult");
  const start = await client.ask("DceBattleStart", { targetID: "40101", type: 1 });
  const { battleid } = last(start, "DseBattleStart").battleinfo ?? {};
  // The start brings a single message: no reward and no change of the purse is told before the
  // fight is over.
  expect(start.map(({ name }) => name)).toEqual(["DseBattleStart"]);
  const received = await theEnd(battleid);
  const { BattleSettle, battleinfo, action } = last(received, "DseBattleOpt");
  expect(last(received, "DseStageInfo").chapterinfo?.lastjuniorstageid).toBe(40101);
  expect(BattleSettle).toMatchObject({ firstpass: true, star: battleinfo?.score });
  expect(action[0]).toEqual(battleinfo?.actionlist.at(-1));

  // Asking for the end once more repeats the same settlement, and alone: no stage, purse or bag is
  // told a second time.
  const again = await client.ask("DceBattleOpt", { battleid, opt_type: 6 });
  expect(again).toMatchObject([{ name: "DseBattleOpt", message: { BattleSettle } }]);
  const locked = await client.ask("DceBattleStart", { targetID: "40103", type: 1 });
  expect(last(locked, "DseBattleStart").result).toBe(1000003);
  // The third argument names the awaited answer, because a replay comes as DseBattleStart and not
  // under a name derived from the request.
  const replay = await client.ask("DceBattleReview", { battleid }, "DseBattleStart");
  expect(last(replay, "DseBattleStart")).toMatchObject({ isreview: true, battleinfo });
});

test("who leaves a fight gains and pays nothing", async () => {
  await enter();
  const begin = async (targetID: string) =>
    last(await client.ask("DceBattleStart", { targetID, type: 1 }), "DseBattleStart").battleinfo?.battleid;
  const left = await begin("70201");
  await client.ask("DceBattleOpt", { battleid: left, opt_type: 2 });
  // A new fight takes the place of the one that was left after its first step. Asking for the end
  // of the old one then gives 104 and no settlement.
  await begin("70201");
  const late = await client.ask("DceBattleOpt", { battleid: left, opt_type: 6 });
  expect(late).toMatchObject([{ name: "DseBattleOpt", message: { res: 104, BattleSettle: null } }]);
});

/** Watches a fight as the battle scene does, and times each cast well. */
async function theEnd(battleid = "") {
  // Opens the fight; the loop then asks for one step at a time. When a step offers a cast, the
  // next request carries its id and timing, and the action that follows must show them: skillparam
  // 4 and transparam 1. Requests without a cast must come back with transparam 0. The loop ends at
  // the step that says the fight is over.
  await client.ask("DceBattleOpt", { battleid, opt_type: 1 });
  let cast = {};
  for (let actions = 0, casts = 0; ; ) {
    const received = await client.ask("DceBattleOpt", { battleid, opt_type: 2, ...cast });
    const step = last(received, "DseBattleOpt");
    // Has to be read before the cast is emptied: it tells about the request just answered, while
    // the emptied one is for the next.
    const isTimed = "param" in cast;
    cast = {};
    // An offered cast is not an action yet, so it isn't counted among them and skips the checks
    // below.
    if (step.opt_type === 101) {
      cast = { id: step.id, param: 4, transparam: 1 };
      casts++;
      continue;
    }
    expect(step).toMatchObject({ action: [isTimed ? { skillparam: 4 } : {}], transparam: isTimed ? 1 : 0 });
    if (!step.isover) {
      actions++;
      continue;
    }
    // The step that ends the fight isn't counted: it only repeats the last action. A fight of ten
    // actions thus takes ten steps and an eleventh that closes it, besides the offered casts.
    expect(actions).toBe(step.battleinfo?.actionlist.length);
    // Without a single cast the checks of the timing would have passed unused.
    expect(casts).toBeGreaterThan(0);
    return received;
  }
}

/**
 * Stars and loot vary with luck, so just their shape is fixed: some number of stars and at least
 * one drop.
 */
const settled = { star: expect.any(Number), droplist: { drops: expect.arrayContaining([expect.anything()]) } };

// The last column is a target of the same kind that is still closed to this player. The first
// fight has none, and its test ends before that check.
test.each<[kind: string, type: number, targetID: string, told: object, locked?: string]>([
  ["a floor of the tower", 3, "13", { satifycon: true, BattleSettle: { gold: 2400 } }, "99"],
  ["a practice ground", 4, "101", { BattleSettle: settled }, "109"],
  ["the older ladder", 6, "201", { BattleSettle: settled }, "209"],
  ["the awaken challenge", 10, "4002", { BattleSettle: settled }, "4009"],
  ["one of three beasts", 13, "1", { damage: expect.any(Number), BattleSettle: settled }, "4"],
  ["the first fight", 12, "0", {}],
])("%s is fought step by step", async (_kind, type, targetID, told, locked) => {
  await enter();
  const start = last(await client.ask("DceBattleStart", { type, targetID }), "DseBattleStart");
  expect(start).toMatchObject({ result: 0, battleinfo: { battletype: type, actionlist: [] } });
  const { battleid } = start.battleinfo ?? {};
  // Type 6 asks for the end right away, without going through the steps. The fight must be settled
  // all the same, and won with at least one star.
  const end = last(await client.ask("DceBattleOpt", { battleid, opt_type: 6 }), "DseBattleOpt");
  expect(end).toMatchObject(told);
  expect(end.battleinfo?.score).toBeGreaterThan(0);
  if (!locked) return;
  const refused = await client.ask("DceBattleStart", { type, targetID: locked });
  expect(last(refused, "DseBattleStart").result).toBeGreaterThan(0);
});

test.each([
  ["the arena", 5, "150"],
  ["the world boss", 9, "0"],
  ["the championship", 11, "7"],
])("a fight of %s comes as a whole, and can be shared", async (_kind, type, targetID) => {
  await enter();
  // the beast comes at noon
  if (type === 9) vi.setSystemTime(new Date().setHours(12, 30));
  const received = await client.ask("DceBattleStart", { type, targetID });
  // The clock goes back before the first check, so a failure can't leave later tests at half past
  // twelve; restoring the mocks in the cleanup isn't meant for this.
  vi.useRealTimers();
  const { battleinfo, worldbossinfo } = last(received, "DseBattleStart");
  // The actions are already there with the start, whereas a fight that is told step by step starts
  // with an empty list.
  expect(battleinfo?.actionlist.at(-1)?.nowround).toBeGreaterThan(0);
  expect(received.some(({ name }) => name === "DseItemChange")).toBe(type === 5);
  // Without a beast there is no damage: Number makes NaN of undefined, and NaN is not greater than
  // 0, so the other two kinds give false.
  expect(Number(worldbossinfo?.finaldamage) > 0).toBe(type === 9);
  const shared = await client.ask("DceBattleShare", {});
  expect(last(shared, "DseChatMsg").params.at(-1)).toBe(battleinfo?.battleid);
  expect(last(shared, "DseBattleShare").res).toBe(0);
});

test("a combined request answers each part, also after one that fails", async () => {
  vi.spyOn(console, "error").mockReturnValue();
  await enter();
  // The bad part stands in the middle on purpose: the first shows that earlier answers are kept,
  // the third that the rest is still carried out.
  const parts = [
    { id: MsgHead.DceShopOpt.id, body: TestClient.body("DceShopOpt", { type: 2, shopid: 14, count: 1 }) },
    { id: MsgHead.DceUseItem.id, body: new Uint8Array([255]) },
    { id: MsgHead.DceUseItem.id, body: TestClient.body("DceUseItem", { tid: 1156, amount: 1, msgType: 1 }) },
  ];
  const received = await client.ask("DceCombineProto", {
    proto_id: parts.map(({ id }) => id),
    proto_list: parts.map(({ body }) => body),
  });
  const answers = received.map(({ name }) => name).filter((name) => /ShopOpt|UseItem|Combine/.test(name));
  // Two parts use an item, but one such answer comes: the broken one is passed over without an
  // answer of its own. Changes of purse and bag are filtered out above.
  expect(answers).toEqual(["DseShopOpt", "DseUseItem", "DseCombineProto"]);
});

// Where a beginner comes back isn't always where he left. Having reported chapter 2, step 4, he
// goes on at 3, 1; after 8, 3 he is taken back to 7, 2. Without any report he starts at 0, 0.
test.each<[reported: [number, number][], resumed: [number, number]]>([
  [[], [0, 0]],
  [[[1, 1]], [1, 1]],
  [[[2, 2]], [1, 1]],
  [[[2, 4]], [3, 1]],
  [
    [
      [2, 4],
      [3, 1],
      [3, 2],
    ],
    [3, 1],
  ],
  [[[3, 3]], [3, 3]],
  [[[4, 2]], [3, 6]],
  [[[4, 4]], [4, 4]],
  [[[8, 3]], [7, 2]],
  [[[17, 10]], [16, 5]],
])("a beginner who has reported %j comes back at %j", async (reported, [chapter, step]) => {
  const name = `new${++account}`;
  await client.logIn(name);
  for (const [at, sub] of reported) await client.ask("DceTutorialOpt", { type: 2, chapter: at, step: sub });
  // A second connection logs in under the same name, so the place must come from what the servers
  // have noted, not from the first connection.
  const again = await servers.connect();
  expect(last(await again.logIn(name), "DseTutorialOpt")).toMatchObject({ type: 1, chapter, step, finish: false });
  again.close();
});

test("a beginner who left in the second cut-scene goes on in the chapter after it", async () => {
  const name = `new${++account}`;
  await client.logIn(name);
  await client.ask("DceTutorialOpt", { type: 2, chapter: 2, step: 4 });
  const again = await servers.connect();
  await again.logIn(name);
  // The table above has him come back at 3, 1. Here he reports just that step, and it must be
  // accepted as it stands and not moved on or back.
  const answer = await again.ask("DceTutorialOpt", { type: 2, chapter: 3, step: 1 });
  expect(last(answer, "DseTutorialOpt")).toMatchObject({ chapter: 3, step: 1 });
  again.close();
});

test("console lines change the player they name", async () => {
  const { uid } = last(await enter(), "DseAuthState");
  client.line(`gm,setlevel,u${uid},60`);
  const received = await client.until("DseClientGMResult");
  expect(last(received, "DseUserInfo").info?.level).toBe(60);
  client.line(`gm,adddrop,u${uid},1,999999,1`);
  // The player exists and the command is a real one, so it is the unknown item alone that keeps
  // this from succeeding.
  expect(last(await client.until("DseClientGMResult"), "DseClientGMResult").response).not.toContain("success");
});

// The third amount is far beyond 9007199254740991, up to which a number holds integers exactly.
// The last line names something that plain objects inherit, so a careless look-up of commands by
// name would find it.
test.each([
  "adddrop,u%,7,50401,999999999",
  "adddrop,u%,5,30200,999999999",
  "adddrop,u%,4,0,99999999999999999999",
  "constructor,u%",
])("a console line that asks for too much, or for no command, is refused at once: %s", async (line) => {
  const { uid } = last(await enter(), "DseAuthState");
  client.line(`gm,${line.replace("%", uid)}`);
  expect(last(await client.until("DseClientGMResult"), "DseClientGMResult").response).toContain("failure");
});

describe("limits", () => {
  let uid: string;
  let entered: Awaited<ReturnType<typeof enter>>;
  // Puts in the uid at the moment of the call. A test that logs in somebody else therefore has to
  // set uid first, or the line would change the player from beforeEach.
  const gm = async (line: string) => {
    client.line(`gm,${line.replace("%", uid)}`);
    return client.until("DseClientGMResult");
  };
  beforeEach(async () => {
    entered = await enter();
    ({ uid } = last(entered, "DseAuthState"));
  });

  test("what is sold once a day is there again tomorrow", async () => {
    // Looks the offer up in the table instead of naming one: limited by the day, open to level 45
    // and without a VIP level. Buying the full count at once makes the very next purchase the one
    // too many.
    const offer = rows("shop_data").find(
      ({ typeLimit, countLimit, reqLevel, reqVIPLevel, enable }) =>
        typeLimit === 2 && countLimit > 0 && reqLevel <= 45 && reqVIPLevel <= 0 && enable === 1,
    );
    const buy = async () =>
      last(await client.ask("DceShopOpt", { type: 2, shopid: offer?.id, count: offer?.countLimit }), "DseShopOpt").res;
    await gm("adddrop,u%,2,0,1000000");
    expect([await buy(), await buy()]).toEqual([0, 703]);
    const tomorrow = Date.now() + 86_400_000;
    // Moves the clock by 24 hours, 86,400,000 milliseconds, so the next purchase falls on another
    // day whatever the time is now.
    vi.spyOn(Date, "now").mockReturnValue(tomorrow);
    expect(await buy()).toBe(0);
  });

  test("a wish empties its meter", async () => {
    await gm("adddrop,u%,2,0,1000000");
    const draw = async (mode: number) => client.ask("DceSummon", { id: 2, mode });
    // These draws put something into the meter first. Without them the 0 at the end would say
    // nothing about the wish, which is mode 4.
    for (const mode of [2, 2, 3]) expect(last(await draw(mode), "DseSummon").code).toBe(0);
    expect(last(await draw(4), "DseSummon").code).toBe(0);
    expect(last(await client.ask("DceSummonInterface", {}), "DseSummonInterface").progress).toBe(0);
  });

  test("one research at a time", async () => {
    const begin = async (instituteid: number) =>
      last(await client.ask("DceInstituteOpt", { type: 2, instituteid }), "DseInstituteOpt").res;
    expect(await begin(2001)).toBe(0);
    // A fresh player may begin this one, as the test of the guild does, so it is the running
    // research that stands in the way.
    expect(await begin(1001)).toBeGreaterThan(0);
  });

  test("refining an incanter has its price", async () => {
    const answer = await client.ask("DceIncanterDevelop", { id: "1", action: 2, param: 1 });
    expect(last(answer, "DseUserInfo").currency?.incanter_remould).toBeLessThan(1000);
  });

  test("clearing the mailbox leaves what waits in it", async () => {
    const list = async () =>
      last(await client.ask("DceMailOpt", { type: 1, mailtype: 1 }), "DseMailOpt").maillist.filter(
        ({ isget }) => !isget,
      );
    const waiting = await list();
    // With nothing waiting, the last check would compare 0 with 0 and pass even if clearing threw
    // everything away.
    expect(waiting.length).toBeGreaterThan(0);
    await client.ask("DceMailOpt", { type: 7, mailtype: 1 });
    expect((await list()).length).toBe(waiting.length);
  });

  test("a line of chat counts", async () => {
    const before = last(entered, "DseUserInfo").info?.freechattimes ?? 0;
    const answer = await client.ask("DceChat", { type: 2, content: "hello" });
    expect(last(answer, "DseUserInfo").info?.freechattimes).toBe(before - 1);
  });

  test("who moves leaves the old place", async () => {
    const beginner = await client.logIn("newmover");
    ({ uid } = last(beginner, "DseAuthState"));
    await gm("setlevel,u%,45");
    const answer = await client.ask("DceSwitchFormation", { pos1: 2, pos2: 1, tid: 30200 });
    const places = last(answer, "DseFormationInfo").forms.filter(({ tid }) => tid === 30200);
    // Looks for the spirit in all places of the formation: had it stayed at 2 as well, two places
    // would come out instead of one.
    expect(places.map(({ pos }) => pos)).toEqual([1]);
  });

  test("the championship refuses who is too young, and tells of itself when that has changed", async () => {
    ({ uid } = last(await client.logIn("newchampion"), "DseAuthState"));
    const refused = last(await client.ask("DceChamptionShipsOpt", { type: 2 }), "DseChamptionShipsOpt");
    expect([refused.res > 0, refused.champtionships]).toEqual([true, null]);
    client.line(`gm,setlevel,u${uid},35`);
    // No request asks for this: the championship's data arrive by themselves once level 35 is
    // reached. The line is sent without the helper, which would wait for the console's result
    // instead.
    const told = last(await client.until("DseChamptionShipsOpt"), "DseChamptionShipsOpt");
    expect([told.res, told.type, !!told.champtionships]).toEqual([0, 2, true]);
  });

  test("dice are sold up to the day's number", async () => {
    await gm("adddrop,u%,2,0,1000000");
    const buy = async () => last(await client.ask("DceTownPatrolOpt", { type: 5 }), "DseTownPatrolOpt");
    let answer = await buy();
    // Goes on until nothing remains to be bought. The look at res ends the loop at a refusal, too,
    // which would otherwise repeat forever with the remainder unchanged.
    while (answer.patrolinfo?.remainbuy && !answer.res) answer = await buy();
    expect((await buy()).res).toBeGreaterThan(0);
  });

  test("a box of the daily tasks opens once", async () => {
    await gm("setdeeds,u%,99");
    const ask = async (type: number, param = 0) =>
      last(await client.ask("DceDailyMissionOpt", { type, param }), "DseDailyMissionOpt").res;
    expect(await ask(4)).toBe(0);
    // The request before has already opened this box among the others, so asking for it singly
    // must not bring it again.
    expect(await ask(3, 1)).toBeGreaterThan(0);
  });

  test("one quick exploration a day is free", async () => {
    const answer = await client.ask("DceStageExplore", { type: 3 });
    // The first exploration of a fresh player uses up the free one. An answer without info would
    // fail here as well, since undefined isn't 0.
    expect(last(answer, "DseStageExplore").info?.freetimes).toBe(0);
  });
});
