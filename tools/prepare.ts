import { ensureChromium } from "./chromium";
import { generateClassMap } from "./classes";
import { generateProtocol } from "./protocol/generate";
import { buildResources } from "./resources/build";

/** Everything that type checks, tests and the client need but git does not hold. */
export async function prepare(strict = false): Promise<void> {
  await generateProtocol();
  await generateClassMap();
  await buildResources(strict);
}

if (process.argv[1]?.endsWith("prepare.ts")) {
  if (process.argv.includes("--chromium")) ensureChromium();
  await prepare(process.argv.includes("--strict"));
}
