import { createServer, type ViteDevServer } from "vite";
import type { TestProject } from "vitest/node";

let server: ViteDevServer;

/** One dev server, local game server included, for all browser tests; its address is injected as "address". */
export async function setup(project: TestProject): Promise<void> {
  server = await createServer({ server: { port: 0, hmr: false }, logLevel: "warn" });
  // Whoever edits files meanwhile must not restart what the tests talk to.
  await server.watcher.close();
  await server.listen();
  const address = server.httpServer?.address();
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
