import { Refusal } from "#protocol/requests/common";
import { anyOf } from "../game/chance";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { rows } from "../game/tables";
import { isRunning, keptDuring, paramOf } from "./events";
import { type Thing, thing } from "./things";

const GROUP = 3;
const FIRST = 1038;

export const exchangeOf = keptDuring(GROUP, "pinecones", () => ({ points: 0, bought: {} as Record<number, number> }));

/**
 * What the wheel brings for each pine cone: exactly what lies on one of its places.
 * @param take called when nothing else can be refused any more
 */
export function spinWheel(player: Player, item: number, amount: number, take: () => void): Thing[] {
  const places = rows("pinecone_data").filter(({ Pinecone_type }) => Pinecone_type === item - FIRST + 1);
  if (!places.length) refuse(Refusal.Invalid);
  take();
  const tickets = places.flatMap((place) => Array<typeof place>(place.Share).fill(place));
  const points = isRunning(player, GROUP) ? paramOf(GROUP)[item - FIRST - 1] : 0;
  exchangeOf(player).points += Number(points ?? 0) * amount;
  return Array.from({ length: amount }, () => {
    const { Type, Item, Count } = anyOf(tickets);
    return thing(Type, Item, Count);
  });
}
