import { Refusal } from "#protocol/requests/common";
import { Summon } from "#protocol/requests/summon";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../game/feature";
import { kept, keptToday, type Player } from "../game/player";
import { attempt, refuse } from "../game/refusal";
import { showWhole } from "../game/show";
import { option, row, rows } from "../game/tables";
import { gain, owned, pay, type Thing, thing } from "../own/things";

const WISH_POOL = 2;
const LIMITED_POOL = 9;
const FULL_METER = 102;
const OIL_PER_DRAW = 50;
/** Seconds between two free draws. */
const FREE_PAUSE = 600;

/** Chances of the spirits by grade, 1 to 5, and of pieces instead. */
const chances: Record<number, number[]> = {
  1: [34, 16, 0, 0, 0],
  2: [0, 30, 40, 9, 1],
  3: [0, 30, 40, 9, 1],
  9: [0, 25, 40, 12, 3],
};

const summonOf = kept("summon", () => ({ oil: 300, offered: 0, sinceRare: 0 }));
const freeToday = keptToday("free-summon", () => ({ pools: {} as Record<number, { used: number; next: number }> }));
/** The spirit that is met more often in the limited pool. */
const FEATURED = 33100;

function interfaceOf(player: Player) {
  const { oil, offered } = summonOf(player);
  const pools = rows("summon_expend_data").map(({ id }) => {
    const { used = 0, next = 0 } = freeToday(player).pools[id] ?? {};
    return { id, free_used: used, next_free: String(next) };
  });
  return { pools, progress: oil, lastspirit: offered, limitspirit: FEATURED };
}

function isFree(player: Player, pool: number): boolean {
  const { freeSummon, freeSummonNumebei } = row("summon_expend_data", pool) ?? refuse(Refusal.Invalid);
  const { used = 0, next = 0 } = freeToday(player).pools[pool] ?? {};
  return freeSummon === 1 && used < freeSummonNumebei && next < player.world.now();
}

function payFor(player: Player, pool: number, mode: number): void {
  const costs = row("summon_expend_data", pool) ?? refuse(Refusal.Invalid);
  if (mode === Summon.One && isFree(player, pool)) {
    const used = (freeToday(player).pools[pool]?.used ?? 0) + 1;
    freeToday(player).pools[pool] = { used, next: player.world.now() + FREE_PAUSE };
    return;
  }
  const column = mode === Summon.One ? "onceConsume" : "timesConsume";
  const [first, second] = (["First", "Second"] as const).map((choice) =>
    thing(costs[`${column}Type${choice}`], costs[`${column}Id${choice}`], costs[`${column}Number${choice}`]),
  );
  pay(player, [first.type && owned(player, first) >= first.amount ? first : second]);
}

/** 0 when the luck goes past all of them. */
function gradeOf(chances: number[], luck: number): number {
  const upTo = (grade: number) => chances.slice(0, grade).reduce((sum, chance) => sum + chance, 0);
  return [1, 2, 3, 4, 5].find((grade) => luck < upTo(grade)) ?? 0;
}

function drawOne(player: Player, pool: number): Thing {
  const state = summonOf(player);
  let grade = gradeOf(chances[pool] ?? chances[1], Math.random() * 100);
  // ten draws without a rare one bring it
  state.sinceRare = grade >= 3 ? 0 : state.sinceRare + 1;
  if (pool !== 1 && state.sinceRare >= 10) {
    grade = 3;
    state.sinceRare = 0;
  }
  if (pool === LIMITED_POOL && grade === 5) return thing(DropType.Spirit, FEATURED);
  const tid = anySpirit(grade ? [grade] : [1, 2, 3]);
  return grade ? thing(DropType.Spirit, tid) : thing(DropType.SpiritPiece, tid, 3 + Math.floor(Math.random() * 5));
}

function anySpirit(grades: number[]): number {
  const spirits = rows("spirits_data").filter(({ Grade }) => grades.includes(Grade));
  return spirits[Math.floor(Math.random() * spirits.length)].id;
}

function summon(player: Player, pool: number, mode: number): Thing[] {
  const state = summonOf(player);
  if (mode === Summon.One || mode === Summon.Ten) {
    payFor(player, pool, mode);
    const count = mode === Summon.One ? 1 : 10;
    if (pool === WISH_POOL) state.oil = Math.min(option(FULL_METER), state.oil + count * OIL_PER_DRAW);
    return gain(
      player,
      Array.from({ length: count }, () => drawOne(player, pool)),
    );
  }
  if (pool !== WISH_POOL || state.oil < option(FULL_METER)) refuse(Refusal.ConditionMissing);
  if (mode === Summon.Wish) {
    state.offered = anySpirit([4]);
    return [thing(DropType.Spirit, state.offered)];
  }
  if (mode !== Summon.Accept || !state.offered) refuse(Refusal.Invalid);
  const things = gain(player, [thing(DropType.Spirit, state.offered)]);
  Object.assign(state, { offered: 0, oil: 0 });
  return things;
}

export default {
  shows: [showWhole("DseSummonInterface", interfaceOf)],
  on: {
    DceSummonInterface: (player) => player.send("DseSummonInterface", interfaceOf(player)),
    DceSummon(player, { id, mode }) {
      let drops: Thing[] = [];
      const code = attempt(() => {
        drops = summon(player, id, mode);
      });
      player.send("DseSummon", { id, mode, code, list: { drops } });
    },
  },
} satisfies Feature;
