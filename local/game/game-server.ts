/*
 * Connects WebSocket clients with players. A frame is read first; a login line then binds a player
 * and a session to the connection, and later requests go through `answer` to the feature that
 * handles them, while "gm," lines go to `command`. Before a request is handled, and on each tick
 * of the clock, all features let time pass for the player. Errors are caught per message, per
 * request of an envelope and per player on a tick, so that one failure stays with its cause.
 */
import type { IncomingMessage } from "node:http";
import type { Duplex } from "node:stream";
import { type RawData, type WebSocket, WebSocketServer } from "ws";
import { type MessageTypes, messageType } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { type ClientFrame, type ClientMessage, clientMessage, readClientFrame, serverFrame } from "./frames";
import { isDeveloper, playerOfLine } from "./login";
import { startOrder } from "./order";
import type { Player } from "./player";
import { attempt, refuse } from "./refusal";
import { type Message, Session } from "./session";
import { refreshTables } from "./tables";
import type { World } from "./world";

const SECOND = 1000;
/** It keeps the client that hears it from coming back and pushing the other one out. */
const ELSEWHERE = serverFrame("DseSendStopSever", { type: 2, param: ["你的账号在别处登录了。"] });

/** Lets clients log in and hands their requests to the features. */
export class GameServer {
  private readonly sockets = new WebSocketServer({ noServer: true });
  /**
   * `unref` lets the process end although the timer still runs.
   */
  private readonly clock = setInterval(() => this.pass(), SECOND).unref();

  constructor(
    private readonly world: World,
    private readonly hears: (name: ClientMessage) => void,
    private readonly isStateLate: (name: ClientMessage) => boolean,
  ) {}

  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void {
    this.sockets.handleUpgrade(request, socket, head, (client) => this.welcome(client));
  }

  close(): void {
    clearInterval(this.clock);
    this.sockets.close();
    for (const client of this.sockets.clients) client.terminate();
  }

  welcome(client: WebSocket): void {
    let player: Player | undefined;
    let session: Session | undefined;
    client.on("message", (data: RawData) => {
      // Messages can still arrive after `read` has terminated the connection; the state check
      // drops them unread.
      const frame = client.readyState === client.OPEN && this.read(client, data as Buffer);
      if (!frame) return;
      try {
        // Any text line but a "gm," one is a login, also on a connection that has logged in
        // before.
        if ("line" in frame && !frame.line.startsWith("gm,")) {
          session = new Session(client);
          player = this.logIn(session, frame.line);
        } else if (!player) throw new Error("a request before the login");
        else if ("line" in frame) this.command(player, frame.line);
        else {
          this.hears(frame.name);
          this.answer(player, frame.name, frame.request);
        }
      } catch (error) {
        console.error("[game server]", error);
      }
    });
    client.on("error", (error) => console.error("[game server]", error));
    client.on("close", () => {
      // the player may have come back on another connection
      if (player && player.session === session) player.session = null;
    });
  }

  /** Whoever sends something else than frames is left at the first one: thousands of them would fill the log. */
  private read(client: WebSocket, data: Buffer): ClientFrame | undefined {
    try {
      return readClientFrame(data);
    } catch (error) {
      console.error("[game server]", error);
      client.terminate();
      return undefined;
    }
  }

  private logIn(session: Session, line: string): Player | undefined {
    refreshTables();
    const player = playerOfLine(this.world, line);
    const verdict = { type: 0, banendtime: "", time: this.world.now(), zone: this.world.zone };
    if (!player) {
      session.write("DseAuthState", serverFrame("DseAuthState", { ...verdict, pass: false, type: 1 }));
      session.close();
      return undefined;
    }
    // The old session is told before it is replaced. When its connection closes later, the
    // comparison in `welcome` keeps that from clearing the new session.
    player.session?.end(ELSEWHERE);
    player.session = session;
    const welcome = { ...verdict, pass: true, uid: player.uid, gmenable: isDeveloper(line) };
    session.write("DseAuthState", serverFrame("DseAuthState", welcome));
    // Messages missing from `startOrder` all get the place after its last entry.
    const place = ({ name }: Message) => (startOrder.includes(name) ? startOrder.indexOf(name) : startOrder.length);
    // Time passes first, so that the state told at login is already up to date; the further start
    // data is made after it.
    session.inOrder(place, () => {
      for (const feature of this.world.features) feature.pass?.(player);
      player.showChanges();
      for (const feature of this.world.features) feature.start?.(player);
    });
    player.send("DseMainScreenReady");
    this.world.keep(player);
    return player;
  }

  private answer(player: Player, name: ClientMessage, request: object): void {
    if (name === "DceCombineProto") {
      this.answerAll(player, request as MessageTypes["DceCombineProto"]);
      return;
    }
    const handle = this.world.features.find(({ on }) => on?.[name])?.on?.[name];
    // Only a warning: time still passes and changes are still told, but the client gets no answer
    // to the request itself.
    if (!handle) console.warn(`[game server] nobody answers ${name}`);
    player.act(() => {
      for (const feature of this.world.features) feature.pass?.(player);
      (handle as ((player: Player, request: object) => void) | undefined)?.(player, request);
    }, this.isStateLate(name));
    // Not reached when the handler throws, because `act` lets the error through.
    this.world.keep(player);
  }

  /** Each request of the envelope gets its own answer; one that fails stops none after it. */
  private answerAll(player: Player, envelope: MessageTypes["DceCombineProto"]): void {
    // The id and the body of a request share an index in two lists.
    for (const [i, id] of envelope.proto_id.entries()) {
      try {
        const name = clientMessage(id);
        this.answer(player, name, messageType(name).decode(envelope.proto_list[i]));
      } catch (error) {
        console.error("[game server]", error);
      }
    }
    // Sent after all the single answers, with 0 even if some of them failed.
    player.send("DseCombineProto", { res: 0 });
  }

  /** "gm,setlevel,u3000000001,30" */
  private command(sender: Player, line: string): void {
    // The "gm" is cut off: the example above gives "setlevel", "u3000000001" and ["30"]. The "u"
    // goes in the next step.
    const [name, who = "", ...numbers] = line.split(",").slice(1);
    const player = this.world.byUid(who.slice(1));
    // `hasOwn` keeps inherited names such as "toString" from passing for commands.
    const command = this.world.features.find(({ commands = {} }) => Object.hasOwn(commands, name))?.commands?.[name];
    // A refusal becomes "failure". Any other error leaves this method, so the sender gets no
    // result and `welcome` logs it. Numbers have one to nine digits and may be negative; an empty
    // one is refused.
    const isDone = attempt(() => {
      if (!player || !command || numbers.some((number) => !/^-?\d{1,9}$/.test(number))) refuse(Refusal.Invalid);
      command(player, ...numbers.map(Number));
      this.world.keep(player);
    });
    // The changes go to the player whom the command was about, the result to its sender, who may
    // be somebody else.
    player?.showChanges();
    const response = JSON.stringify({ msg: isDone === 0 ? "success" : "failure" });
    sender.send("DseClientGMResult", { request: line, response });
  }

  private pass(): void {
    for (const player of this.world.online) {
      try {
        player.act(() => {
          for (const feature of this.world.features) feature.pass?.(player);
        });
      } catch (error) {
        // such as one whose save was changed by hand: the others play on
        console.error("[game server]", player.account, error);
        // The session is cleared at once, not when the connection reports its end, so the next
        // tick doesn't fail on the same player again.
        player.session?.close();
        player.session = null;
      }
    }
  }
}
