import { type Platform, PlatformType, platform } from "#framework";

/** What the runtime asks of the current edition beside the framework's wishes. */
interface Edition extends Platform {
  /** Starts a payment; false when it has come to nothing. */
  pay?(rechargeId: string, count: number, amount: number, channelId: string): unknown;
  /** Asks a friend along, where the publisher offers that. */
  shareMessage?(done: (isShared: unknown) => void, owner?: unknown, kind?: number): void;
  /** Puts the game on the desktop. */
  addShortcut?(done: (isAdded: unknown) => void, owner?: unknown): void;
  /** Ends the program; only mini-game runtimes can. */
  exit?(): void;
}

export const edition = (): Edition => platform;

/** Leaves the game: a mini-game ends, elsewhere the page starts anew. */
export function Release(): void {
  const { exit } = edition();
  if (exit && [PlatformType.OtherMiniGame, PlatformType.MiniGame].includes(platform.platformType)) exit.call(platform);
  else globalThis.location?.reload();
}
