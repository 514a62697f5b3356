/*
 * Draws spirits from pools for a free turn, a token or another price, and lets a full meter be
 * traded for a chosen spirit. A draw is paid first, then counted, then rolled and handed over.
 * Luck, the meter and the spirit on offer are kept for good, while free draws are counted by day.
 * Draws in the wish pool fill the meter; once it is full, the player may have spirits offered in
 * turn and accept one, which empties it.
 */
import { Refusal } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { Pool, Summon } from "#protocol/requests/summon";
import { DropType } from "#rules/drop-type";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import { anyOf, randomBelow } from "../game/chance";
import type { Feature } from "../game/feature";
import { kept, keptToday, type Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { option, row, rows } from "../game/tables";
import { spiritsOf } from "../own/spirits";
import { nextGrade } from "../own/summon-luck";
import { did } from "../own/tally";
import { gain, owned, pay, type Thing, thing } from "../own/things";

const OIL_PER_DRAW = 50;
/** Seconds between two free draws. */
const FREE_PAUSE = 600;

const summonOf = kept("summon", () => ({ oil: 300, offered: 0, luck: {} as Record<number, { dry: number }> }));
const freeToday = keptToday("free-summon", () => ({ pools: {} as Record<number, { used: number; next: number }> }));
/** The least grade of the first spirit that answers. */
const COMPANION = 3;
/** The spirit that the limited pool is about. */
const FEATURED = 33100;

function interfaceOf(player: Player) {
  const { oil, offered } = summonOf(player);
  const pools = rows("summon_expend_data").map(({ id }) => {
    // A pool not yet used today has no entry, so it reports no use and a time of 0.
    const { used = 0, next = 0 } = freeToday(player).pools[id] ?? {};
    return { id, free_used: used, next_free: String(next) };
  });
  return { pools, progress: oil, lastspirit: offered, limitspirit: FEATURED };
}

function isFree(player: Player, pool: number): boolean {
  const { freeSummon, freeSummonNumebei } = row("summon_expend_data", pool) ?? refuse(Refusal.Invalid);
  const { used = 0, next = 0 } = freeToday(player).pools[pool] ?? {};
  // The time must lie strictly in the past. With no entry next is 0, so the first free draw of a
  // day needs no wait.
  return freeSummon === 1 && used < freeSummonNumebei && next < player.world.now();
}

/** Whether a token lies in the bag that calls rare spirits. */
function hasToken(player: Player, pool: number): boolean {
  const { summonType, onceConsumeTypeFirst, onceConsumeIdFirst } =
    row("summon_expend_data", pool) ?? refuse(Refusal.Invalid);
  // Looks for a single piece of the first price, and leaves out pools whose summonType is 1 or
  // less.
  return summonType > 1 && owned(player, thing(onceConsumeTypeFirst, onceConsumeIdFirst, 1)) > 0;
}

function payFor(player: Player, pool: number, mode: number): void {
  const { world } = player;
  const costs = row("summon_expend_data", pool) ?? refuse(Refusal.Invalid);
  if (mode === Summon.One && isFree(player, pool)) {
    const used = (freeToday(player).pools[pool]?.used ?? 0) + 1;
    // With three free draws a day, the first two set a pause of 600 seconds and the third points
    // to midnight, as no more follow today.
    const next = used < costs.freeSummonNumebei ? world.now() + FREE_PAUSE : world.midnight(1);
    freeToday(player).pools[pool] = { used, next };
    return;
  }
  // Forms the column names, such as onceConsumeTypeFirst for one draw or timesConsumeTypeFirst for
  // ten.
  const column = mode === Summon.One ? "onceConsume" : "timesConsume";
  const [first, second] = (["First", "Second"] as const).map((choice) =>
    thing(costs[`${column}Type${choice}`], costs[`${column}Id${choice}`], costs[`${column}Number${choice}`]),
  );
  // The first price is taken when it exists and the player has all of it; otherwise the second is
  // charged in full. The two are not mixed: 9 tokens for a price of 10 stay in the bag.
  pay(player, [first.type && owned(player, first) >= first.amount ? first : second]);
}

function drawOne(player: Player, pool: number): Thing {
  const { luck } = summonOf(player);
  const rates = row("summon_rate", pool) ?? refuse(Refusal.Invalid);
  const [friend, ...others] = spiritsOf(player).list;
  // nobody sets out alone: the first to answer is somebody new
  if (!others.length) {
    // The roll uses a counter of its own, so the pool's luck is left alone. A roll below COMPANION
    // is lifted to it, and the spirit already owned is excluded.
    return thing(DropType.Spirit, anySpirit([Math.max(nextGrade(rates, { dry: 0 }), COMPANION)], friend.tid));
  }
  // a pool keeps its promise with the first draw that follows
  luck[pool] ??= { dry: rates.sureAfter };
  const grade = nextGrade(rates, luck[pool]);
  const isLimited = pool === Pool.Limited;
  // Grade 0 means that no spirit came: the player gets 3 to 7 pieces instead, in the limited pool
  // those of the featured spirit.
  if (!grade) return thing(DropType.SpiritPiece, isLimited ? FEATURED : anySpirit([1, 2, 3]), 3 + randomBelow(5));
  // The limited pool gives its featured spirit for grade 5 alone; lower grades are drawn from all
  // spirits of that grade.
  return thing(DropType.Spirit, isLimited && grade === 5 ? FEATURED : anySpirit([grade]));
}

function anySpirit(grades: number[], except = 0): number {
  const spirits = rows("spirits_data").filter(({ id, Grade }) => grades.includes(Grade) && id !== except);
  return anyOf(spirits).id;
}

function summon(player: Player, pool: number, mode: number): Thing[] {
  const state = summonOf(player);
  if (mode === Summon.One || mode === Summon.Ten) {
    payFor(player, pool, mode);
    const count = mode === Summon.One ? 1 : 10;
    did(player, "summoned", count);
    // Ten draws add 500, and whatever goes beyond the full meter is lost.
    if (pool === Pool.Wish) state.oil = Math.min(option(Option.FullMeter), state.oil + count * OIL_PER_DRAW);
    return gain(
      player,
      Array.from({ length: count }, () => drawOne(player, pool)),
    );
  }
  // The remaining modes all spend the meter, so they need the wish pool and a full one.
  if (pool !== Pool.Wish || state.oil < option(Option.FullMeter)) refuse(Refusal.ConditionMissing);
  if (mode === Summon.Wish) {
    // Leaves out the spirit offered before, so asking again brings a different one. Nothing is
    // gained or used up yet: the returned thing is just shown, and the meter stays full.
    state.offered = anySpirit([4], state.offered);
    return [thing(DropType.Spirit, state.offered)];
  }
  if (mode !== Summon.Accept || !state.offered) refuse(Refusal.Invalid);
  const things = gain(player, [thing(DropType.Spirit, state.offered)]);
  // Clears both together, so that one full meter yields one spirit. An offer of 0 is what the
  // check above takes for none.
  Object.assign(state, { offered: 0, oil: 0 });
  return things;
}

export default {
  dots: {
    [ACTIVE_TIP_TYPE.ACTIVE_TIP_SPIRIT_SUMMON]: (player) =>
      rows("summon_expend_data").some(({ id }) => isFree(player, id) || hasToken(player, id)),
  },
  on: {
    DceSummonInterface: (player) => player.send("DseSummonInterface", interfaceOf(player)),
    DceSummon(player, { id, mode }) {
      let drops: Thing[] = [];
      const code = attempt(() => {
        drops = summon(player, id, mode);
      });
      player.send("DseSummon", { id, mode, code, list: code ? null : { drops } });
    },
  },
} satisfies Feature;
