import { readFileSync } from "node:fs";
import { vi } from "vitest";
import { WebSocket } from "ws";
import * as protocol from "#protocol";
import { type MessageFields, type MessageHead, type MessageName, type MessageTypes, MsgHead } from "#protocol";
import { buildTables } from "../../tools/tables/build";

type Rules = typeof import("#rules");

/**
 * The game without its screens: the real runtime, rules and socket, in real time. Each client has modules of its own,
 * as if it ran in its own page.
 */
export class GameClient {
  private readonly clock = setInterval(() => this.stage.update(), 16);

  private constructor(
    private readonly runtime: typeof import("#runtime"),
    readonly rules: Rules,
    private readonly stage: import("#engine").Stage,
  ) {}

  static async start(): Promise<GameClient> {
    vi.resetModules();
    // the generated codec takes its types only once
    vi.doMock("#protocol", () => protocol);
    vi.stubGlobal("WebSocket", WebSocket);
    const { registerClass, Stage } = await import("#engine");
    const { BaseControl, Config } = await import("#framework");
    const runtime = await import("#runtime");
    const rules = await import("#rules");
    const { useTestDialogs } = await import("#runtime/testing/dialogs");
    const { Game, GameMessage } = runtime;
    const stage = new Stage();
    vi.spyOn(Config, "getRootContainer").mockReturnValue(stage);
    Game.Load(stage);
    Object.assign(Config, { isMaxScene: true, IsDebug: false });
    Game.language = JSON.parse(readFileSync("build/resource/language.json", "utf8"));
    for (const [name, table] of Object.entries(buildTables())) Game.ConfigData.addConfig(name, table);
    useTestDialogs();
    registerClass(
      "game.ui.missionStage.MissionStageSweep",
      class extends BaseControl {
        override Load() {}
      },
    );
    GameMessage.Init();
    return new GameClient(runtime, rules, stage);
  }

  /** Logs in by name, the way the login screen does, and waits for the main screen. */
  async logIn(port: number, account: string): Promise<void> {
    const address = `http://127.0.0.1:${port}/marlux/h5login?openid=${account}`;
    const { content: ticket } = await (await fetch(address, { method: "POST" })).json();
    this.runtime.DEV.c2Server2UID(ticket.uid, ticket.secret, ticket.server, ticket.port);
    await Promise.all([this.until(MsgHead.DseHeartbeat), this.until(MsgHead.DseMainScreenReady)]);
  }

  get isConnected(): boolean {
    return this.runtime.Game.SocketC.Connected;
  }

  /** Sends a request without waiting for anything. */
  send<N extends MessageName>(head: MessageHead<N>, fields: MessageFields<MessageTypes[N]> = {}): void {
    const request = this.runtime.Game.getNewMsg(head);
    Object.assign(request, fields);
    request.send();
  }

  /** Sends a request and waits for the answer, which is returned when every handler has seen it. */
  ask<N extends MessageName, A extends MessageName>(
    head: MessageHead<N>,
    fields: MessageFields<MessageTypes[N]>,
    answer: MessageHead<A>,
  ): Promise<MessageTypes[A]> {
    const answered = this.until(answer);
    this.send(head, fields);
    return answered;
  }

  /** Waits until everything that was asked for is answered. */
  async settle(): Promise<void> {
    await this.ask(MsgHead.DceHeartbeat, {}, MsgHead.DseHeartbeat);
  }

  until<N extends MessageName>(head: MessageHead<N>): Promise<MessageTypes[N]> {
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => reject(new Error(`${head.name} did not come`)), 60_000);
      this.runtime.Game.SocketC.Once(head, ({ Body }) => {
        clearTimeout(timer);
        resolve(Body);
      });
    });
  }

  /**
   * Everything that the rules say about the player: what they export, and what their look-ups without a question
   * answer.
   */
  models(): Record<string, unknown> {
    const models: Record<string, unknown> = {};
    for (const [room, members] of Object.entries(this.rules)) {
      for (const [name, member] of Object.entries(members)) {
        if (typeof member !== "function") models[`${room}.${name}`] = member;
        else if (/^get|^is|Instance/.test(name) && member.length === 0) models[`${room}.${name}()`] = member();
      }
    }
    return models;
  }

  close(): void {
    clearInterval(this.clock);
    this.runtime.DEV.isRCon = false;
    this.runtime.Game.SocketC.Close();
  }
}
