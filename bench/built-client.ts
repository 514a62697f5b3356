import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { build, preview } from "vite";

type Mode = "production" | "development";

const builds = new Map<Mode, Promise<string>>();

async function buildInto(mode: Mode): Promise<string> {
  const outDir = mkdtempSync(join(tmpdir(), "bench-"));
  process.on("exit", () => rmSync(outDir, { recursive: true }));
  await build({ mode, build: { outDir }, logLevel: "error" });
  return outDir;
}

/** Builds the client, once for all who ask, and serves it, with the local servers behind it, while `measure` runs. */
export async function withBuiltClient<T>(mode: Mode, measure: (address: string) => Promise<T>): Promise<T> {
  if (!builds.has(mode)) builds.set(mode, buildInto(mode));
  const outDir = await builds.get(mode);
  const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: "error" });
  try {
    return await measure(server.resolvedUrls?.local[0] ?? "");
  } finally {
    await server.close();
  }
}
