/*
 * Runs the exploration that goes on while a player is away. Gold and experience follow from the
 * time since the start, while finds are drawn and stored when a request comes in. Collecting pays
 * both out and moves the start forward; a quick exploration pays for a fixed time and leaves the
 * running one as it is. The start, the finds and the troop are shared by nearly all the functions
 * here.
 */
import { HOUR } from "#framework/time/seconds";
import { Refusal } from "#protocol/requests/common";
import { Gate } from "#protocol/requests/options";
import { StageExplore, StageLine, StageRefusal } from "#protocol/requests/stages";
import { Currency, DropType } from "#rules/drop-type";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Feature } from "../../game/feature";
import { keptToday, type Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { row, rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { exploreOf } from "../../own/exploration";
import { mayUse, recordOf } from "../../own/record";
import { spiritOf } from "../../own/spirits";
import { lastStage } from "../../own/stages";
import { did } from "../../own/tally";
import { draw, merged, owned, pay, type Thing, thing } from "../../own/things";

/**
 * Seconds in one paid step; less than a step brings nothing.
 */
const STEP = 300;
const LONGEST = 12 * HOUR;
/** One thing is found in so much time; a quick exploration brings as much as two double-hours. */
const FIND_TIME = 1800;
/**
 * Worth 48 steps and eight finds.
 */
const HURRY_TIME = 4 * HOUR;

const hurriedToday = keptToday("quick-exploration", () => ({ free: 1, bought: 0 }));

/**
 * Without a last stage the yield and the finds come from stage 10101.
 */
const stageOf = (player: Player) =>
  row("stage_data", lastStage(player, StageLine.Normal) || 10101) ?? refuse(StageRefusal.NotExploring);

/**
 * In ten-thousandths: a sum of 250 adds 2.5 percent.
 */
function troopBonus(player: Player): number {
  return exploreOf(player).troop.reduce((sum, tid) => sum + (row("spirits_data", tid)?.explore_addition ?? 0), 0);
}

/** What so much time brings, the finds left out. */
function yieldOf(player: Player, seconds: number) {
  const { exploreGold, exploreExp } = stageOf(player);
  const steps = Math.floor(seconds / STEP);
  // Rounded down for a single step and only then multiplied, so the total is a whole multiple of
  // what the client is told per step. A value of 155 with a bonus of 250 gives 158, and twelve
  // steps give 1896.
  const once = (value: number) => Math.floor(value * (1 + troopBonus(player) / 10000));
  return {
    gold: steps * once(exploreGold),
    exp: steps * once(exploreExp),
    goldonce: once(exploreGold),
    exponce: once(exploreExp),
  };
}

function elapsed(player: Player): number {
  return Math.min(LONGEST, player.world.now() - exploreOf(player).startedAt);
}

/** Makes up for what was found since the last look. */
function findThings(player: Player): void {
  const { finds, startedAt, troop } = exploreOf(player);
  const finders = troop.filter((tid) => tid > 0);
  const talks = rows("explore_talk_data");
  // Draws only what is missing, so calling it again at once adds nothing. After 5400 seconds with
  // one find stored, two more follow; the cap on the time limits the list to 24.
  while (finds.length < Math.floor(elapsed(player) / FIND_TIME)) {
    const [reward] = draw(stageOf(player).dropId, 1);
    // An empty draw has to end the loop, since the list would not grow and the condition would
    // stay true.
    if (!reward) return;
    const n = finds.length;
    const gettime = String(startedAt + (n + 1) * FIND_TIME);
    // Finders and talks take turns by the number of the find. With nobody in the troop the index
    // is NaN, and the find belongs to spirit 0.
    finds.push({ gettime, reward, spiritid: finders[n % finders.length] ?? 0, eventid: talks[n % talks.length].id });
  }
}

function info(player: Player) {
  const { startedAt, finds, troop } = exploreOf(player);
  const { gold, exp, goldonce, exponce } = yieldOf(player, elapsed(player));
  const { free, bought } = hurriedToday(player);
  return {
    starttime: String(startedAt),
    maxendtime: String(startedAt + LONGEST),
    totalgold: gold,
    totalexp: exp,
    interval: STEP,
    goldonce,
    exponce,
    rewardlist: finds,
    explorespirits: troop,
    baserewardadd: troopBonus(player),
    freetimes: free,
    buytimes: bought,
  };
}

function collect(player: Player): Thing[] {
  // Read once, so that the check, the yield and the remainder agree. After 1000 seconds three
  // steps are paid and the new start lies 100 seconds back.
  const time = elapsed(player);
  if (time < STEP) refuse(StageRefusal.NothingFound);
  did(player, "explored");
  const explore = exploreOf(player);
  const { gold, exp } = yieldOf(player, time);
  const things = [thing(DropType.Gold, 0, gold), thing(DropType.Currency, Currency.Experience, exp)];
  things.push(...explore.finds.map(({ reward }) => reward));
  // a step that has begun goes on
  Object.assign(explore, { startedAt: player.world.now() - (time % STEP), finds: [] });
  return merged(things);
}

function hurry(player: Player): Thing[] {
  if (!mayUse(player, Gate.QuickExploration)) refuse(Refusal.LevelTooLow);
  const today = hurriedToday(player);
  const { hurryCostItem, hurryCostMoney } = row("explore_base_data", 1) ?? refuse(Refusal.Invalid);
  const ticket = thing(DropType.Item, hurryCostItem);
  if (today.free > 0) today.free--;
  else if (owned(player, ticket) > 0) pay(player, [ticket]);
  else {
    // The price list is also the limit: when it has no entry for the next purchase, the refusal
    // comes before anything is paid.
    pay(player, [thing(DropType.Cash, 0, hurryCostMoney[today.bought] ?? refuse(StageRefusal.NoResetsLeft))]);
    today.bought++;
  }
  did(player, "explored");
  const { gold, exp } = yieldOf(player, HURRY_TIME);
  const finds = draw(stageOf(player).dropId, HURRY_TIME / FIND_TIME);
  return [thing(DropType.Gold, 0, gold), thing(DropType.Currency, Currency.Experience, exp), ...finds];
}

function assign(player: Player, slot: number, tid: number): void {
  const { troop } = exploreOf(player);
  // Slots count from 1, and one without a row is refused, which keeps the index into the troop
  // valid.
  const needed = row("explore_level_limit", slot)?.levelLimit ?? refuse(Refusal.Invalid);
  if (recordOf(player).level < needed) refuse(Refusal.LevelTooLow);
  spiritOf(player, tid);
  // Holds for the spirit's own slot too, so no spirit adds its bonus twice.
  if (troop.includes(tid)) refuse(Refusal.Busy);
  troop[slot - 1] = tid;
}

export default {
  dots: {
    // Equality is enough, because the elapsed time is capped at exactly this value.
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_EXPLORE_TIMEOUT]: (player) =>
      mayUse(player, Gate.Exploration) && elapsed(player) === LONGEST,
  },
  fills: {
    DseStageExplore: { info: "always", droplist: [2, 3] },
  },
  on: {
    DceStageExplore(player, { type, pos, param }) {
      // Comes before the action: collecting then includes the finds due by now, and a change of
      // troop does not touch finds already owed to the old one.
      findThings(player);
      const act = () => {
        if (type !== StageExplore.State && !mayUse(player, Gate.Exploration)) refuse(Refusal.LevelTooLow);
        if (type === StageExplore.Collect) return collect(player);
        if (type === StageExplore.Hurry) return hurry(player);
        if (type === StageExplore.Assign) assign(player, pos, param);
        else if (type !== StageExplore.State) refuse(Refusal.Invalid);
        return [];
      };
      answer(player, "DseStageExplore", { type }, act, (droplist) => ({ info: info(player), droplist }));
    },
  },
} satisfies Feature;
