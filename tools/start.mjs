import { ensurePackages, vite } from "./ensure.mjs";

ensurePackages();
vite(...process.argv.slice(2));
