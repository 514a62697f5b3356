/*
 * Runs single requests against lone players built from a piece of saved state, without a server or
 * a connection. Each row of the table names a request, the state it starts from, the expected
 * answer code, the change in gold and one more thing to look at afterwards. The helpers above the
 * table build those states and turn requests into functions of a player, so that every row goes
 * through the same test body. Times in the states are relative to the moment the module loads.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { DAY, HOUR } from "#framework/time/seconds";
import { type MessageFields, type MessageTypes, messageType } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { AllWelfare } from "#protocol/requests/events";
import { GuardianDevelop } from "#protocol/requests/guardians";
import { TownPatrol } from "#protocol/requests/patrol";
import { DropType } from "#rules/drop-type";
import type { ClientMessage } from "../game/frames";
import type { Player } from "../game/player";
import { Saves } from "../game/saves";
import { refreshTables } from "../game/tables";
import { World } from "../game/world";
import { features } from "../index";
import { areas } from "../own/grounds";
import { guardiansOf } from "../own/guardians";
import { recordOf } from "../own/record";
import { lonePlayer } from "../testing/player";

beforeAll(refreshTables);

const now = Math.floor(Date.now() / 1000);
const today = new World([], new Saves("")).day();
const all = Object.values(features);

/**
 * Calls the handler directly with a decoded request and catches what it would send. The answer is
 * found by name, DceBattleSweep being answered by DseBattleSweep, for instance. An answer without
 * a res counts as 0; no answer at all gives NaN, which equals none of the expected codes, so a
 * silent handler fails its row.
 */
function ask<N extends ClientMessage>(name: N, fields: MessageFields<MessageTypes[N]>) {
  return (player: Player): number => {
    // The mock replaces the real send, so nothing needs a connection behind the player.
    const send = vi.spyOn(player, "send").mockReturnValue();
    const handle = all.find(({ on }) => on?.[name])?.on?.[name] as (player: Player, request: object) => void;
    handle(player, messageType(name).fromObject(fields));
    const answer = send.mock.calls.find(([told]) => told === name.replace("Dce", "Dse"));
    return answer ? ((answer[1] as { res?: number }).res ?? 0) : Number.NaN;
  };
}

/**
 * Grants one thing through the adddrop command. It returns 0 only to fit the answer column of the
 * table.
 */
const receive = (type: DropType, id: number) => (player: Player) => {
  all.find(({ commands }) => commands?.adddrop)?.commands?.adddrop(player, type, id, 1);
  return 0;
};

/** The server's welfare has run for half a day, and so much was recharged since. */
const welfare = (recharged: number) => ({
  "ordered-events": { runs: { 44: { id: 440001, run: 1, start: now - 12 * HOUR, end: now + DAY, isOpen: true } } },
  "event-44": { run: 1, tally: {} },
  tally: { recharged },
});
const laps = (unclaimedLaps: number) => ({ patrol: { unclaimedLaps, fastestField: 0 } });
/**
 * For box 5 this makes 4 claims with the fifth box next. The day must be today's, as state kept
 * for a day counts only on that day.
 */
const online = (box: number) => ({ "online-gift": { day: today, seconds: 9999, since: now, claims: box - 1, box } });

const sweep = ask("DceBattleSweep", { type: 4, targetID: "101", times: 1 });
const welfareGift = (type: AllWelfare) => ask("DceAllWelfare", { type, param: 1 });
const develop = (action: GuardianDevelop) => ask("DceGuardianDevelop", { action, guardianid: 10100 });
const inTown = (type: TownPatrol, param = 0) => ask("DceTownPatrolOpt", { type, param });
const openBox = (boxid: number) => ask("DceDailyOlineGetAward", { boxid });

const guardians = (player: Player) => guardiansOf(player).owned;
const fighter = (player: Player) => guardiansOf(player).fighting;
const passed = (player: Player) => areas.passed(player, 1);
const nothing = () => undefined;
/**
 * What a player without saved guardians owns. Both the refused star and the repeated gift must
 * leave it like this.
 */
const OWNED = { 10500: 3, 10900: 1 };
const { ConditionMissing } = Refusal;

// [what, request, who, answer, gold, state after it]
test.each<[string, (player: Player) => number, object, number, number, (player: Player) => unknown, unknown]>([
  ["payers' gift, unpaid", welfareGift(AllWelfare.ClaimRecharge), welfare(0), ConditionMissing, 0, nothing, undefined],
  ["payers' gift, paid", welfareGift(AllWelfare.ClaimRecharge), welfare(60), 0, 20000, nothing, undefined],
  ["everybody's gift, unpaid", welfareGift(AllWelfare.ClaimFree), welfare(0), 0, 5000, nothing, undefined],
  ["star of a missing guardian", develop(GuardianDevelop.Star), {}, ConditionMissing, 0, guardians, OWNED],
  ["help of a missing guardian", develop(GuardianDevelop.Fight), {}, ConditionMissing, 0, fighter, 10500],
  ["guardian who is there already", receive(DropType.Guardian, 10500), {}, 0, 0, guardians, OWNED],
  ["gift for no lap", inTown(TownPatrol.ClaimLaps), laps(0), ConditionMissing, 0, nothing, undefined],
  ["gift for two laps", inTown(TownPatrol.ClaimLaps), laps(2), 0, 40000, nothing, undefined],
  ["fast field, none dug", inTown(TownPatrol.ClaimAchievement, 301), laps(0), ConditionMissing, 0, nothing, undefined],
  ["second box of the day", openBox(2), online(2), 0, 3000, nothing, undefined],
  ["fifth box of the day", openBox(5), online(5), 0, 50000, nothing, undefined],
  ["old step of the grounds", sweep, {}, 0, 0, passed, 5],
])("%s", (_what, act, who, res, gold, look, after) => {
  const player = lonePlayer("oldasker", who as Player["stored"]);
  // The gold is read as a number before the request, so the later subtraction gives only what the
  // request itself changed.
  const before = recordOf(player).purse.gold;
  // The elements are evaluated from left to right: the request has to run first, or the gold and
  // the last look would show the state before it.
  expect([act(player), recordOf(player).purse.gold - before, look(player)]).toEqual([res, gold, after]);
});
