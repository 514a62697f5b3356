import {
  IdByClassName,
  type MessageHead,
  type MessageName,
  type MessageType,
  type MessageTypes,
  MsgHead,
  messageType,
} from "#protocol";
import { socket } from "./socket";

export { IdByClassName };

/** A message to fill in and send. */
export type Request<N extends MessageName = MessageName> = MessageTypes[N] & { send(): void };

/** A new request, empty or with some fields. Also known as `Game.getNewMsg`. */
export function GetClass<N extends MessageName>(head: MessageHead<N>, fields?: Partial<MessageTypes[N]>): Request<N> {
  const message = Object.assign(messageType(head.name).create(), fields);
  return Object.defineProperty(message, "send", { value: () => socket.Send(head.id, message) }) as Request<N>;
}

/** Sends a request: `send(MsgHead.DceSetRole, { type: SetRole.Head, param: id })`. It comes back as it was sent. */
export function send<N extends MessageName>(head: MessageHead<N>, fields?: Partial<MessageTypes[N]>): Request<N> {
  const request = GetClass(head, fields);
  request.send();
  return request;
}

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

/** Sends requests that belong together in one frame; the server takes them in this order. */
export function sendTogether(...requests: Request[]): void {
  const envelope = GetClass(MsgHead.DceCombineProto);
  for (const request of requests) {
    const head = MsgHead[typeOf(request).name as "DceShopOpt"];
    envelope.proto_id.push(head.id);
    envelope.proto_list.push(Class2ByteArray(request));
  }
  envelope.send();
}

function typeOf(message: object): MessageType {
  const type = messageType(message.constructor.name);
  if (!type) throw new TypeError("not a message");
  return type;
}
