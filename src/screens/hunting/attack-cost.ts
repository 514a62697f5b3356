import { MsgHead, type TableRow } from "#protocol";
import { Game } from "#runtime";

/** Action power that so many attacks cost this player. */
export function attackCost({ power }: Pick<TableRow<"guild_world_boss">, "power">, times = 1): number {
  const cheaper = Game.GameData.getValue(MsgHead.DseGuildBigEarthData)?.mydata?.apdeper ?? 0;
  return (times * power * Math.max(10000 - cheaper, 0)) / 10000;
}
