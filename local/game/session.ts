import type { WebSocket } from "ws";
import type { ServerMessage } from "./frames";

/** One login: the way to the player's client, until it disconnects. */
export class Session {
  private gathered: { name: ServerMessage; frame: Buffer }[] | null = null;

  constructor(private readonly socket: WebSocket) {}

  write(name: ServerMessage, frame: Buffer): void {
    if (this.gathered) this.gathered.push({ name, frame });
    else this.socket.send(frame);
  }

  /** Sends everything that is written meanwhile in the order of the names; the other messages follow. */
  inOrder(names: readonly ServerMessage[], write: () => void): void {
    const messages: typeof this.gathered = [];
    this.gathered = messages;
    try {
      write();
    } finally {
      this.gathered = null;
    }
    const place = ({ name }: { name: ServerMessage }) => (names.includes(name) ? names.indexOf(name) : names.length);
    messages.sort((a, b) => place(a) - place(b));
    for (const { frame } of messages) this.socket.send(frame);
  }

  close(): void {
    this.socket.close();
  }

  /** Closes with a last word. */
  end(frame: Buffer): void {
    this.socket.send(frame);
    this.close();
  }
}
