/*
 * Builds the web edition, then the other editions, which add files to it.
 */
import { ensurePackages, run } from "./ensure.mjs";

ensurePackages();
run("npx", ["vite", "build"]);
run("npx", ["tsx", "tools/editions/build.ts"]);
