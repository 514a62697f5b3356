/*
 * Prepares packages and Chromium, then runs the benchmark with the arguments given here.
 */
import { ensurePackages, run } from "./ensure.mjs";

ensurePackages();
run("npx", ["tsx", "tools/prepare.ts", "--chromium"]);
run("npx", ["tsx", "bench/run.ts", ...process.argv.slice(2)]);
