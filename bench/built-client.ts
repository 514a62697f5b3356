import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { build, preview } from "vite";

/** Builds the client and serves it, with the local servers behind it, while `measure` runs. */
export async function withBuiltClient<T>(
  mode: "production" | "development",
  measure: (address: string) => Promise<T>,
): Promise<T> {
  const outDir = await mkdtemp(join(tmpdir(), "bench-"));
  await build({ mode, build: { outDir }, logLevel: "error" });
  const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: "error" });
  try {
    return await measure(server.resolvedUrls?.local[0] ?? "");
  } finally {
    await server.close();
    await rm(outDir, { recursive: true });
  }
}
