import { kept, type Player } from "../game/player";
import { row } from "../game/tables";
import type { Bonus } from "./bonus";
import { spiritsOf } from "./spirits";

/** The codex: entries are 10 × spirit, one more for its awakened look. */
const codexOf = kept("codex", ({ isBeginner }) => ({
  found: [] as number[],
  active: isBeginner ? [] : [310000, 301000, 313000, 302000],
}));

/** All entries ever found, and those activated; spirits that come are found at once. */
export function codex(player: Player): ReturnType<typeof codexOf> {
  const part = codexOf(player);
  for (const { tid, awakened } of spiritsOf(player).list) {
    for (const entry of awakened ? [10 * tid, 10 * tid + 1] : [10 * tid]) {
      if (!part.found.includes(entry)) part.found.push(entry);
    }
  }
  return part;
}

export const hasFound = (player: Player, tid: number) => codex(player).found.includes(10 * tid);

/** What the activated entries give to all spirits. */
export const codexBonuses = (player: Player): Bonus[] =>
  codexOf(player).active.flatMap((entry): Bonus[] => {
    const page = row("spirit_collect_data", entry);
    return page ? [[page.collectbuff, page.collectbuffvalue]] : [];
  });
