// The whole check: generated sources, types, lint with room borders and import cycles, all tests.
import { ensurePackages, run } from "./ensure.mjs";

ensurePackages();
run("npx", ["tsx", "tools/prepare.ts", "--strict", "--chromium"]);
run("npx", ["tsc", "-p", "."]);
run("npx", ["biome", "ci", "."]);
run("npx", ["vitest", "run", ...process.argv.slice(2)]);
