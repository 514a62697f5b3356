import { type HeadName, IdByClassName, type MessageFields, type MessageTypes, MsgHead, messageType } from "#protocol";

export type ClientMessage = Extract<HeadName, `Dce${string}`>;
export type ServerMessage = Extract<HeadName, `Dse${string}`>;

/** What a client sends: a line of text (a login or a command), or a request. */
export type ClientFrame = { line: string } | { name: ClientMessage; request: object };

const lineStarts = new Set(["ul", "gl", "gm"]);

/** Every frame comes alone: its length in two bytes, then the text, or a message's id, a constant and the message. */
export function readClientFrame(frame: Buffer): ClientFrame {
  const length = frame.length < 4 ? -1 : frame.readUInt16BE(0);
  if (length !== frame.length - 2) throw new RangeError(`a frame of ${frame.length} bytes that names ${length}`);
  if (lineStarts.has(frame.toString("latin1", 2, 4))) return { line: frame.toString("utf8", 2) };
  const name = clientMessage(frame.readUInt16BE(2));
  return { name, request: messageType(name).decode(frame.subarray(8)) };
}

export function clientMessage(id: number): ClientMessage {
  const name = IdByClassName(id);
  if (!name?.startsWith("Dce")) throw new RangeError(`no request has the id ${id}`);
  return name as ClientMessage;
}

export function serverFrame<N extends ServerMessage>(name: N, fields: MessageFields<MessageTypes[N]>): Buffer {
  const body = messageType(name).encode(fields).finish();
  const frame = Buffer.alloc(6 + body.length);
  frame.writeUInt32BE(body.length + 2, 0);
  frame.writeUInt16BE(MsgHead[name].id, 4);
  frame.set(body, 6);
  return frame;
}
