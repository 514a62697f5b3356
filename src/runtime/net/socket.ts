import { BinarySocket, ByteArray, Clock, registered, SocketEvent } from "#engine";
import { Config, Console, Controller, type Notification, reportFailure } from "#framework";
import { IdByClassName, type MessageHead, type MessageName, type MessageTypes, MsgHead, messageType } from "#protocol";
import { gameData } from "../store";
import { FrameReader, type ServerFrame } from "./frame-reader";
import { answerTo, type Told, UnderWay } from "./under-way";

type MessageListener<N extends MessageName> = (event: Notification<MessageTypes[N]>) => void;
// biome-ignore lint/suspicious/noExplicitAny: a listener for any message
type AnyListener = (event: Notification<any>) => void;

/** The body of `SocketMessageEvent`. */
export type ReceivedMessage = [id: string, name: MessageName, message: object];

const LONGEST_REQUEST = 0xffff - 6;

/** The connection to the game server, also known as `Game.SocketC`. */
@registered("fw.net.Socket")
export class Socket {
  static readonly SocketMessageEvent = "SocketMessageEvent";
  static readonly SocketCONNECT = "SocketCONNECT";
  static readonly SocketIO_ERROR = "SocketIO_ERROR";
  static readonly SocketClose = "SocketClose";

  /** How often the server has been heard. */
  signs = 0;
  /** Nothing has been heard since the last request. */
  isAsking = false;
  readonly underWay = new UnderWay(this);

  private readonly web = new BinarySocket();
  private readonly frames = new FrameReader();
  /** Messages that can't be read: a server may send them again and again. */
  private readonly reported = new Set<number>();

  constructor() {
    this.web.on(SocketEvent.Data, this.hear, this);
    this.web.on(SocketEvent.Open, this.opened, this);
    this.web.on(SocketEvent.Error, this.ended.bind(this, Socket.SocketIO_ERROR));
    this.web.on(SocketEvent.Close, this.ended.bind(this, Socket.SocketClose));
    Clock.onFrame(this.handleFrames, this);
  }

  /** Does nothing while a connection is open or being opened. */
  Connect(host: string, port: number, secure = false): void {
    Console.log("socket", `${host}:${port}`, secure);
    this.web.connect(`${secure ? "wss" : "ws"}://${host}:${port}`);
  }

  Close(): void {
    this.web.close();
  }

  get Connected(): boolean {
    return this.web.connected;
  }

  /** False when it must not leave now: the same is under way. `told` hears the answer, whatever is open by then. */
  Send(id: number, message: object, told?: Told, lost?: () => void): boolean {
    const name = IdByClassName(id);
    if (!name) throw new Error(`no message has the id ${id}`);
    if (Config.IsDebug) console.debug("→", name, message, Math.round(Clock.now()));
    const body = messageType(name).encode(message).finish();
    if (body.length > LONGEST_REQUEST) {
      console.error(`${name} not sent: ${body.length} bytes are too long`);
      return false;
    }
    if (!this.underWay.leave(name, message, told, lost)) return false;
    const frame = new ByteArray();
    frame.writeUint16(body.length + 6);
    frame.writeUint16(id);
    frame.writeInt32(1);
    frame.writeBytes(body);
    this.isAsking ||= id !== MsgHead.DceHeartbeat.id;
    this.web.send(frame.toBytes());
    return true;
  }

  /** Sends a line of text, which the server tells from a request by its first letters. Never logged: it may be a login. */
  SendString(text: string): void {
    if (!text) return;
    const frame = new ByteArray();
    frame.writeUtf(text);
    this.web.send(frame.toBytes());
  }

  /** Sends a request without fields. Unless forced, listeners get the last reply again if there is one. */
  SendMsgHead(head: MessageHead, force = false): void {
    const reply = answerTo(head.name);
    const last = !force && reply && gameData.getValue(String(reply.id));
    if (last) Controller.SendName(reply.id, last);
    else this.Send(head.id, messageType(head.name).create());
  }

  /** Hears a server message after the store and the global handlers have it. Panels have `listen` for this. */
  Add<N extends MessageName>(head: MessageHead<N>, handler: MessageListener<N>, owner?: unknown): void {
    Controller.Add(head.id, handler, owner);
  }

  Remove<N extends MessageName>(head: MessageHead<N>, handler: MessageListener<N>, owner?: unknown): void {
    Controller.Remove(head.id, handler, owner);
  }

  /** Hears the next message of that kind, or the next event of that name, only. */
  Once<N extends MessageName>(head: MessageHead<N>, handler: MessageListener<N>, owner?: unknown): void;
  Once(event: string, handler: AnyListener, owner?: unknown): void;
  Once(event: MessageHead | string, handler: AnyListener, owner?: unknown): void {
    Controller.once(typeof event === "string" ? event : event.id, handler, owner);
  }

  private hear(bytes: Uint8Array): void {
    this.signs++;
    this.isAsking = false;
    this.frames.push(bytes);
  }

  private opened(): void {
    // an unfinished frame of the last connection has no rest
    this.frames.clear();
    Console.log("socket connect");
    Controller.SendName(Socket.SocketCONNECT);
  }

  private ended(event: string): void {
    // the server's last words, such as why it hangs up, come first
    this.handleFrames();
    this.isAsking = false;
    Console.log(event);
    Controller.SendName(event);
  }

  private handleFrames(): void {
    try {
      for (let frame = this.frames.next(); frame; frame = this.frames.next()) this.handle(frame);
    } catch (error) {
      reportFailure(error);
      this.frames.clear();
      this.web.close();
    }
  }

  private handle({ id, body }: ServerFrame): void {
    const name = IdByClassName(id);
    try {
      if (!name)
        throw new Error(id > 0 ? `错误,无法解析消息，消息ID：${id}` : "webSocket 错误！parseData：messageID < =0");
      const message = messageType(name).decode(body);
      if (Config.IsDebug) console.debug("←", name, message, Math.round(Clock.now()));
      Controller.SendName(Socket.SocketMessageEvent, [String(id), name, message] satisfies ReceivedMessage);
    } catch (error) {
      if (!this.reported.has(id)) reportFailure(error);
      this.reported.add(id);
    }
  }
}

export const socket = new Socket();
