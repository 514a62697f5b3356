/*
 * Drives the server's clock with fake timers to see that one player's failure doesn't stop the
 * others.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { GameServer } from "./game-server";
import type { Player } from "./player";
import { Saves } from "./saves";
import { Session } from "./session";
import { World } from "./world";

test("a player who can't be kept going leaves, and the others play on", () => {
  vi.useFakeTimers();
  const error = vi.spyOn(console, "error").mockReturnValue();
  const passed: string[] = [];
  const pass = ({ account }: Player) => {
    if (account === "odd") throw new TypeError("no such part");
    passed.push(account);
  };
  const world = new World([{ pass }], new Saves(""));
  for (const account of ["odd", "anna"]) world.byAccount(account).session = new Session({ close() {} } as never);
  const server = new GameServer(world, vi.fn(), () => false);
  onTestFinished(() => server.close());
  // Two ticks: the first logs the error of "odd" and drops that session, so the second meets only
  // "anna". That makes one error and two passes.
  vi.advanceTimersByTime(2000);
  expect([passed, error.mock.calls.length]).toEqual([["anna", "anna"], 1]);
});
