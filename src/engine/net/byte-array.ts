const encoder = new TextEncoder();

/** A growing buffer: writes go to the end, reads move `position`. Numbers are big-endian. */
export class ByteArray {
  position = 0;
  private buffer: Uint8Array<ArrayBuffer>;
  private view: DataView;
  private end = 0;

  constructor(content?: Uint8Array | ArrayBuffer) {
    this.buffer = new Uint8Array(64);
    this.view = new DataView(this.buffer.buffer);
    if (content) this.writeBytes(content);
  }

  get length(): number {
    return this.end;
  }

  /** Bytes not read yet. */
  get available(): number {
    return this.end - this.position;
  }

  /** A copy of the whole content. */
  toBytes(): Uint8Array<ArrayBuffer> {
    return this.buffer.slice(0, this.end);
  }

  clear(): void {
    this.position = 0;
    this.end = 0;
  }

  writeUint16(value: number): void {
    const start = this.grow(2);
    this.view.setUint16(start, value);
  }

  writeInt32(value: number): void {
    const start = this.grow(4);
    this.view.setInt32(start, value);
  }

  writeUint32(value: number): void {
    const start = this.grow(4);
    this.view.setUint32(start, value);
  }

  writeBytes(content: Uint8Array | ArrayBuffer): void {
    const bytes = content instanceof Uint8Array ? content : new Uint8Array(content);
    const start = this.grow(bytes.length);
    this.buffer.set(bytes, start);
  }

  /** Text in UTF-8 behind its length in bytes (16 bits). */
  writeUtf(text: string): void {
    const bytes = encoder.encode(text);
    if (bytes.length > 0xffff) throw new RangeError("Text is longer than 65535 bytes");
    this.writeUint16(bytes.length);
    this.writeBytes(bytes);
  }

  readUint16(): number {
    return this.view.getUint16(this.take(2));
  }

  readInt32(): number {
    return this.view.getInt32(this.take(4));
  }

  readUint32(): number {
    return this.view.getUint32(this.take(4));
  }

  /** A copy of the next bytes, all that are left by default. */
  readBytes(count = this.available): Uint8Array<ArrayBuffer> {
    const start = this.take(count);
    return this.buffer.slice(start, start + count);
  }

  private take(count: number): number {
    if (count < 0 || count > this.available) throw new RangeError(`${count} bytes asked, ${this.available} left`);
    const start = this.position;
    this.position += count;
    return start;
  }

  /** Makes room at the end and tells where it begins. May replace buffer and view. */
  private grow(count: number): number {
    const start = this.end;
    this.end += count;
    if (this.end > this.buffer.length) {
      const larger = new Uint8Array(Math.max(this.end, this.buffer.length * 2));
      larger.set(this.buffer);
      this.buffer = larger;
      this.view = new DataView(larger.buffer);
    }
    return start;
  }
}
