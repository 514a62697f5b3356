import { rmSync } from "node:fs";
import { build, type PreviewServer, preview } from "vite";
import type { TestProject } from "vitest/node";

/** The client as developers have it, but built: a page that loads a thousand modules one by one is slow to test. */
export const client = { mode: "development", build: { outDir: "node_modules/.cache/client-under-test" } };
/** A town of their own: earlier runs would fill it, and these players would stay in the developer's. */
const players = "node_modules/.cache/players-under-test";
const input = ["index.html", "sample.html", "src/engine/testing/drawing.html"];

/** As strict as a site may be: publish/README.md names it. The stand-in for the mini-game's runtime is a worker that fetches its pictures. */
const policy =
  "default-src 'self'; style-src 'self' 'unsafe-inline'; img-src 'self' data: blob:; connect-src 'self' ws: data:; worker-src blob:";

let server: PreviewServer;

/** One server for all browser tests, local game server included; its address is injected as "address". */
export async function setup(project: TestProject): Promise<void> {
  process.env.SITE_ADDITIONS = "tests/editions/site";
  await build({
    ...client,
    build: {
      ...client.build,
      emptyOutDir: true,
      minify: false,
      reportCompressedSize: false,
      rolldownOptions: { input },
    },
    logLevel: "warn",
  });
  rmSync(players, { recursive: true, force: true });
  process.env.PLAYERS_FOLDER = players;
  server = await preview({
    ...client,
    preview: { port: 0, headers: { "content-security-policy": policy } },
    logLevel: "warn",
  });
  const address = server.httpServer.address();
  if (!address || typeof address === "string") throw new Error("The test server has no port.");
  project.provide("address", `http://localhost:${address.port}`);
}

export async function teardown(): Promise<void> {
  await server.close();
}

declare module "vitest" {
  interface ProvidedContext {
    address: string;
  }
}
