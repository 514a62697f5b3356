import { ByteArray } from "#engine";

export interface ServerFrame {
  id: number;
  body: Uint8Array;
}

const HEADER_SIZE = 6;
/** No message comes near it: a longer one means that the stream is out of step. */
const LONGEST_BODY = 0x1000000;

/** Cuts the server's byte stream into frames, however it was cut on its way. */
export class FrameReader {
  private readonly buffer = new ByteArray();
  /** Of the frame whose body isn't complete. */
  private header: { length: number; id: number } | null = null;

  push(bytes: Uint8Array): void {
    this.buffer.writeBytes(bytes);
  }

  /** The next complete frame. Throws when the stream makes no sense any more. */
  next(): ServerFrame | null {
    const { buffer } = this;
    this.header ??= this.readHeader();
    if (!this.header || this.header.length > buffer.available) return null;
    const { length, id } = this.header;
    this.header = null;
    const body = buffer.readBytes(length);
    if (buffer.available === 0) buffer.clear();
    return { id, body };
  }

  clear(): void {
    this.buffer.clear();
    this.header = null;
  }

  private readHeader() {
    const { buffer } = this;
    if (buffer.available < HEADER_SIZE) return null;
    const length = buffer.readUint32() - 2;
    const id = buffer.readUint16();
    if (length < 0 || length > LONGEST_BODY) throw new RangeError(`a frame of ${length} bytes, message ${id}`);
    return { length, id };
  }
}
