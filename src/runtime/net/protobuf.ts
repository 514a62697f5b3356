import {
  type HeadName,
  IdByClassName,
  type MessageHead,
  type MessageName,
  type MessageType,
  type MessageTypes,
  MsgHead,
  messageType,
} from "#protocol";
import { socket } from "./socket";
import type { Told } from "./under-way";

export { IdByClassName };

/** The message that answers a request. */
export type AnswerTo<N extends MessageName> = N extends `Dce${infer Rest}`
  ? MessageTypes[Extract<MessageName, `Dse${Rest}`>]
  : never;

/** A message to fill in and send. */
export type Request<N extends MessageName = MessageName> = MessageTypes[N] & {
  /** False when it must not leave now: the same is under way. */
  send(told?: (answer: AnswerTo<N>) => void, lost?: () => void): boolean;
};

/** A new request, empty or with some fields. Also known as `Game.getNewMsg`. */
export function GetClass<N extends MessageName>(head: MessageHead<N>, fields?: Partial<MessageTypes[N]>): Request<N> {
  const message = Object.assign(messageType(head.name).create(), fields);
  return Object.defineProperty(message, "send", {
    value: (told?: Told, lost?: () => void) => socket.Send(head.id, message, told, lost),
  }) as Request<N>;
}

/**
 * Sends a request: `send(MsgHead.DceSetRole, { type: SetRole.Head, param: id })`. False when it must not leave now, because
 * the same is under way. `told` hears the answer, a refusal too, whatever is open by then; of something that changes
 * anything `lost` hears when its answer won't come any more.
 */
export function send<N extends MessageName>(
  head: MessageHead<N>,
  fields?: Partial<MessageTypes[N]>,
  told?: (answer: AnswerTo<N>) => void,
  lost?: () => void,
): boolean {
  return GetClass(head, fields).send(told, lost);
}

/**
 * For whoever hears an answer and shows what came of it later, such as a wheel that turns first. The next request of its
 * kind waits until the result is called with what is shown.
 */
export const untilShown = (): ((show?: () => void) => void) => socket.underWay.untilShown();

/** The type of that name, to make records and to read nested bytes. */
export const GetNewClass = messageType;

export function Class2ByteArray(message: object): Uint8Array {
  return typeOf(message).encode(message).finish();
}

/** The name that belongs to an id, and the message in `body`; without one an empty message. */
export function GetIdByClass(id: string, body?: Uint8Array | null): [name: MessageName, message: object] {
  const name = IdByClassName(Number(id));
  if (!name) throw new Error(`no message has the id ${id}`);
  const type = messageType(name);
  return [name, body ? type.decode(body) : type.create()];
}

/**
 * Sends requests that belong together in one frame, or none of them; the server takes them in this order. `told` hears the
 * answer to the first.
 */
export function sendTogether<N extends MessageName>(
  requests: readonly [Request<N>, ...Request[]],
  told?: (answer: AnswerTo<N>) => void,
): boolean {
  const { underWay } = socket;
  const named = requests.map((request) => ({ head: MsgHead[typeOf(request).name as HeadName], request }));
  const held = named.find(({ head, request }) => underWay.has(head.name, request));
  // it says so
  if (held) return underWay.leave(held.head.name, held.request);
  const envelope = GetClass(MsgHead.DceCombineProto);
  for (const [i, { head, request }] of named.entries()) {
    if (!underWay.leave(head.name, request, i ? undefined : told)) return false;
    envelope.proto_id.push(head.id);
    envelope.proto_list.push(Class2ByteArray(request));
  }
  return envelope.send();
}

function typeOf(message: object): MessageType {
  const type = messageType(message.constructor.name);
  if (!type) throw new TypeError("not a message");
  return type;
}
