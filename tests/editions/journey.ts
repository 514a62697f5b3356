import type { Page } from "playwright-core";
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
  /** Where the publisher asks once more. */
  confirmPayment?(): Promise<void>;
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

/** The same for every edition: from its cold start into a game that is paid for, loses its connection, and rests. */
export async function travel({ game, loseConnection, hide, show, confirmPayment }: Phone): Promise<void> {
  const pay = async () => {
    await tap(game, "money");
    await confirmPayment?.();
    await takeRewards(game);
  };
  const untilConnected = () => game.waitForFunction(() => Game.Config.isMaxScene && Game.SocketC.Connected);

  await tap(game, "btnOK");
  await tap(game, "startBtn");
  await tap(game, "充值");
  await pay();

  await loseConnection();
  await game.waitForFunction(() => !Game.SocketC.Connected);
  await untilConnected();

  await hide();
  await loseConnection();
  await game.waitForFunction(() => !Game.SocketC.Connected);
  await show();
  await untilConnected();
  await pay();
}

/** A page whose connections to game servers the test can cut. */
export async function openWithConnection(address: string): Promise<{ game: Page; loseConnection(): unknown }> {
  const game = await openPage("about:blank");
  const cut: (() => Promise<void>)[] = [];
  await game.routeWebSocket(/./, (connection) => {
    connection.connectToServer();
    cut.push(() => connection.close());
  });
  await game.goto(address);
  return { game, loseConnection: () => Promise.all(cut.splice(0).map((end) => end())) };
}
