import { defineConfig } from "vitest/config";

// the same hours on every machine, for the browser too, in a zone with summer time
process.env.TZ = "Europe/Berlin";

export default defineConfig({
  test: {
    // a file gets whole lines
    reporters: process.stdout.isTTY ? ["dot"] : [["default", { summary: false }]],
    silent: "passed-only",
    projects: [
      {
        // one file in place of a thousand, which each test file would load anew
        resolve: {
          alias: [
            {
              find: /^pixi\.js(\/[\w-]+)?$/,
              replacement: `${import.meta.dirname}/node_modules/pixi.js/dist/pixi.min.mjs`,
            },
          ],
        },
        test: {
          name: "unit",
          include: ["{src,local,tools}/**/*.test.ts"],
          pool: "vmThreads",
          setupFiles: ["src/engine/testing/setup.ts"],
          // several runs at once on one machine are slow, not wrong
          testTimeout: 180_000,
          hookTimeout: 180_000,
          server: { deps: { external: [/generated\/wire/] } },
        },
      },
      {
        test: {
          name: "browser",
          include: ["tests/**/*.test.ts"],
          globalSetup: ["tests/serve.ts"],
          // a real browser on a busy machine: twice more before it counts
          retry: 2,
          testTimeout: 60_000,
          hookTimeout: 60_000,
          maxWorkers: 5,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
});
