import type { MessageFields, MessageTypes } from "#protocol";
import { type ServerMessage, serverFrame } from "./frames";
import type { Player } from "./player";

/** Tells a player's client what it does not know yet. */
export type Show = (player: Player) => void;

/** @param tell sends what is new since `known` (everything at a login) and returns what the client knows from then on */
export function show<T>(tell: (player: Player, known: T | undefined) => T): Show {
  const known = new WeakMap<object, T>();
  return (player) => {
    if (player.session) known.set(player.session, tell(player, known.get(player.session)));
  };
}

/** A message that always holds the whole state. */
export function showWhole<N extends ServerMessage>(
  name: N,
  read: (player: Player) => MessageFields<MessageTypes[N]>,
): Show {
  return show<Buffer>((player, known) => {
    const frame = serverFrame(name, read(player));
    if (!known?.equals(frame)) player.session?.write(name, frame, true);
    return frame;
  });
}

/**
 * Records that travel whole at first, and later only those that changed.
 * @param grows whether an update may also bring new records
 */
export function showRecords<R extends object>(
  id: keyof R,
  read: (player: Player) => R[],
  sendAll: (player: Player, records: R[]) => void,
  sendChanged: (player: Player, records: R[]) => void,
  grows = true,
): Show {
  return show<Map<unknown, string>>((player, known) => {
    const records = read(player);
    const now = new Map<unknown, string>(records.map((record) => [record[id], JSON.stringify(record)]));
    const isLost = known && [...known.keys()].some((key) => !now.has(key));
    const isNew = known && !grows && now.size > known.size;
    if (!known || isLost || isNew) sendAll(player, records);
    else {
      const changed = records.filter((record) => known.get(record[id]) !== now.get(record[id]));
      if (changed.length > 0) sendChanged(player, changed);
    }
    return now;
  });
}
