import { ItemId } from "#protocol/requests/bag";
import { Refusal } from "#protocol/requests/common";
import { EventGroup } from "#protocol/requests/events";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { isRunning, keptDuring, paramOf } from "./events";
import { coneThing } from "./game-luck";
import type { Thing } from "./things";

export const exchangeOf = keptDuring(EventGroup.Pinecones, "pinecones", () => ({
  points: 0,
  bought: {} as Record<number, number>,
}));

/**
 * What the wheel brings for each pine cone: exactly what lies on one of its places.
 * @param take called when nothing else can be refused any more
 */
export function spinWheel(player: Player, item: number, amount: number, take: () => void): Thing[] {
  if (!coneThing(item)) refuse(Refusal.Invalid);
  take();
  const points = isRunning(player, EventGroup.Pinecones)
    ? paramOf(EventGroup.Pinecones)[item - ItemId.Pinecone - 1]
    : 0;
  exchangeOf(player).points += Number(points ?? 0) * amount;
  return Array.from({ length: amount }, () => coneThing(item) as Thing);
}
