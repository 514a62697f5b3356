/*
 * Replaces the network in tests: frames from the server are built here and handed to the game's
 * onmessage, and what the game sends is collected and decoded into names and fields. The two
 * directions have different headers, so frameOf and readClientFrame aren't inverses of each other.
 */
import { ByteArray } from "#engine";
import {
  IdByClassName,
  type MessageFields,
  type MessageHead,
  type MessageName,
  type MessageTypes,
  messageType,
} from "#protocol";

/** A request as [name, fields that are set], or a line of text. */
export type Sent = string | [name: string, fields: object];

export function serverFrame<N extends MessageName>(
  head: MessageHead<N>,
  fields: MessageFields<MessageTypes[N]> = {},
): Uint8Array {
  return frameOf(head.id, messageType(head.name).encode(fields).finish());
}

export function frameOf(id: number, body: Uint8Array): Uint8Array {
  const frame = new ByteArray();
  // The length counts the two bytes of the id but not its own four: a body of 10 bytes gives 12.
  frame.writeUint32(body.length + 2);
  frame.writeUint16(id);
  frame.writeBytes(body);
  return frame.toBytes();
}

/** Stands in for the browser's WebSocket; the test plays the server. */
export class TestWebSocket {
  static readonly CONNECTING = 0;
  static readonly OPEN = 1;
  /** All connections that were asked for. */
  static made: TestWebSocket[] = [];

  readyState = TestWebSocket.CONNECTING;
  binaryType = "";
  readonly frames: Uint8Array[] = [];
  onopen?: () => void;
  onmessage?: (event: { data: ArrayBuffer }) => void;
  onerror?: () => void;
  onclose?: () => void;

  constructor(readonly address: string) {
    TestWebSocket.made.push(this);
  }

  static get last(): TestWebSocket {
    return TestWebSocket.made[TestWebSocket.made.length - 1];
  }

  open(): this {
    this.readyState = TestWebSocket.OPEN;
    this.onopen?.();
    return this;
  }

  deliver(...frames: Uint8Array[]): void {
    // The copy gives each event a buffer of exactly its frame, even if the frame is a view into a
    // larger one.
    for (const frame of frames) this.onmessage?.({ data: frame.slice().buffer as ArrayBuffer });
  }

  send(frame: Uint8Array): void {
    this.frames.push(frame);
  }

  close(): void {
    // A second close does nothing, so onclose runs once at most.
    if (this.readyState > TestWebSocket.OPEN) return;
    this.readyState = 3;
    this.onclose?.();
  }

  /** What the game sent since the last call. */
  sent(): Sent[] {
    // Emptying the list here is what limits the next call to newer frames.
    return this.frames.splice(0).map(readClientFrame);
  }
}

function readClientFrame(frame: Uint8Array): Sent {
  const bytes = new ByteArray(frame);
  const length = bytes.readUint16();
  const name = IdByClassName(bytes.readUint16());
  // Without a known id the two bytes just read belong to the text, so decoding starts again right
  // after the length.
  if (!name) return new TextDecoder().decode(frame.subarray(2, 2 + length));
  bytes.readInt32();
  const type = messageType(name);
  return [name, type.toObject(type.decode(bytes.readBytes()))];
}
