/*
 * Lets players reset their climb, buy tries, sweep floors they have reached before, and claim a
 * floor's first reward. act changes the lasting record of towerOf and the day's counters of
 * towerToday and returns what was won, and told then reads both for the answer. A sweep is no more
 * than a moment in sweepStart: sweptFloors counts its floors, and settleSweep adds them to the
 * climb.
 */
import type { DceDevilTowerOpt, DseDevilTowerOpt, MessageFields } from "#protocol";
import { ChallengeRefusal, DevilTowerOpt, ModeDot } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { rows } from "../../game/tables";
import { answer } from "../../own/answers";
import { gift, merged, pay, type Thing, thing } from "../../own/things";
import { floorRow, isTopReached, sweptFloors, towerOf, towerRules, towerToday } from "../../own/tower";

const payCash = (player: Player, amount: number) => pay(player, [thing(DropType.Cash, 0, amount)]);

/** The sweep ends here, and brings what lay on its floors. */
function settleSweep(player: Player, floors: number): Thing[] {
  const tower = towerOf(player);
  // Floors are numbered from the present tower.floor, so the list has to be built before that is
  // raised. With floor 10 and three swept floors it covers 11, 12 and 13.
  const things = Array.from({ length: floors }, (_, i) => {
    const floor = floorRow(tower.floor + i + 1);
    return [thing(DropType.Gold, 0, floor?.gold), ...gift(floor?.gift)];
  });
  tower.floor += floors;
  // Zero means that no sweep runs. Sweep and FinishSweep both go by it.
  tower.sweepStart = 0;
  return merged(things.flat());
}

function reset(player: Player): void {
  const today = towerToday(player);
  const { resetNumber = 0, resetCost = [] } = towerRules() ?? {};
  // Free resets go first. With resetNumber 1, the first reset of the day only raises resets, the
  // second costs resetCost[0] and the third resetCost[1]. Past the end of that list the reset is
  // refused before anything is paid.
  if (today.resets < resetNumber) today.resets++;
  else {
    payCash(player, resetCost[today.resetsBought] ?? refuse(ChallengeRefusal.NoResetsLeft));
    today.resetsBought++;
  }
  // best and taken stay, so the floors can be swept again, but no first reward can be claimed
  // twice.
  Object.assign(towerOf(player), { floor: 0, sweepStart: 0 });
}

function buyTry(player: Player): void {
  const today = towerToday(player);
  const { moneyFightFirst = 0, moneyFightAdd = 0, buyTimesMax = 0 } = towerRules() ?? {};
  if (today.triesBought >= buyTimesMax) refuse(Refusal.NoPurchasesLeft);
  // The price rises with each try bought today: if moneyFightFirst were 20 and moneyFightAdd 10,
  // the tries would cost 20, 30 and 40. Without rules buyTimesMax is 0, and the purchase has been
  // refused above.
  payCash(player, moneyFightFirst + moneyFightAdd * today.triesBought);
  today.triesBought++;
}

function mayClaim(player: Player, id: number): boolean {
  const { best, taken } = towerOf(player);
  // These are the conditions of claimFirst, put as yes or no, because the dot asks this of every
  // row of the table. The two have to stay alike, or the dot would point to a reward that is
  // refused.
  return id <= best && !!floorRow(id)?.fiveFirst && !taken.includes(id);
}

function claimFirst(player: Player, id: number): Thing[] {
  const { best, taken } = towerOf(player);
  const { fiveFirst = 0 } = floorRow(id) ?? {};
  if (!fiveFirst) refuse(Refusal.Invalid);
  if (taken.includes(id)) refuse(Refusal.AlreadyTaken);
  if (id > best) refuse(Refusal.ConditionMissing);
  // The floor is noted only after all three checks, so a refused claim leaves no trace and can be
  // repeated later.
  taken.push(id);
  return gift(fiveFirst);
}

function act(player: Player, { type, param }: DceDevilTowerOpt): Thing[] {
  const tower = towerOf(player);
  // Both ways of settling need the count as it stood before floor and sweepStart change.
  const swept = sweptFloors(player);
  if (type === DevilTowerOpt.Reset) reset(player);
  else if (type === DevilTowerOpt.BuyTry) buyTry(player);
  else if (type === DevilTowerOpt.Sweep) {
    if (tower.sweepStart) refuse(Refusal.Busy);
    // A sweep covers the floors above floor, up to best. When the two are equal, none is left.
    if (tower.floor >= tower.best) refuse(ChallengeRefusal.NothingToSweep);
    tower.sweepStart = player.world.now();
  } else if (type === DevilTowerOpt.Settle) return settleSweep(player, swept);
  else if (type === DevilTowerOpt.FinishSweep) {
    if (!tower.sweepStart) refuse(Refusal.Invalid);
    const left = tower.best - tower.floor;
    // Only floors that the sweep hasn't reached yet cost cash. From floor 10 to best 40 left is
    // 30; with 12 of them swept, 18 are paid for, and then all 30 are settled together.
    payCash(player, (towerRules()?.sweepLayerCost ?? 0) * (left - swept));
    return settleSweep(player, left);
  } else if (type === DevilTowerOpt.ClaimFirst) return claimFirst(player, param);
  else if (type !== DevilTowerOpt.State) refuse(Refusal.Invalid);
  return [];
}

/**
 * It reads the records anew, so it has to be called after act for the answer to show the new
 * state.
 */
function told(player: Player): MessageFields<DseDevilTowerOpt>["deviltower"] {
  const { floor, best, sweepStart, taken } = towerOf(player);
  const today = towerToday(player);
  return {
    curlayer: floor,
    maxlayer: best,
    losetimes: today.lost,
    buychallenge: today.triesBought,
    buyreset: today.resetsBought,
    usedreset: today.resets,
    sweepstart: String(sweepStart),
    passall: isTopReached(player),
    rewardlayerlist: taken,
  };
}

/** The client counts the floors of a running series of fights by itself: it is only told when it asks. */
export default {
  dots: { [ModeDot.Tower]: (player) => rows("tower_stage_data").some(({ id }) => mayClaim(player, id)) },
  start: (player) => player.send("DseDevilTowerOpt", { type: DevilTowerOpt.State, deviltower: told(player) }),
  fills: {
    DseDevilTowerOpt: {
      deviltower: "always",
      param: [DevilTowerOpt.ClaimFirst],
      reward: [DevilTowerOpt.ClaimFirst],
    },
  },
  commands: {
    /** So many floors are passed. */
    settower: (player, floor) => Object.assign(towerOf(player), { floor, best: floor, sweepStart: 0 }),
  },
  on: {
    DceDevilTowerOpt(player, request) {
      const { type, param } = request;
      const climb = () => act(player, request);
      answer(player, "DseDevilTowerOpt", { type }, climb, (reward) => ({
        deviltower: told(player),
        // what a sweep has brought is found in the bag
        ...(type === DevilTowerOpt.ClaimFirst && { param, reward }),
      }));
    },
  },
} satisfies Feature;
