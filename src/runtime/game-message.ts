import { Controller, type Notification, reportFailure } from "#framework";
import type { HeadName, MessageHead, MessageName, MessageTypes } from "#protocol";
import { type ReceivedMessage, Socket, socket } from "./net/socket";
import { gameData } from "./store";

/** The dispatcher: each server message goes to the store, then to its global handlers, then to its listeners. */

/** On the bus: the app goes to the background, or comes back. */
export const MinimizationEvent = "MinimizationEvent";
export const MaximizationEvent = "MaximizationEvent";

export type MessageHandler<N extends MessageName> = (
  id: string,
  message: MessageTypes[N],
  previous: MessageTypes[N] | undefined,
) => void;

// biome-ignore lint/suspicious/noExplicitAny: each handler knows the type of its own message
const handlers = new Map<string, MessageHandler<any>[]>();

/**
 * Adds a global handler: it keeps a feature's data up to date for the whole run, whatever is on the screen, and runs
 * before any listener. Handlers of one message run in the order in which they were added.
 */
export function onMessage<N extends MessageName>(head: MessageHead<N>, handler: MessageHandler<N>): void {
  handlers.set(head.name, [...(handlers.get(head.name) ?? []), handler]);
}

const isMissing = (value: unknown) => !value || (Array.isArray(value) && value.length === 0);

/** These fields stay as they were after an answer that doesn't tell them. */
export function keepWhen<N extends MessageName>(
  head: MessageHead<N>,
  isSilent: (message: MessageTypes[N]) => boolean,
  ...fields: (keyof MessageTypes[N])[]
): void {
  onMessage(head, (_id, message, previous) => {
    if (!previous || !isSilent(message)) return;
    for (const field of fields) if (isMissing(message[field])) message[field] = previous[field];
  });
}

/** The same for refusals, which may hold nothing but their code. */
export function keepWhenRefused<N extends MessageName>(
  head: MessageHead<N>,
  ...fields: (keyof MessageTypes[N])[]
): void {
  const isRefusal = ({ res, code }: { res?: number; code?: number }) => !!(res || code);
  keepWhen(head, isRefusal as (message: MessageTypes[N]) => boolean, ...fields);
}

/** Messages that arrive earlier are lost: the handlers need tables and texts. */
export function Init(): void {
  Controller.Add(Socket.SocketMessageEvent, Message);
}

export function Message({ Body: [id, name, message] }: Notification<ReceivedMessage>): void {
  socket.underWay.hear(name as HeadName, message, () => tell(id, name, message));
}

function tell(...[id, name, message]: ReceivedMessage): void {
  const previous = gameData.getValue(id);
  gameData.push(id, message);
  for (const handler of handlers.get(name) ?? []) {
    try {
      handler(id, message, previous);
    } catch (error) {
      reportFailure(error);
    }
  }
  Controller.SendName(id, message);
}
