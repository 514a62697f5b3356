// npx tsx tools/mini-game.ts OUT [entry] [host:port] — the mini-game package as one script.
import { build } from "vite";

/**
 * The first two arguments are Node and this script. OUT has no default, and what it holds is
 * deleted by the build.
 */
const [outDir, entry = "src/mini-game/main.ts", server = "localhost:5350"] = process.argv.slice(2);

// No config file is read, so options that this build shares with another one must be repeated
// here.
await build({
  configFile: false,
  publicDir: false,
  mode: process.env.MODE ?? "development",
  logLevel: "warn",
  define: {
    "import.meta.env.VITE_SERVER": JSON.stringify(server),
    "import.meta.env.VITE_VERSION": JSON.stringify("1"),
  },
  build: {
    outDir,
    emptyOutDir: true,
    target: "es2020",
    minify: process.env.MODE === "production",
    modulePreload: false,
    reportCompressedSize: false,
    chunkSizeWarningLimit: 20_000,
    rolldownOptions: { input: entry, output: { format: "iife", entryFileNames: "game.js" } },
  },
});
