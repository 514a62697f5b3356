import type { RankPlayer } from "#protocol";
import { text } from "#runtime";
import type { Ranked } from "../../rank-row";

/** Somebody who has struck a beast, by the damage. */
export const striker = (player: RankPlayer, rank: number, isOwn: boolean): Ranked => ({
  player: { ...player, rank },
  isOwn,
  below: text("activity.demonDisruptTotalDamage", player.param),
});
