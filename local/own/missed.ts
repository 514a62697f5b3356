import { kept, type Player } from "../game/player";
import { rows } from "../game/tables";
import { dayOf } from "./events";
import { recordOf } from "./record";
import { type Deed, morningOf, since, type Tally } from "./tally";

/** So many days ago it can still be had. */
const REACH = 2;

/** What was left undone of one kind on one of the player's days. */
export interface Missed {
  on: number;
  kind: number;
  times: number;
  isBack: boolean;
}

const memory = kept("missed", (player) => ({
  /** The last day that was looked at, and the counts of its morning. Those who are no beginners had been away before it. */
  last: player.isBeginner ? dayOf(player) : dayOf(player) - REACH,
  morning: {} as Partial<Tally>,
  list: [] as Missed[],
}));

/** A new day has begun: what the days since the last one have missed can be had again. */
export function lookBack(player: Player): void {
  const known = memory(player);
  const today = dayOf(player);
  if (known.last === today && known.morning.days !== undefined) return;
  const morning = { ...morningOf(player) };
  const { level } = recordOf(player);
  for (let on = Math.max(known.last, today - REACH); on < today; on++) {
    for (const kind of rows("resources_back_type").filter((one) => one.level <= level)) {
      const done = on === known.last ? since(known.morning, morning, kind.Counts as Deed) : 0;
      if (done < kind.Times) known.list.push({ on, kind: kind.id, times: kind.Times - done, isBack: false });
    }
  }
  const list = known.list.filter(({ on }) => on >= today - REACH);
  Object.assign(known, { last: today, morning, list });
}

export const missedOf = (player: Player) => memory(player).list;
