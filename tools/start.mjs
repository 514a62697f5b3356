import { ensurePackages, run } from "./ensure.mjs";

ensurePackages();
// Before Vite starts: it lists the public files then, and may miss what is written later.
run("npx", ["tsx", "tools/prepare.ts"]);
run("npx", ["vite", ...process.argv.slice(2)]);
