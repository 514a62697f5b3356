import { ensurePackages, run } from "./ensure.mjs";

ensurePackages();
run("npx", ["vite", "build", ...process.argv.slice(2)]);
