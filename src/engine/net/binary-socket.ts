import { Emitter } from "../events";

export const SocketEvent = {
  Open: "open",
  /** With the received bytes. */
  Data: "data",
  Error: "error",
  Close: "close",
} as const;

/** A WebSocket for bytes that can be opened again and again. */
export class BinarySocket extends Emitter {
  private socket: WebSocket | null = null;

  get connected(): boolean {
    return this.socket?.readyState === WebSocket.OPEN;
  }

  /** Does nothing while a connection is open or being opened. */
  connect(address: string): void {
    if (this.connected || this.socket?.readyState === WebSocket.CONNECTING) return;
    const socket = new WebSocket(address);
    socket.binaryType = "arraybuffer";
    this.socket = socket;
    // What an earlier connection still has to say concerns nobody.
    const tell = (type: string, ...args: unknown[]) => {
      if (this.socket === socket) this.emit(type, ...args);
    };
    socket.onopen = () => tell(SocketEvent.Open);
    socket.onmessage = (event: MessageEvent<ArrayBuffer>) => tell(SocketEvent.Data, new Uint8Array(event.data));
    socket.onerror = () => tell(SocketEvent.Error);
    socket.onclose = () => tell(SocketEvent.Close);
  }

  /** Bytes sent while there is no connection are lost, with a warning. */
  send(bytes: Uint8Array<ArrayBuffer>): void {
    if (this.connected) this.socket?.send(bytes);
    else console.warn("Socket: not connected, message dropped");
  }

  /** Ends at once, also when the other side has fallen silent. What is still on its way isn't heard any more. */
  close(): void {
    const { socket } = this;
    if (!socket || socket.readyState > WebSocket.OPEN) return;
    this.socket = null;
    socket.close();
    this.emit(SocketEvent.Close);
  }
}
