/*
 * Runs the game server in a child process, kills it under a logged-in player and starts another on
 * the same port. The page has to notice the loss, connect again by itself and go on without a
 * reload. The server needs its own process because the shared one of the other tests can't be
 * killed.
 */
import { type ChildProcess, spawn } from "node:child_process";
import { once } from "node:events";
import { expect, onTestFinished, test } from "vitest";
import type { Game as GameHub } from "../src/runtime";
import { openPage } from "./browser";
import { logIn, takeRewards, tap, untilScreen } from "./play";
import { client } from "./serve";

declare const Game: typeof GameHub;

/** A server in a process of its own, which says its port when it is ready. */
const program = `
  import { preview } from "vite";
  const [port, client] = process.argv.slice(1);
  const server = await preview({ ...JSON.parse(client), preview: { port: Number(port), strictPort: true } });
  process.send(server.httpServer.address().port);
`;

/**
 * Port 0 lets the system choose a free one. With a given port strictPort makes a taken one an
 * error, where Vite would otherwise move to the next and the page would not find it.
 */
async function startServer(port = 0): Promise<{ process: ChildProcess; port: number }> {
  const stdio = ["ignore", "ignore", "inherit", "ipc"] as const;
  const child = spawn(process.execPath, ["--input-type=module", "-e", program, String(port), JSON.stringify(client)], {
    stdio: [...stdio],
  });
  onTestFinished(() => void child.kill());
  // The message arrives over the "ipc" channel of stdio, without which the child has no
  // process.send.
  const [opened] = await once(child, "message");
  return { process: child, port: opened };
}

test("a server that is killed and started again finds the player where he was", async () => {
  const { process: server, port } = await startServer();
  const page = await openPage(`http://localhost:${port}/`);
  await logIn(page, `oldtraveller${Date.now()}`);
  await untilScreen(page, "main");
  // A mark on the global object, which a reload would wipe out; the last line looks for it.
  await page.evaluate(() => Object.assign(globalThis, { isSamePage: true }));

  server.kill("SIGKILL");
  // The loss must be seen first, or the later wait could be satisfied by the old connection.
  await page.waitForFunction(() => !Game.SocketC.Connected);
  await startServer(port);
  await page.waitForFunction(() => Game.SocketC.Connected);
  // the first task's reward, once the screen can be touched again
  await tap(page, "module_guide_getGroup");
  await takeRewards(page);
  expect(await page.evaluate(() => "isSamePage" in globalThis)).toBe(true);
});
