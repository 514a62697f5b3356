import { kept, type Player } from "../game/player";
import { rows } from "../game/tables";
import { dayOf } from "./events";

/** What a hunt master's blows count more. */
const BONUS = 0.2;

const boughtOf = kept("hunt-master", () => ({ since: 0 }));

/** The offer stands for some days from the player's first one on, and then begins anew. */
export function offerBegan(player: Player): number {
  const { keepDays } = rows("guardian_master_base_data")[0];
  return player.world.midnight(-((dayOf(player) - 1) % keepDays));
}

/** When the help was bought; it ends with the offer. 0: it wasn't. */
export function masterSince(player: Player): number {
  const { since } = boughtOf(player);
  return since >= offerBegan(player) ? since : 0;
}

export function becomeMaster(player: Player): void {
  boughtOf(player).since = player.world.now();
}

/** The badges beside a player's name. */
export const badgesOf = (player: Player): number[] => (masterSince(player) ? [1] : []);

export const masterBonus = (player: Player) => (masterSince(player) ? 1 + BONUS : 1);
