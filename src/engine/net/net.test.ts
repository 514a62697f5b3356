/*
 * Runs the HTTP helpers and the socket against a real local server, which echoes what it gets so
 * that the tests can see what was sent. Paths and first bytes steer the server: it can refuse,
 * stay silent or close the connection. The byte array is tested without it.
 */
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { WebSocket, WebSocketServer } from "ws";
import { BinarySocket } from "./binary-socket";
import { ByteArray } from "./byte-array";
import { Http, HttpError } from "./http";

let server: Server;
let host: string;

beforeAll(async () => {
  server = createServer((request, response) => {
    const chunks: Buffer[] = [];
    request.on("data", (chunk) => chunks.push(chunk));
    request.on("end", () => {
      // Left without an answer, so that only a timeout or an abort ends the request.
      if (request.url?.startsWith("/never")) return;
      response.statusCode = request.url?.startsWith("/refused") ? 403 : 200;
      // Without content type and body only spaces follow the method; trimmed, a GET answers just
      // "GET", three bytes.
      response.end(`${request.method} ${request.headers["content-type"] ?? ""} ${Buffer.concat(chunks)}`.trim());
    });
  });
  new WebSocketServer({ server }).on("connection", (peer) => {
    peer.on("message", (bytes: Buffer) => {
      if (bytes[0] === 0) peer.close();
      else peer.send(Buffer.from([...bytes, 9]));
    });
  });
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  host = `127.0.0.1:${(server.address() as AddressInfo).port}`;
  // `BinarySocket` looks up the global `WebSocket` when it is used, so a stub set after the import
  // still takes effect.
  vi.stubGlobal("WebSocket", WebSocket);
});

afterAll(() => {
  vi.unstubAllGlobals();
  server.closeAllConnections();
  server.close();
});

test("requests settle with the content", async () => {
  expect(await Http.get(`http://${host}/a`)).toBe("GET");
  expect((await Http.binary(`http://${host}/a`)).byteLength).toBe(3);
  expect(await Http.post(`http://${host}/a`, "x=1")).toBe("POST application/x-www-form-urlencoded x=1");
  expect(await Http.post(`http://${host}/a`, { x: 1 })).toBe('POST application/json {"x":1}');
});

// A signal from the caller counts as "abort" even if a timer fired it; "timeout" is kept for the
// `timeout` option.
test.each([
  ["refused", {}, { status: 403, reason: "status", body: "GET" }],
  ["never", { timeout: 30 }, { status: 0, reason: "timeout" }],
  ["never", { signal: AbortSignal.timeout(10) }, { status: 0, reason: "abort" }],
])("a request without a good answer tells why, and nothing secret (%s)", async (path, options, expected) => {
  // The failure becomes the value here; a request that succeeded would give a string and fail the
  // next check.
  const error = await Http.get(`http://${host}/${path}?token=secret`, options).catch((reason) => reason);
  expect(error).toBeInstanceOf(HttpError);
  expect(error).toMatchObject(expected);
  expect(error.message).toContain(`/${path}`);
  expect(error.message).not.toContain("secret");
});

test("a socket carries bytes, reports its end and opens again", async () => {
  const socket = new BinarySocket();
  const next = (type: string) => new Promise((resolve) => socket.once(type, resolve));
  const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
  socket.send(Uint8Array.of(1));
  expect(warn).toHaveBeenCalledOnce();

  for (let round = 0; round < 2; round++) {
    const opened = next("open");
    socket.connect(`ws://${host}`);
    // Ignored, because the first connection is still being opened.
    socket.connect("ws://ignored");
    await opened;
    expect(socket.connected).toBe(true);
    const answer = next("data");
    socket.send(Uint8Array.of(1, 2));
    expect(await answer).toEqual(Uint8Array.of(1, 2, 9));
    // Listening starts before the byte that makes the server close, so the event can't be missed.
    const closed = next("close");
    socket.send(Uint8Array.of(0));
    await closed;
    expect(socket.connected).toBe(false);
  }
});

test("a byte array reads big-endian numbers and texts while it grows", () => {
  const bytes = new ByteArray();
  bytes.writeUint16(0x0102);
  bytes.writeInt32(-2);
  expect([...bytes.toBytes()]).toEqual([1, 2, 0xff, 0xff, 0xff, 0xfe]);
  // Two characters of three bytes each, so the length in front is 6.
  bytes.writeUtf("精灵");
  // 2 + 4 + 8 + 500 bytes outgrow the first 64, so the earlier content must survive the move to a
  // larger buffer.
  bytes.writeBytes(new Uint8Array(500).fill(7));
  expect([bytes.readUint16(), bytes.readInt32()]).toEqual([0x0102, -2]);
  expect(new TextDecoder().decode(bytes.readBytes(bytes.readUint16()))).toBe("精灵");
  expect(bytes.available).toBe(500);
  // Goes to the end although reading is under way: writes leave `position` alone.
  bytes.writeUint32(0xfffffffe);
  expect(bytes.readBytes(500)).toEqual(new Uint8Array(500).fill(7));
  // Read as signed, these bytes would be -2.
  expect(bytes.readUint32()).toBe(0xfffffffe);
  expect(() => bytes.readUint16()).toThrow(RangeError);
  // One byte more than a 16-bit length can tell.
  expect(() => bytes.writeUtf("x".repeat(65536))).toThrow(RangeError);
});
