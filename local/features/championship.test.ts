/*
 * Plays championship seasons in a World of its own, with no server and with a clock that the tests
 * set. ask and fight call the feature directly and read the answer from a spy on player.send.
 * begin puts a player on day 1 of a season in grade 1, and goTo moves the date; the days that have
 * ended are settled by the next pass, which both helpers call first. The tests share one world and
 * one folder of saves, so each of them uses an account of its own.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, afterEach, beforeAll, expect, test, vi } from "vitest";
import type { DseChamptionShipsOpt, MessageFields } from "#protocol";
import { ChampionshipOpt, ChampionshipRefusal } from "#protocol/requests/championship";
import { Refusal } from "#protocol/requests/common";
import { recordsOf } from "../fight/records";
import type { Player } from "../game/player";
import { Saves } from "../game/saves";
import { refreshTables, row, rows } from "../game/tables";
import { World } from "../game/world";
import { groupOf, seasonOf } from "../own/championship";
import { recordOf } from "../own/record";
import { gift } from "../own/things";
import championship from "./championship";

/**
 * A new folder holds no saves from an earlier run, and it is removed after the last test.
 */
const folder = mkdtempSync(join(tmpdir(), "season-"));
let world: World;
beforeAll(() => {
  refreshTables();
  world = new World([], new Saves(folder));
});
// begin fakes the date, and this gives the real one back even if a test has failed.
afterEach(() => void vi.useRealTimers());
afterAll(() => rmSync(folder, { recursive: true }));

type Answer = MessageFields<DseChamptionShipsOpt>;

/** Asks without a connection in between. */
function ask(player: Player, type: ChampionshipOpt, fields: { uid?: string; param?: number } = {}): Answer {
  // The handler doesn't settle ended days by itself, so this has to come before it.
  championship.pass(player);
  const send = vi.spyOn(player, "send");
  championship.on.DceChamptionShipsOpt(player, { type, uid: "", param: 0, ...fields } as never);
  // The handler sends its answer as its last step, so lastCall holds it even if other messages
  // went out before.
  const [, answer] = send.mock.lastCall as unknown as [string, Answer];
  send.mockRestore();
  return answer;
}

/** Challenges the weakest one who is left. */
function fight(player: Player): Answer {
  championship.pass(player);
  // Members already beaten would be refused. If nobody is left, rival is undefined and ask falls
  // back to an empty uid.
  const rivals = groupOf(player).filter(({ uid, iswin }) => uid !== player.uid && !iswin);
  const [rival] = rivals.sort((a, b) => a.power - b.power);
  return ask(player, ChampionshipOpt.Challenge, rival);
}

/** At noon of a day of the season, from 1 on. */
const goTo = (day: number, hour = 12) => vi.setSystemTime(new Date(2030, 2, day, hour));

function begin(account: string): Player {
  // Only Date is faked: real timers go on running.
  vi.useFakeTimers({ toFake: ["Date"] });
  // The date has to be set before world.midnight() is read below, as that becomes the start of the
  // season.
  goTo(1);
  const player = world.byAccount(account);
  Object.assign(seasonOf(player), { start: world.midnight(), grade: 1, passes: [] });
  return player;
}

const medals = (player: Player) => recordOf(player).purse.champtionships_point;
/** So many points a gift brings. */
const pointsOf = (id = 0) => gift(id).find(({ index }) => index === 11)?.amount ?? 0;

// ends holds the lowest and the highest grade on which the season may finish. Ten fights are all
// that a day allows; without any, the grade has to stay 1.
test.each([
  { account: "olddiligent", fights: 10, ends: [16, 21] },
  { account: "oldcalm", fights: 3, ends: [10, 15] },
  { account: "oldidle", fights: 0, ends: [1, 1] },
])("a season places $account every day, moves up or not, and pays once", ({ account, fights, ends }) => {
  const player = begin(account);
  const season = seasonOf(player);
  const visits = pointsOf(row("champtionships_base", 1)?.attackLoseGift);
  for (let day = 1; day <= 25; day++) {
    goTo(day);
    // These are attempts. When six wins in a row have led to a grade above the day's number, the
    // other fights of that day are refused.
    for (let n = 0; n < fights; n++) fight(player);
    // Both are read after the fights, which may have changed them, and before the day ends, so
    // that only the payment for the day is measured.
    const [grade, before] = [season.grade, medals(player)];
    goTo(day + 1);
    const { champtionships } = ask(player, ChampionshipOpt.State);
    const playerlist = champtionships?.lastgroupinfo?.playerlist ?? [];
    // The group has 20 members, and their ranks run from 1 without gaps or ties.
    expect(playerlist.map(({ rank }) => rank)).toEqual(Array.from({ length: 20 }, (_, i) => i + 1));
    const rank = playerlist.find(({ uid }) => uid === player.uid)?.rank ?? 0;
    const { rankGifts = [] } = row("champtionships_grade", grade) ?? {};
    const held = champtionships?.defendinfo?.defendrecords?.length ?? 0;
    // Ranks 1 to 6 get the first gift, 7 to 15 the second and the rest the third. Rank 9 with two
    // held defences makes the points of the second gift plus twice visits.
    expect(medals(player) - before).toBe(pointsOf(rankGifts[rank < 7 ? 0 : rank <= 15 ? 1 : 2]) + held * visits);
    expect(season.grade).toBe(rank <= 6 && grade < 21 ? grade + 1 : grade);
    // the news come once, and the day pays once
    expect(ask(player, ChampionshipOpt.State).champtionships?.lastgroupinfo).toBeUndefined();
  }
  expect(season.grade).toBeGreaterThanOrEqual(ends[0]);
  expect(season.grade).toBeLessThanOrEqual(ends[1]);
  // Each grade that was left has its pass, in order: a season that ends on grade 4 has passes for
  // 1, 2 and 3.
  expect(season.passes.map(({ grade }) => grade)).toEqual(Array.from({ length: season.grade - 1 }, (_, i) => i + 1));

  const steps = ask(player, ChampionshipOpt.Steps).steprewardinfo?.stepreward ?? [];
  expect(steps.map(({ day }) => day)).toEqual([5, 10, 15, 24]);
  for (const { day, grade } of steps) {
    const before = medals(player);
    const claim = () => ask(player, ChampionshipOpt.ClaimStep, { param: day ?? 0 }).res;
    // The calls run from left to right, so the first claim is paid and the second refused. The sum
    // checked below therefore holds one reward.
    expect([claim(), claim()]).toEqual([0, Refusal.AlreadyTaken]);
    const step = rows("champtionships_step_reward").find((one) => one.day === day && one.grade === grade);
    expect(medals(player) - before).toBe(pointsOf(step?.gradereward));
  }

  // The loop has left the clock on day 26, the first on which nobody may fight.
  expect(fight(player).res).toBe(ChampionshipRefusal.SeasonOver);
  goTo(28);
  ask(player, ChampionshipOpt.State);
  expect([season.grade, season.star, season.steps]).toEqual([1, 0, []]);
});

test("six wins in a row lead on at once, ahead of the season there is a pause, and a day has its end", () => {
  const player = begin("oldrunner");
  const wins = Array.from({ length: 6 }, () => fight(player).attackinfo);
  expect(wins.map((win) => win?.continuewin)).toEqual([1, 2, 3, 4, 5, 6]);
  const { champtionships } = ask(player, ChampionshipOpt.Refresh);
  expect(champtionships?.groupinfo).toMatchObject({ grade: 2, attacklist: [] });
  // only the board of the season's stars tells how strong somebody is
  expect(champtionships?.groupinfo?.playerlist?.filter((member) => "power" in member || "level" in member)).toEqual([]);
  // The player is now in grade 2 on day 1, and a grade can't be played before the day of its
  // number.
  expect(fight(player).res).toBe(ChampionshipRefusal.Waiting);
  // Day 2 opens grade 2, so that only the late hour is left as a reason to refuse. At 21 o'clock,
  // as tried below, fights are still allowed.
  goTo(2, 22);
  expect(fight(player).res).toBe(ChampionshipRefusal.DayOver);
  goTo(3, 21);
  expect(fight(player).res).toBe(0);
});

test("news, steps and fights outlive the server", () => {
  const player = begin("oldreturner");
  const battleid = fight(player).attackinfo?.battleid ?? "";
  // away for a week: only the first day was played, but steps count on
  goTo(8);
  // The first day is settled before saving, so that its news and the step of day 5 are among what
  // is written.
  championship.pass(player);
  world.keep(player);
  world.save();
  // A second world on the same folder has to find the player and the fight in the saves.
  const later = new World([], new Saves(folder));
  const again = later.byAccount("oldreturner");
  expect(ask(again, ChampionshipOpt.State).champtionships?.lastgroupinfo?.playerlist).toHaveLength(20);
  // By day 8 only the step of day 5 has been passed; the next one would be that of day 10.
  expect(ask(again, ChampionshipOpt.Steps).steprewardinfo?.stepreward).toMatchObject([{ day: 5, isget: false }]);
  expect(recordsOf(later).get(battleid)).toMatchObject({ battleid });
});
