import type { MessageFields, MessageTypes } from "#protocol";
import type { ServerMessage } from "../game/frames";
import type { Player } from "../game/player";
import { attempt } from "../game/refusal";
import { gain, type Thing } from "./things";

type Gained = { drops: Thing[] } | null;

/** The result of a request that may bring things, as `attempt` has it, and what the player got, as messages tell it. */
export function tryToGain(player: Player, act: () => Thing[]): { res: number; gained: Gained } {
  let drops: Thing[] = [];
  const res = attempt(() => {
    drops = gain(player, act());
  });
  return { res, gained: drops.length ? { drops } : null };
}

/** Answers such a request: with the player's state and what was gained, or with nothing but the refusal. */
export function answer<N extends ServerMessage>(
  player: Player,
  name: N,
  asked: MessageFields<MessageTypes[N]>,
  act: () => Thing[],
  state: (gained: Gained) => MessageFields<MessageTypes[N]>,
): void {
  const { res, gained } = tryToGain(player, act);
  player.send(name, { ...asked, ...(res ? { res } : state(gained)) });
}
