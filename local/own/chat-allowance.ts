import { keptToday, type Player } from "../game/player";
import { rows } from "../game/tables";
import { recordOf } from "./record";

/** Chat lines said today. */
export const saidToday = keptToday("chat", () => ({ lines: 0 }));

/** Lines a player may still say today. */
export function chatsLeft(player: Player): number {
  const { level } = recordOf(player);
  const limit = rows("chat_limits").find(({ Startlevel, Endlevel }) => Startlevel <= level && level <= Endlevel);
  return Math.max(0, (limit?.Limittimes ?? 0) - saidToday(player).lines);
}
