import { MsgHead } from "#protocol";
import type { SingleValue } from "#protocol/requests/player";
import { Game, onMessage } from "#runtime";

// Small values of the player that the server sends one by one, each as a text.

const values = new Map<number, string>();
const listeners = new Map<number, (value: string) => void>();

export function getUserSingleData(key: SingleValue): string | undefined {
  return values.get(key);
}

export function SetUserSingleData(key: SingleValue, value: string): void {
  values.set(key, value);
  listeners.get(key)?.(value);
}

/** Hears a value now, if it is known, and whenever it comes again. Each one has a single listener. */
export function onUserSingleData(key: SingleValue, listener: (value: string) => void): void {
  listeners.set(key, listener);
  const value = values.get(key);
  if (value !== undefined) listener(value);
}

onMessage(MsgHead.DseUserSingleData, (id, { type, param }) => {
  SetUserSingleData(type, param);
  Game.GameData.remove(id);
});
