/*
 * Lets a player wear, raise, refine, cut and explore for incanters. Each request runs its work
 * inside attempt, which turns a refusal into the result code of the answer, with 0 for success.
 * The handlers change the records that incantersOf keeps, and showRecords reports these by oid.
 * The tables behind dataOf set the limits and prices, and worthOf prices a preview and a real cut
 * alike. The layer reached is kept between explorations.
 */
import type { DceIncanterDraw, DceIncanterGearUp, IncanterInfo } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { IncanterDevelop, IncanterDraw, IncanterGearUp, IncanterReforge } from "#protocol/requests/incanters";
import { Privilege } from "#protocol/requests/options";
import { Currency, DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { showRecords } from "../game/show";
import { privilege, row } from "../game/tables";
import { incanterOf, incantersOf, openSlots } from "../own/incanters";
import { recordOf, vipLevel } from "../own/record";
import { draw, gain, merged, pay, type Thing, thing } from "../own/things";

/**
 * The layer kept in the state runs from 0 to 4, one less than its row in incanter_get_data.
 */
const LAYERS = 5;
/** The share of its experience and refinement that a cut incanter gives back. */
const CUT_SHARE = 0.8;
/** Chance to come one layer deeper. */
const DEEPER = 0.6;

/**
 * Follows the incanter's tid to its own row, then to those of its type and quality. A gap in the
 * tables refuses the request instead of leaving callers with undefined.
 */
function dataOf({ tid }: IncanterInfo) {
  const data = row("incanter_data", tid) ?? refuse(Refusal.Invalid);
  const type = row("incanter_type", data.incanterType) ?? refuse(Refusal.Invalid);
  const color = row("incanter_color", data.quality) ?? refuse(Refusal.Invalid);
  return { data, type, color };
}

const wornAt = (player: Player, place: number) => incantersOf(player).list.filter(({ pos }) => pos === place);
/**
 * A pos of 0 marks an incanter as free. The part can't tell that, since 0 is also the first slot
 * of a place.
 */
const takeOff = (incanter: IncanterInfo) => Object.assign(incanter, { pos: 0, part: 0 });

/**
 * Puts an incanter into a slot of a place, where no two may share a type. Whatever held that slot
 * comes off, and an incanter worn elsewhere simply moves, as it has a single pos and part.
 */
function putOn(player: Player, incanter: IncanterInfo, pos: number, part: number): void {
  // Slots count from 0, so with 3 open the parts 0, 1 and 2 are allowed.
  if (part < 0 || part >= openSlots(player)) refuse(Refusal.ConditionMissing);
  const { incanterType } = dataOf(incanter).data;
  for (const other of wornAt(player, pos)) {
    // The slot's former wearer is exempt from the type check because it leaves. The check in the
    // next branch skips the incanter itself, so it can change slots within its own place.
    if (other.part === part) takeOff(other);
    else if (other !== incanter && dataOf(other).data.incanterType === incanterType) refuse(Refusal.ConditionMissing);
  }
  Object.assign(incanter, { pos, part });
}

/** Fills the empty slots of a place with the best free incanters of types that it doesn't wear. */
function fill(player: Player, pos: number): void {
  // Quality decides before level: quality 4 at level 1 is worth 4001 and beats quality 3 at level
  // 60 with 3060. This holds as long as levels stay below 1000.
  const worth = (incanter: IncanterInfo) => dataOf(incanter).data.quality * 1000 + incanter.level;
  const free = incantersOf(player)
    .list.filter((incanter) => incanter.pos === 0)
    .sort((a, b) => worth(b) - worth(a));
  for (let part = 0; part < openSlots(player); part++) {
    // Read again for each slot, because the putOn of the round before may have added a type.
    const worn = wornAt(player, pos);
    if (worn.some((incanter) => incanter.part === part)) continue;
    const types = worn.map((incanter) => dataOf(incanter).data.incanterType);
    // The free list was made before the loop, so pos is checked again to pass over those put on
    // since. Leaving out worn types keeps putOn from refusing, and a slot without a match stays
    // empty.
    const next = free.find((one) => one.pos === 0 && !types.includes(dataOf(one).data.incanterType));
    if (next) putOn(player, next, pos, part);
  }
}

/**
 * Refuses kinds it doesn't know. Only PutOn uses the part, and Fill and TakeAllOff work on a whole
 * place without an oid.
 */
function gearUp(player: Player, { type, oid, pos, part }: DceIncanterGearUp): void {
  if (type === IncanterGearUp.PutOn) putOn(player, incanterOf(player, oid), pos, part);
  else if (type === IncanterGearUp.TakeOff) takeOff(incanterOf(player, oid));
  else if (type === IncanterGearUp.Fill) fill(player, pos);
  else if (type === IncanterGearUp.TakeAllOff) wornAt(player, pos).forEach(takeOff);
  // tells which spirit is shown
  else if (type !== IncanterGearUp.Show) refuse(Refusal.Invalid);
}

/**
 * Buys up to five levels, one at a time. It refuses only if not even the first can be had; when
 * the experience runs out later, the levels already paid for stay and the request succeeds.
 */
function levelUp(player: Player, incanter: IncanterInfo, levels: number): void {
  const { data, type } = dataOf(incanter);
  // The cap grows by 5 for every full ten player levels above 40: level 40 gives 20, level 59
  // gives 25 and level 60 gives 30.
  const cap = 20 + 5 * Math.floor((recordOf(player).level - 40) / 10);
  // A levelMax of -1 means that the type sets no limit of its own.
  const highest = type.levelMax === -1 ? cap : Math.min(cap, type.levelMax);
  if (incanter.level >= highest) refuse(Refusal.ConditionMissing);
  for (let i = 0; i < Math.min(levels, 5) && incanter.level < highest; i++) {
    // The row is that of the present level, so it prices the step to the next one. data.exp picks
    // the column and counts from 1.
    const exp = row("incanter_exp_data", incanter.level)?.exp[data.exp - 1] ?? refuse(Refusal.ConditionMissing);
    const code = attempt(() => pay(player, [thing(DropType.Currency, Currency.IncanterExp, exp)]));
    // With i above 0 a level has been bought already, so a failed payment just ends the loop.
    if (code && i === 0) refuse(code);
    if (code) return;
    incanter.level++;
  }
}

function refine(player: Player, incanter: IncanterInfo): void {
  const { type, color } = dataOf(incanter);
  if (incanter.remouldlevel >= color.limitLevel) refuse(Refusal.ConditionMissing);
  // The price is looked up by the refinement before the step: the first one costs entry 0. Paying
  // comes before the increase, so a refused payment leaves the incanter as it was.
  pay(player, [thing(DropType.Currency, Currency.IncanterDust, type.remouldCostPoint[incanter.remouldlevel])]);
  incanter.remouldlevel++;
}

/**
 * Works out what a cut returns without changing anything, so a preview can use it too. With
 * quality 3, level 3 and level prices of 100 and 200, the experience is 150 + 80 + 160 = 390. Two
 * refinements for 10 and 20 give 24 dust, and the quality adds 3 to make 27.
 */
function worthOf(incanter: IncanterInfo): Thing[] {
  const { data, type } = dataOf(incanter);
  let exp = 50 * data.quality;
  // Counts the steps already paid, so an incanter at level 1 gives only the base amount. A missing
  // table row adds nothing here, whereas levelUp refuses on it.
  for (let level = 1; level < incanter.level; level++) {
    exp += (row("incanter_exp_data", level)?.exp[data.exp - 1] ?? 0) * CUT_SHARE;
  }
  const refined = type.remouldCostPoint.slice(0, incanter.remouldlevel).reduce((sum, cost) => sum + cost, 0);
  return [
    thing(DropType.Currency, Currency.IncanterExp, Math.floor(exp)),
    thing(DropType.Currency, Currency.IncanterDust, Math.floor(refined * CUT_SHARE) + data.quality),
  ];
}

/**
 * Removes the incanters from the player's list, but pays nothing; the caller does that afterwards.
 * One worn incanter stops the cut before any is removed.
 */
function cut(player: Player, incanters: IncanterInfo[]): void {
  if (incanters.some(({ pos }) => pos > 0)) refuse(Refusal.ConditionMissing);
  const part = incantersOf(player);
  // Compares by identity, so the incanters must be the very objects of this list and not copies.
  part.list = part.list.filter((incanter) => !incanters.includes(incanter));
}

/** Returns what was drawn and its price. */
function explore(player: Player, { action, param }: DceIncanterDraw): [things: Thing[], cost: number] {
  const state = incantersOf(player);
  const base = row("incanter_base", 1) ?? refuse(Refusal.Invalid);
  if (![IncanterDraw.Inner, IncanterDraw.Layer].includes(action)) refuse(Refusal.Invalid);
  if (action === IncanterDraw.Inner) {
    // A param of 1 buys ten draws at ten times the price; other values buy one.
    const count = param === 1 ? 10 : 1;
    pay(player, [thing(DropType.Cash, 0, base.costMoney * count)]);
    // Each draw picks its own drop group: the first in 90% of cases, the second otherwise.
    const things = Array.from({ length: count }, () => draw(base.dropId[Math.random() < 0.9 ? 0 : 1], 1)).flat();
    return [gain(player, merged(things)), base.costMoney * count];
  }
  // The param is 0 for a single step, or the position of a budget in costGold counted from 1,
  // which is why the length itself is still allowed.
  if (action !== IncanterDraw.Layer || param < 0 || param > base.costGold.length) refuse(Refusal.Invalid);
  const vip = vipLevel(recordOf(player));
  if (
    (param === 2 && !privilege(Privilege.RunningExploration, vip)) ||
    (param === 3 && !privilege(Privilege.FlyingExploration, vip))
  )
    refuse(Refusal.VipTooLow);
  // quick explorations walk as long as their gold lasts
  const budget = param ? base.costGold[param - 1] : 0;
  const things: Thing[] = [];
  let cost = 0;
  do {
    const layer = row("incanter_get_data", state.layer + 1) ?? refuse(Refusal.Invalid);
    // Stops before a layer that would exceed the budget, but lets the first through at whatever
    // price. With a budget of 100 and 90 spent, a layer for 20 isn't entered.
    if (param && cost + layer.cost > budget && cost > 0) break;
    const code = attempt(() => pay(player, [thing(DropType.Gold, 0, layer.cost)]));
    // Gold that fails at the first layer refuses the exploration. Later it only ends the walk, and
    // what was found until then is still handed out.
    if (code && cost === 0) refuse(code);
    if (code) break;
    cost += layer.cost;
    things.push(...draw(layer.dropId, 1));
    // Success leads one layer deeper, and from 4 back to 0, as (4 + 1) % 5 is 0. Failure starts
    // over at 0. The state keeps the result, so the next exploration goes on from there.
    state.layer = Math.random() < DEEPER ? (state.layer + 1) % LAYERS : 0;
  } while (param);
  // The finds of the whole walk are merged and gained once, after the last payment.
  return [gain(player, merged(things)), cost];
}

export default {
  shows: [
    showRecords(
      "oid",
      (player) => incantersOf(player).list,
      (player, infos) => player.send("DseAllIncanterInfo", { infos }),
      (player, infos) => player.send("DseUpdateIncanterInfo", { infos }),
      false,
    ),
  ],
  fills: {
    DseIncanterDraw: { awardlist: [2, 3], cost: [3] },
    DseReforgeIncanter: { awardlist: "always" },
  },
  on: {
    DceIncanterGearUp(player, request) {
      const { type, oid, pos, part } = request;
      player.send("DseIncanterGearUp", { res: attempt(() => gearUp(player, request)), type, oid, pos, part });
    },
    // Every action other than LevelUp refines.
    DceIncanterDevelop(player, { id, action, param }) {
      const res = attempt(() => {
        const incanter = incanterOf(player, id);
        if (action === IncanterDevelop.LevelUp) levelUp(player, incanter, param);
        else refine(player, incanter);
      });
      player.send("DseIncanterDevelop", { res, id, action, param });
    },
    DceReforgeIncanter(player, { action, id }) {
      let drops: Thing[] = [];
      const res = attempt(() => {
        // An id that is sent twice counts once; otherwise its worth would be paid out twice.
        const incanters = [...new Set(id)].map((oid) => incanterOf(player, oid));
        // Set before the action is looked at, so a preview tells exactly what the cut would bring.
        // The cut then comes before the gain, and a worn incanter refuses before anything is paid.
        drops = merged(incanters.flatMap(worthOf));
        if (action !== IncanterReforge.Cut) return;
        cut(player, incanters);
        gain(player, drops);
      });
      player.send("DseReforgeIncanter", { res, action, id, awardlist: res ? null : { drops } });
    },
    DceIncanterDraw(player, request) {
      const { action, param } = request;
      let drops: Thing[] = [];
      let cost = 0;
      const res = attempt(() => {
        if (action !== IncanterDraw.Show) [drops, cost] = explore(player, request);
      });
      // Read after the attempt, so that the answer carries the layer where the walk ended.
      const { layer } = incantersOf(player);
      const awardlist = res || action === IncanterDraw.Show ? null : { drops };
      player.send("DseIncanterDraw", {
        res,
        action,
        param,
        layer,
        awardlist,
        cost: action === IncanterDraw.Inner ? 0 : cost,
      });
    },
  },
} satisfies Feature;
