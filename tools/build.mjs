import { ensurePackages, vite } from "./ensure.mjs";

ensurePackages();
vite("build", ...process.argv.slice(2));
