import { WebSocket } from "ws";
import { IdByClassName, type MessageFields, type MessageTypes, MsgHead, messageType } from "#protocol";
import type { ClientMessage, ServerMessage } from "../game/frames";
import { unlisted } from "./contract";

type Received = { [N in ServerMessage]: { name: N; message: MessageTypes[N] } }[ServerMessage];

/** A player at the wire, for tests. */
export class TestClient {
  readonly received: Received[] = [];
  private arrived = () => {};
  /** What came and shouldn't have. */
  private unlisted: string[] = [];

  private constructor(readonly socket: WebSocket) {
    socket.on("message", (data: Buffer) => {
      for (let at = 0; at < data.length; at += 4 + data.readUInt32BE(at)) this.receive(data.subarray(at));
      this.arrived();
    });
  }

  static async connect(port: number): Promise<TestClient> {
    const socket = new WebSocket(`ws://127.0.0.1:${port}`);
    await new Promise((resolve, reject) => socket.on("open", resolve).on("error", reject));
    return new TestClient(socket);
  }

  /** Logs in by name and waits until the main screen is ready. Returns what came. */
  async logIn(account: string): Promise<Received[]> {
    this.line(`gl,web_86_1_${account}_1,100000000000000`);
    return this.until("DseMainScreenReady");
  }

  line(text: string): void {
    const bytes = Buffer.from(text);
    const length = Buffer.alloc(2);
    length.writeUInt16BE(bytes.length);
    this.socket.send(Buffer.concat([length, bytes]));
  }

  static body<N extends ClientMessage>(name: N, fields: MessageFields<MessageTypes[N]>): Uint8Array {
    return messageType(name).encode(fields).finish();
  }

  /** Sends a request and waits for a message, mostly its answer. Returns everything that came until then. */
  async ask<N extends ClientMessage>(
    name: N,
    fields: MessageFields<MessageTypes[N]>,
    answer = name.replace("Dce", "Dse") as ServerMessage,
  ): Promise<Received[]> {
    // a message of that name that is there already answers nothing
    const { length } = this.received;
    this.send(name, fields);
    return this.until(answer, length);
  }

  /** Sends a request without waiting for anything. */
  send<N extends ClientMessage>(name: N, fields: MessageFields<MessageTypes[N]>): void {
    const body = TestClient.body(name, fields);
    const head = Buffer.alloc(8);
    head.writeUInt16BE(body.length + 6, 0);
    head.writeUInt16BE(MsgHead[name].id, 2);
    head.writeInt32BE(1, 4);
    this.socket.send(Buffer.concat([head, body]));
  }

  async until(name: ServerMessage, start = 0): Promise<Received[]> {
    for (;;) {
      if (this.unlisted.length) throw new Error(`not in the contract: ${this.unlisted.splice(0).join(", ")}`);
      const place = this.received.findIndex((one, i) => i >= start && one.name === name);
      if (place >= 0) return this.received.splice(0, place + 1);
      await new Promise<void>((resolve, reject) => {
        const timer = setTimeout(() => reject(new Error(`${name} did not come`)), 60_000);
        this.arrived = () => {
          clearTimeout(timer);
          resolve();
        };
      });
    }
  }

  close(): void {
    this.socket.close();
  }

  private receive(frame: Buffer): void {
    const name = IdByClassName(frame.readUInt16BE(4)) as ServerMessage;
    const message = messageType(name).decode(new Uint8Array(frame.subarray(6, 4 + frame.readUInt32BE(0))));
    this.unlisted.push(...unlisted(name, message));
    this.received.push({ name, message } as Received);
  }
}

/** The last message of that name among those received. */
export function last<N extends ServerMessage>(received: Received[], name: N): MessageTypes[N] {
  const found = received.findLast((one) => one.name === name);
  if (!found) throw new Error(`no ${name} among ${received.map((one) => one.name).join(", ")}`);
  return found.message as MessageTypes[N];
}
