import type { Image, Label } from "#engine";
import { CfgHead, type TableRow } from "#protocol";
import { Drop } from "#rules";
import { Game } from "#runtime";
import { toggle } from "./pieces";

const MEDALS = ["1st", "2nd", "3rd"];

/** The first three have one. */
export const medalOf = (rank: number) =>
  MEDALS[rank - 1] ? `assets/common/commom_ui_rank_${MEDALS[rank - 1]}.png` : null;

interface PlaceParts {
  rankMingCiImg: Image;
  otherLevel: Label;
  rank_base?: Image;
}

/** A place on a board: a medal for the first three, the number or other words for all others. */
export function showPlace({ rankMingCiImg, otherLevel, rank_base }: PlaceParts, rank: number, words = `${rank}`): void {
  const medal = medalOf(rank);
  rankMingCiImg.visible = !!medal;
  rankMingCiImg.source = medal;
  otherLevel.text = medal ? "" : words;
  if (rank_base) rank_base.source = `assets/common/commom_ui_rank_bg${medal ? rank : 4}.png`;
}

type Bracket = TableRow<"arena_reward_data">;

/** The arena's daily reward of a rank: of overlapping brackets the last one counts. */
export const bracketOf = (rank: number): Bracket | undefined =>
  Game.ConfigData.getTableArray(CfgHead.arena_reward_data).findLast(
    (row) => row.rankMin <= rank && rank <= row.rankMax,
  );

export const bracketDrops = ({ Type, Item, Count }: Bracket): Drop.DropDescriptor[] =>
  Type.map((type, i) => Drop.getDropItem(type, Item[i], Count[i]));

/** Rewards in a line of small pictures, each with its amount. */
export function showPrizes(cells: readonly (readonly [Image, Label])[], drops: readonly Drop.DropDescriptor[]): void {
  for (const [i, [icon, amount]] of cells.entries()) {
    const drop = drops[i];
    for (const part of [icon, amount]) toggle(part, !!drop);
    icon.source = (drop && (Drop.getDropIcon(drop.type, drop.id) || drop.icon)) ?? null;
    amount.text = String(drop?.count ?? "");
  }
}
