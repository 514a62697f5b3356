/*
 * Runs the socket against a WebSocket under the test's control: server frames go in through
 * deliver, the stage steps, and the bus events are collected in heard; what the client sends is
 * read from server.frames. The socket is one shared object, so the setup closes it and connects
 * again before each test. The cases cover cut, broken and torn streams, the frames of requests,
 * their greatest length, and the reuse of a stored reply.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { createTestStage, type TestStage } from "#engine/testing/index";
import { Config, Controller, type Notification } from "#framework";
import { MsgHead } from "#protocol";
import { gameData } from "../store";
import { frameOf, serverFrame, TestWebSocket } from "../testing/web-socket";
import { type ReceivedMessage, Socket, socket } from "./socket";

let stage: TestStage;
let server: TestWebSocket;
/** What the bus hears: messages as [name, fields], other events by name. */
let heard: unknown[];

const owner = {};
const hearMessage = ({ Body: [, name, message] }: Notification<ReceivedMessage>) =>
  heard.push([name, JSON.parse(JSON.stringify(message))]);
const hearEvent = ({ Name }: Notification) => heard.push(Name);

const heartbeat = (time: number) => serverFrame(MsgHead.DseHeartbeat, { time });

function connect(): TestWebSocket {
  socket.Connect("game.test", 80);
  return TestWebSocket.last.open();
}

beforeEach(() => {
  vi.restoreAllMocks();
  stage = createTestStage();
  // Has to be in place before connect, which takes the socket made last from this class.
  vi.stubGlobal("WebSocket", TestWebSocket);
  Config.IsDebug = false;
  socket.Close();
  server = connect();
  // Emptied after closing and connecting, so that nothing told on the way counts in the test.
  heard = [];
  Controller.Add(Socket.SocketMessageEvent, hearMessage, owner);
  Controller.Add(Socket.SocketClose, hearEvent, owner);
});

describe("the server's stream", () => {
  const frames = [heartbeat(1), serverFrame(MsgHead.DseMainScreenReady), heartbeat(300)];
  const stream = Uint8Array.from(frames.flatMap((frame) => [...frame]));
  const messages = [
    ["DseHeartbeat", { time: 1 }],
    ["DseMainScreenReady", {}],
    ["DseHeartbeat", { time: 300 }],
  ];

  test("arrives whole and in order, wherever it is cut", () => {
    // Runs from 0 to the full length, so the first and last rounds deliver one empty piece. A cut
    // within the six header bytes makes the reader wait for the header; a later one makes it keep
    // the header and wait for the body.
    for (let cut = 0; cut <= stream.length; cut++) {
      heard = [];
      server.deliver(stream.subarray(0, cut));
      stage.step(40);
      server.deliver(stream.subarray(cut));
      stage.step(40);
      expect(heard).toEqual(messages);
    }
    heard = [];
    for (const byte of stream) {
      server.deliver(Uint8Array.of(byte));
      stage.step(40);
    }
    expect(heard).toEqual(messages);
  });

  // Each of these frames states its length correctly, so the reader still finds where the next one
  // begins. Only the content is bad: in the last, both bytes of 0xff announce a further byte that
  // never comes.
  test.each([
    ["without an id", frameOf(0, Uint8Array.of(1, 2, 3))],
    ["with an unknown id", frameOf(9999, Uint8Array.of(1, 2, 3))],
    ["without a required field", frameOf(MsgHead.DseAuthState.id, Uint8Array.of())],
    ["with a broken body", frameOf(MsgHead.DseHeartbeat.id, Uint8Array.of(0xff, 0xff))],
  ])("goes on after frames %s, which are reported once", (_, garbage) => {
    const complain = vi.spyOn(console, "error").mockReturnValue();
    // The same bad frame comes twice but is reported once, and the heartbeat behind it still
    // arrives.
    server.deliver(garbage, garbage, heartbeat(2));
    stage.step(40);
    expect(heard).toEqual([["DseHeartbeat", { time: 2 }]]);
    expect(complain).toHaveBeenCalledTimes(1);
  });

  test("ends in a new connection when it makes no sense", () => {
    const complain = vi.spyOn(console, "error").mockReturnValue();
    // The length reads as 4294967295, less 2 for the id 4294967293, far above the limit of
    // 0x1000000. The reader throws as soon as it has the six header bytes, since no later frame
    // could be found.
    server.deliver(Uint8Array.of(0xff, 0xff, 0xff, 0xff, 2, 0, 1));
    stage.step(40);
    expect([heard, socket.Connected]).toEqual([[Socket.SocketClose], false]);
    // whatever else is on its way
    server.deliver(Uint8Array.of(0xff, 0xff, 0xff, 0xff, 2, 0, 1));
    stage.step(40);
    // The second delivery reaches a connection already given up, so it adds no complaint.
    expect(complain).toHaveBeenCalledTimes(1);
    server = connect();
    server.deliver(heartbeat(3));
    stage.step(40);
    expect(heard).toContainEqual(["DseHeartbeat", { time: 3 }]);
  });

  test("is read to its end before the close is told, and a torn frame doesn't reach the next connection", () => {
    // The second frame stops after its six header bytes and one byte of body. If that rest were
    // kept, the next connection's first bytes would be taken for the missing body.
    server.deliver(heartbeat(4), heartbeat(5).subarray(0, 7));
    // No step lies between delivery and close, so heartbeat 4 is heard only if closing reads what
    // is waiting.
    server.close();
    server = connect();
    server.deliver(heartbeat(6));
    stage.step(40);
    expect(heard).toEqual([["DseHeartbeat", { time: 4 }], Socket.SocketClose, ["DseHeartbeat", { time: 6 }]]);
  });
});

test("requests and lines travel in frames of their own", () => {
  socket.SendMsgHead(MsgHead.DceHeartbeat, true);
  socket.SendString("");
  socket.SendString("gm,测");
  // The first two bytes count those that follow, here 6 in both frames. In the second these are
  // "gm,", one byte each, and the three UTF-8 bytes of the last character.
  expect(server.frames.map((frame) => [...frame])).toEqual([
    [0, 6, 8, 0x2f, 0, 0, 0, 1],
    [0, 6, 103, 109, 44, 0xe6, 0xb5, 0x8b],
  ]);
});

test("a request too long for its frame isn't sent", () => {
  vi.spyOn(console, "error").mockReturnValue();
  socket.Send(MsgHead.DceSystemType.id, { type: "x".repeat(65526) });
  expect(server.frames).toEqual([]);
  // The longest text that fits: the frame has 65537 bytes, 2 for the length and 65535 counted by
  // it, the most that two bytes can tell. One more character would overflow it.
  socket.Send(MsgHead.DceSystemType.id, { type: "x".repeat(65525) });
  expect(server.frames[0].length).toBe(65537);
});

test("asks again only when forced, otherwise repeats the last reply", () => {
  const times: number[] = [];
  socket.Add(MsgHead.DseHeartbeat, ({ Body }) => times.push(Body.time), owner);
  socket.SendMsgHead(MsgHead.DceHeartbeat);
  // Puts a reply in the store by hand, under the id as text. The next unforced request hands this
  // 7 to the listener and sends nothing, so only the first and the forced one reach the server.
  gameData.push(String(MsgHead.DseHeartbeat.id), { time: 7 });
  socket.SendMsgHead(MsgHead.DceHeartbeat);
  socket.SendMsgHead(MsgHead.DceHeartbeat, true);
  expect([times, server.sent().length]).toEqual([[7], 2]);
});
