import type { WebSocket } from "ws";
import type { ServerMessage } from "./frames";

export interface Message {
  name: ServerMessage;
  frame: Buffer;
  /** It tells what has changed, and answers nothing. */
  isState: boolean;
}

/** One login: the way to the player's client, until it disconnects. */
export class Session {
  private gathered: Message[] | null = null;

  constructor(private readonly socket: WebSocket) {}

  /** What is written now waits for its place among the others. */
  get isGathering(): boolean {
    return this.gathered !== null;
  }

  write(name: ServerMessage, frame: Buffer, isState = false): void {
    if (this.gathered) this.gathered.push({ name, frame, isState });
    else this.socket.send(frame);
  }

  /** Sends everything that is written meanwhile, by rising places. */
  inOrder(place: (message: Message) => number, write: () => void): void {
    const messages: Message[] = [];
    this.gathered = messages;
    try {
      write();
    } finally {
      this.gathered = null;
      messages.sort((a, b) => place(a) - place(b));
      for (const { frame } of messages) this.socket.send(frame);
    }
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
