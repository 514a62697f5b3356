/*
 * Prepares fights against towers, grounds, beasts and arena rivals, and books their results. A
 * fight function first checks whether the player may start and refuses if not, then returns a
 * challenge whose `settle` runs with the outcome and does the counting, paying and rewarding.
 * Ground fights and sweeps meet in `passStep`, which records the step and hands out its things
 * through `reward`; a sweep gets there directly, with a fixed score instead of a fight.
 */
import type { TableRow } from "#protocol";
import { ItemId } from "#protocol/requests/bag";
import { BEASTS, ChallengeRefusal } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { Currency, DropType } from "#rules/drop-type";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row } from "../game/tables";
import { beastFightsLeft, beastsToday, inspirationOf, strikeBeast, visitOf } from "../own/beasts";
import { areas, type Grounds, ladder } from "../own/grounds";
import { recordOf } from "../own/record";
import { raised, researchBonus } from "../own/research";
import type { Settlement } from "../own/stage-rewards";
import { did } from "../own/tally";
import { demand, gain, gift, merged, pay, type Thing, thing, times } from "../own/things";
import { floorRow, towerOf, towerToday, triesLeft } from "../own/tower";
import { overtake } from "../people/ladder";
import { personByUid } from "../people/people";
import { type Challenge, duel } from "./challenges";
import { opponents } from "./teams";

const FULL_STRENGTH = 10000;
/** The three beasts let nobody come near for longer; the one that comes for all is shown as a whole, so it is short. */
const LONG = { rounds: 8, isWonByLasting: true };
const SHORT = { rounds: 4, isWonByLasting: true };
/** Seconds that the player rests after a blow at the beast that comes for all. */
const REST = 60;
/**
 * The `type` with which a sweep looks in `dungeons_data` first; any other goes straight to
 * `awaken_data`.
 */
const PRACTICE = 4;
/**
 * A sweep has no fight to take a score from, so each run is booked with this one.
 */
const BEST_SCORE = 3;
const ARENA_TICKET = [thing(DropType.Item, ItemId.ArenaTicket)];

/**
 * Gold is gained apart from the things, so it stands in its own field and not among the drops. The
 * drops are what `gain` returns for the merged list.
 */
function reward(player: Player, star: number, gold: number, things: Thing[], firstpass = false): Settlement {
  gain(player, [thing(DropType.Gold, 0, gold)]);
  return { star, gold, exp: 0, firstpass, droplist: { drops: gain(player, merged(things)) } };
}

/** A floor asks for more than a victory: speed, or that enough life is left. */
export function towerFloor(player: Player, target: string): Challenge {
  const floor = floorRow(Number(target)) ?? refuse(Refusal.Invalid);
  const tower = towerOf(player);
  // Floors go strictly one by one: with `tower.floor` at 6 only floor 7 is open, and none while
  // `sweepStart` is set.
  if (floor.id !== tower.floor + 1 || tower.sweepStart) refuse(Refusal.StageLocked);
  if (triesLeft(player) <= 0) refuse(Refusal.NoFightsLeft);
  return {
    team: opponents(floor),
    leader: { uid: target, name: floor.showLevel_l, level: floor.npcLevel },
    settle(fight) {
      const { score } = fight;
      // `conditionsType` counts from 1: 1 asks for nothing more, 2 for at most `coefficient`
      // rounds, 3 for a share of life above `coefficient` ten-thousandths. With type 3 and 5000, a
      // `lifeLeft` of 0.5 gives 5000 and fails, 0.51 passes.
      const isMet = [true, fight.round <= floor.coefficient, fight.lifeLeft * 10000 > floor.coefficient];
      const satifycon = score > 0 && isMet[floor.conditionsType - 1];
      // A victory that misses the condition counts as lost too, and leaves the floor where it was.
      if (!satifycon) towerToday(player).lost++;
      if (score === 0) return {};
      if (!satifycon) return { satifycon, BattleSettle: reward(player, score, 0, []) };
      // Must be read before `tower.best` is raised below. With a best of 10, passing floor 7 again
      // moves `tower.floor` but brings no first gift.
      const isFirst = floor.id > tower.best;
      tower.floor = floor.id;
      tower.best = Math.max(tower.best, floor.id);
      const things = [...gift(floor.gift), ...(isFirst ? gift(floor.firstGift) : [])];
      return { satifycon, BattleSettle: reward(player, score, floor.gold, things, isFirst) };
    },
  };
}

/** Steps of a ground open one after the other. Only a victory costs a try. */
function ground(player: Player, grounds: Grounds, kind: number, stage: Step): Challenge & { step: number } {
  const step = grounds.demand(player, kind, stage.id);
  return {
    step,
    team: opponents({ ...stage, npcRate: FULL_STRENGTH }),
    leader: { uid: String(stage.id), name: stage.name_l, level: stage.npcLevel },
    settle({ score }) {
      if (score === 0) return {};
      return { BattleSettle: passStep(player, grounds, kind, step, score, yieldOf(stage, step)) };
    },
  };
}

type Step = TableRow<"dungeons_data"> | TableRow<"awaken_data">;

/** The higher the step, the more of its things. */
function yieldOf(stage: Step, step: number): Thing[] {
  // Only practice rows have `PreviewItem`, with the type of each item at the same index of
  // `PreviewType`. The other rows list plain items.
  const things =
    "PreviewItem" in stage
      ? stage.PreviewItem.map((item, i) => thing(stage.PreviewType[i], item))
      : stage.showItemId.map((item) => thing(DropType.Item, item));
  return times(things, step);
}

function passStep(player: Player, grounds: Grounds, kind: number, step: number, score: number, things: Thing[]) {
  // Compared before `win` records the step, or a first pass could no longer be told from a
  // repeated one.
  const isFirst = step > grounds.passed(player, kind);
  grounds.win(player, kind, step);
  return reward(player, score, 0, things, isFirst);
}

export function practiceGround(player: Player, target: string): Challenge {
  const stage = row("dungeons_data", target) ?? refuse(Refusal.Invalid);
  const stamina = [thing(DropType.Currency, Currency.Stamina, stage.costSpirit)];
  const challenge = ground(player, areas, stage.sort, stage);
  // Only asks for the stamina, once `ground` has accepted the step. It is taken in `settle`, and
  // only after a victory.
  demand(player, stamina);
  return {
    ...challenge,
    settle(fight) {
      if (fight.score > 0) pay(player, stamina);
      return challenge.settle?.(fight) ?? {};
    },
  };
}

export function awakenGround(player: Player, target: string): Challenge {
  const stage = row("awaken_data", target) ?? refuse(Refusal.Invalid);
  return ground(player, ladder, stage.type, stage);
}

/** Steps that were passed before need no fight. Returns what each time has brought. */
export function sweepGround(player: Player, type: number, id: number, count: number): Settlement[] {
  const area = type === PRACTICE ? row("dungeons_data", id) : undefined;
  const stage = area ?? row("awaken_data", id) ?? refuse(Refusal.Invalid);
  // The cast is needed because the compiler doesn't conclude from a missing `area` that `stage` is
  // an awaken row.
  const [grounds, kind] = area ? [areas, area.sort] : [ladder, (stage as TableRow<"awaken_data">).type];
  const step = grounds.demand(player, kind, id);
  if (step > grounds.passed(player, kind)) refuse(ChallengeRefusal.NotPassedYet);
  if (count < 1 || count > grounds.triesLeft(player, kind)) refuse(Refusal.NoFightsLeft);
  // The whole price is taken before the first run: 5 runs at 6 stamina cost 30.
  if (area) pay(player, [thing(DropType.Currency, Currency.Stamina, area.costSpirit * count)]);
  // Each run is booked and rewarded by itself. None counts as a first pass, since the step was
  // found to be passed already.
  const runs = Array.from({ length: count }, () =>
    passStep(player, grounds, kind, step, BEST_SCORE, yieldOf(stage, step)),
  );
  grounds.tell(player);
  return runs;
}

/** A beast that nobody fells alone: what counts is the damage. */
function beast(player: Player, npcList: number[], uid: string) {
  // The list holds places in the team, with 0 for an empty one, so the maximum picks the beast's
  // id out of [0, 0, id, 0, 0]. An empty list gives -Infinity, which is no row's id, and is
  // refused.
  const name = row("npc_data", Math.max(...npcList))?.Name_l ?? refuse(Refusal.Invalid);
  const npcLevel = recordOf(player).level + 10;
  return { team: opponents({ npcList, npcLevel, npcRate: FULL_STRENGTH }), leader: { uid, name, level: npcLevel } };
}

export function oneOfThreeBeasts(player: Player, target: string): Challenge {
  const number = Number(target);
  const today = beastsToday(player);
  // A target that is no number becomes NaN, which isn't in the list either.
  if (![1, 2, 3].includes(number)) refuse(Refusal.Invalid);
  if (beastFightsLeft(player) <= 0) refuse(ChallengeRefusal.NoBeastFightsLeft);
  return {
    ...beast(player, [0, 0, BEASTS + number, 0, 0], target),
    limits: LONG,
    settle(fight) {
      const damage = raised(player, fight.damage, "beasts");
      today.fights++;
      did(player, "beasts");
      strikeBeast(player, number, damage);
      // Gold follows the raised damage, not the raw one: 12345 brings 617.
      const gold = Math.round(damage / 20);
      return { damage, BattleSettle: reward(player, fight.score, gold, [thing(DropType.Item, 1203)]) };
    },
  };
}

export function worldBeast(player: Player): Challenge {
  const { mine, isHere } = visitOf(player);
  if (!isHere) refuse(Refusal.ActivityOver);
  if (mine.waitUntil > player.now()) refuse(Refusal.TooSoon);
  return {
    ...beast(player, row("demon_disrupt_base_data", 1)?.pos ?? [], "0"),
    limits: SHORT,
    settle({ damage: origindamage }) {
      // Both bonuses are ten-thousandths and are added before they multiply: 1500 and 500 turn
      // 1000 damage into 1200.
      const buffvalue = inspirationOf(player) + researchBonus(player, "beasts");
      const finaldamage = Math.round(origindamage * (1 + buffvalue / 10000));
      mine.damage += finaldamage;
      mine.waitUntil = player.now() + REST;
      return { worldbossinfo: { origindamage, buffvalue, finaldamage } };
    },
  };
}

/** The winner takes the better rank. */
export function arena(player: Player, uid: string): Challenge {
  demand(player, ARENA_TICKET);
  return {
    ...duel(player, uid),
    settle({ score }) {
      // The ticket is spent on a defeat as well; only the rank and the points need a victory.
      pay(player, ARENA_TICKET);
      did(player, "arenaFights");
      if (score === 0) return {};
      const rival = personByUid(player.world, uid);
      // Without a rival to be found the ranks stay as they are, but the points are still gained.
      if (rival) overtake(player, rival);
      const { winscore = 0 } = row("arena_base_data", 1) ?? {};
      gain(player, [thing(DropType.Currency, Currency.ArenaPoints, raised(player, winscore, "arenaPoints"))]);
      return {};
    },
  };
}
