import type { BrowserContextOptions, Page } from "playwright-core";
import { expect, onTestFinished } from "vitest";
import type { Game as GameHub } from "../../src/runtime";
import { openPage } from "../browser";
import { takeRewards, tap } from "../play";

declare const Game: typeof GameHub;

/** An edition as it runs, and what its player's phone does with it. */
export interface Phone {
  game: Page;
  loseConnection(): unknown;
  hide(): unknown;
  show(): unknown;
}

/** The same for every edition: from its cold start into a game that is paid for, loses its connection, and rests. */
export async function travel({ game, loseConnection, hide, show }: Phone): Promise<void> {
  const pay = async () => {
    await tap(game, "money");
    await takeRewards(game);
  };
  const untilLost = () => game.waitForFunction(() => !Game.SocketC.Connected);
  const untilBack = () => game.waitForFunction(() => Game.Config.isMaxScene && Game.SocketC.Connected);

  await tap(game, "btnOK");
  await tap(game, "startBtn");
  await tap(game, "充值");
  await pay();

  await loseConnection();
  await untilLost();
  await untilBack();

  await hide();
  await loseConnection();
  await untilLost();
  await show();
  await untilBack();
  await pay();
}

interface Opened {
  game: Page;
  loseConnection(): unknown;
}

/** An empty page, for an account that nothing in its log may name. The test can cut its connections to game servers. */
export async function openFor(account: string, options?: BrowserContextOptions): Promise<Opened> {
  const game = await openPage("about:blank", options);
  const said: string[] = [];
  game.on("console", (message) => void said.push(message.text()));
  onTestFinished(() => {
    expect(said).not.toEqual([]);
    expect(said.join("\n")).not.toContain(account);
  });
  const cut: (() => Promise<void>)[] = [];
  await game.routeWebSocket(/./, (connection) => {
    connection.connectToServer();
    cut.push(() => connection.close());
  });
  return { game, loseConnection: () => Promise.all(cut.splice(0).map((end) => end())) };
}

/** What may happen to the files that an edition keeps or brings along. All of these are fetched anew, and no others. */
export const spoilt = {
  changed: "assets/bigpic/bigpic4.jpg",
  missing: "assets/db/loading_tex.png",
  halfWritten: ["assets/common/common_sheet.png", "cfg/config.zip", "language.json"],
  get all(): string[] {
    return [spoilt.changed, spoilt.missing, ...spoilt.halfWritten].sort();
  },
};
