import { vi } from "vitest";
import { createTestStage, type TestStage } from "#engine/testing/index";
import { Config, Dictionary, ResizeManager } from "#framework";
import { type MessageFields, type MessageHead, type MessageName, type MessageTypes, MsgHead } from "#protocol";
import { Game } from "../game";
import { Init } from "../game-message";
import { Connection, DEV } from "../session/connection";
import "../session/session-messages";
import { type TestTables, useTables } from "./tables";
import { type Sent, serverFrame, TestWebSocket } from "./web-socket";

export { byId, useTables } from "./tables";
export { frameOf, type Sent, serverFrame, TestWebSocket } from "./web-socket";

let isLoaded = false;

/**
 * The running game without a browser: a test is a conversation with the server.
 *
 *     const game = createTestGame({ item: { 1001: { Name_l: "符咒" } } });
 *     game.receive(MsgHead.DseFriendOpt, { … });
 *     game.stage.tap(panel.btnSend);
 *     expect(game.sent()).toEqual([["DceFriendOpt", { type: 2 }]]);
 */
export class TestGame {
  constructor(
    readonly stage: TestStage,
    readonly server: TestWebSocket,
  ) {}

  /** Lets a message arrive, with everything that it sets off. */
  receive<N extends MessageName>(head: MessageHead<N>, fields?: MessageFields<MessageTypes[N]>): void {
    this.server.deliver(serverFrame(head, fields));
    this.stage.step(40);
  }

  /** What the game sent since the last call. */
  sent(): Sent[] {
    return this.server.sent();
  }
}

/** They would remember what they have shown. */
function forgetPanels(): void {
  Game.Module.clearLastOpenPanel();
  const registry = Game.Module as unknown as { _dicData: Dictionary<{ Release(): void }> };
  for (const panel of registry._dicData.toArray()) panel.Release();
  registry._dicData = new Dictionary();
}

/** Starts anew for each test: an empty stage, a fresh connection, no messages, and no tables but these. */
export function createTestGame(tables: TestTables = {}): TestGame {
  const stage = createTestStage();
  vi.stubGlobal("WebSocket", TestWebSocket);
  if (!isLoaded) Game.Load(stage);
  isLoaded = true;
  forgetPanels();
  vi.spyOn(Config, "getRootContainer").mockReturnValue(stage);
  stage.addChildAt(Game.Layer, 0);
  ResizeManager.Start(stage);
  Config.IsDebug = false;
  useTables(tables);
  for (const { id } of Object.values(MsgHead as unknown as Record<string, MessageHead>))
    if (id) Game.GameData.remove(id);
  Init();
  // the last test's connection goes without a word
  DEV.isRCon = false;
  Game.SocketC.underWay.forget();
  Game.SocketC.Close();
  Object.assign(DEV, new Connection());
  Game.SocketC.Connect("game.test", 80);
  return new TestGame(stage, TestWebSocket.last.open());
}
