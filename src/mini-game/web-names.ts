/*
 * Builds the web's globals out of runtime calls, so that code written for a browser runs without a
 * page. The replacements are gathered in one record, and the last line puts on globalThis those
 * that are still absent. All of this happens on import, so an entry has to import it before
 * modules that use such names while loading. Requests, sockets and text work together on bytes:
 * fetch and WebSocket carry them, TextEncoder and TextDecoder translate.
 */
import "../older-engines";
import { runtime } from "./runtime";

// Names of the web that the game and its packages use and the runtime lacks, made of what it has. Only what they ask for.

const web: Record<string, unknown> = {};
const { platform, system, pixelRatio } = runtime.getSystemInfoSync();

web.navigator = { userAgent: `MiniGame ${platform} ${system}` };
web.devicePixelRatio = pixelRatio;
// The clock falls back on Date.now where the runtime has no performance object; mark exists just
// to be callable.
web.performance = { now: () => runtime.getPerformance?.().now() ?? Date.now(), mark() {} };
// The call runs after the present code has finished, and an error in it becomes an unhandled
// rejection.
web.queueMicrotask = (call: () => void) => void Promise.resolve().then(call);

web.localStorage = {
  // The web answers null for a missing key; a stored empty string reads as null here too.
  getItem: (key: string) => runtime.getStorageSync(key) || null,
  setItem: runtime.setStorageSync,
  removeItem: runtime.removeStorageSync,
  clear: runtime.clearStorageSync,
};

/** Errors come from the runtime; of everything else the window would tell nothing happens here. */
web.addEventListener = (type: string, listener: (event: object) => void) => {
  if (type === "error") runtime.onError(({ message }) => listener({ message: String(message) }));
  if (type === "unhandledrejection") {
    // preventDefault does nothing, but a listener may call it as it would on a page.
    runtime.onUnhandledRejection?.(({ reason }) => listener({ reason, preventDefault() {} }));
  }
};
web.removeEventListener = () => {};

const ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// Takes three characters to four letters and expects codes up to 255, as the web does. "Ma" is 77
// and 97: the indexes 19, 22 and 4 give T, W and E, and one "=" fills up to "TWE=".
web.btoa = (text: string): string => {
  let result = "";
  for (let i = 0; i < text.length; i += 3) {
    // Past the end charCodeAt gives NaN, which counts as 0 in the shifts and marks where "="
    // belongs.
    const [a, b, c] = [text.charCodeAt(i), text.charCodeAt(i + 1), text.charCodeAt(i + 2)];
    result += ALPHABET[a >> 2] + ALPHABET[((a & 3) << 4) | (b >> 4)];
    result += Number.isNaN(b) ? "=" : ALPHABET[((b & 15) << 2) | (c >> 6)];
    result += Number.isNaN(c) ? "=" : ALPHABET[c & 63];
  }
  return result;
};

web.atob = (text: string): string => {
  let result = "";
  let bits = 0;
  let count = 0;
  for (const char of text) {
    const value = ALPHABET.indexOf(char);
    // Padding and line breaks are not in the alphabet and are passed over.
    if (value < 0) continue;
    // At most 6 bits wait when 6 more arrive, so 16 are plenty, and the mask keeps the number
    // small however long the text is. For "TWE=", T and W make 1238; shifted by 4 that is 77, "M".
    bits = ((bits << 6) | value) & 0xffff;
    count += 6;
    if (count >= 8) {
      count -= 8;
      result += String.fromCharCode((bits >> count) & 255);
    }
  }
  return result;
};

/** UTF-8 is all there is. */
web.TextEncoder = class {
  encode(text: string): Uint8Array {
    // encodeURIComponent writes the UTF-8 bytes as %XX and unescape makes one character of each:
    // "é" becomes C3 and A9. Half a surrogate pair throws.
    const bytes = unescape(encodeURIComponent(text));
    return Uint8Array.from(bytes, (char) => char.charCodeAt(0));
  }
};

web.TextDecoder = class {
  decode(data: ArrayBuffer | Uint8Array = new Uint8Array()): string {
    // A view is used as it is, so its offset and length within a larger buffer hold.
    const bytes = data instanceof Uint8Array ? data : new Uint8Array(data);
    let text = "";
    for (let at = bytes[0] === 0xef ? 3 : 0; at < bytes.length; ) {
      const first = bytes[at++];
      if (first < 0x80) text += String.fromCharCode(first);
      else {
        // The first byte tells how many follow, and the mask below keeps its payload. E7 8E 89:
        // two follow, E7 & 0x0f is 7, then 462, then 29577, which is 玉.
        const more = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
        let code = first & (0x3f >> more);
        for (let i = 0; i < more; i++) code = (code << 6) | (bytes[at++] & 0x3f);
        text += String.fromCodePoint(code);
      }
    }
    return text;
  }
};

web.AbortController = class {
  readonly signal = {
    aborted: false,
    onabort: undefined as (() => void) | undefined,
    // Listeners are accepted but not called; an abort is told through onabort alone.
    addEventListener() {},
    removeEventListener() {},
  };
  abort(): void {
    this.signal.aborted = true;
    this.signal.onabort?.();
  }
};

interface Request {
  method?: string;
  headers?: Record<string, string>;
  body?: string | ArrayBuffer | Uint8Array<ArrayBuffer>;
  signal?: { aborted: boolean; onabort?: () => void };
}

/** Always asks for bytes: texts that look like JSON would come parsed. */
web.fetch = (url: string, { method = "GET", headers, body, signal }: Request = {}) =>
  new Promise((resolve, reject) => {
    // slice copies just the view's own bytes; its buffer could be larger and would be sent whole.
    const data = body instanceof Uint8Array ? body.slice().buffer : body;
    const task = runtime.request({
      url,
      method,
      data,
      header: headers,
      responseType: "arraybuffer",
      success: ({ data, statusCode: status }: { data: ArrayBuffer; statusCode: number }) => {
        const text = async () => new TextDecoder().decode(data);
        const json = async () => JSON.parse(await text());
        // A status such as 404 resolves too, with ok false, as on the web; only a request that
        // fails altogether rejects.
        resolve({ ok: status >= 200 && status < 300, status, text, json, arrayBuffer: async () => data });
      },
      fail: ({ errMsg }: { errMsg: string }) => reject(new TypeError(errMsg)),
    });
    // Takes the signal's single onabort, so a signal serves one request at a time.
    if (signal) signal.onabort = () => task.abort();
  });

web.WebSocket = class RuntimeSocket {
  static readonly CONNECTING = 0;
  static readonly OPEN = 1;
  static readonly CLOSED = 3;
  readyState = RuntimeSocket.CONNECTING;
  binaryType = "arraybuffer";
  onopen?: () => void;
  onmessage?: (event: { data: unknown }) => void;
  onerror?: () => void;
  onclose?: () => void;
  private readonly task;

  constructor(url: string) {
    this.task = runtime.connectSocket({ url });
    // The handlers are looked up when something happens, so the owner can set them after the
    // constructor has returned.
    this.task.onOpen(() => {
      this.readyState = RuntimeSocket.OPEN;
      this.onopen?.();
    });
    this.task.onMessage(({ data }) => this.onmessage?.({ data }));
    this.task.onError(() => this.onerror?.());
    this.task.onClose(() => {
      this.readyState = RuntimeSocket.CLOSED;
      this.onclose?.();
    });
  }

  send(bytes: Uint8Array): void {
    // Copied for the same reason as a request's body, and the caller may reuse its buffer
    // afterwards.
    this.task.send({ data: bytes.slice().buffer as ArrayBuffer });
  }

  close(): void {
    // Set before the runtime confirms, so nobody takes the socket for open meanwhile; onclose
    // still waits for the runtime's event.
    this.readyState = RuntimeSocket.CLOSED;
    this.task.close();
  }
};

/** Music and effects; the runtime loads a sound by its address. */
web.Audio = class {
  readonly HAVE_ENOUGH_DATA = 4;
  readyState = 0;
  preload = "";
  private readonly sound = runtime.createInnerAudioContext();

  constructor(address: string) {
    this.sound.src = address;
  }

  addEventListener(type: string, listener: () => void): void {
    if (type === "ended") this.sound.onEnded(listener);
    if (type !== "canplaythrough") return;
    this.sound.onCanplay(() => {
      // The runtime can report canplay more than once, for instance after a seek, while the
      // listener expects to hear of it a single time.
      if (this.readyState) return;
      this.readyState = this.HAVE_ENOUGH_DATA;
      listener();
    });
  }

  set loop(on: boolean) {
    this.sound.loop = on;
  }

  set volume(volume: number) {
    this.sound.volume = volume;
  }

  set currentTime(seconds: number) {
    this.sound.seek(seconds);
  }

  /**
   * Loading begins with the src set in the constructor, so nothing is left to do.
   */
  load(): void {}

  /**
   * Async because the web's play returns a promise; this one resolves without waiting for the
   * sound.
   */
  async play(): Promise<void> {
    this.sound.play();
  }

  pause(): void {
    this.sound.pause();
  }
};

// What the runtime already has is kept; only null or undefined is filled in.
for (const [name, value] of Object.entries(web)) (globalThis as Record<string, unknown>)[name] ??= value;
