import { availableParallelism } from "node:os";
import { defineConfig } from "vitest/config";
import type { Reporter } from "vitest/node";

// the same hours on every machine, for the browser too, in a zone with summer time
process.env.TZ = "Europe/Berlin";

/** Names what passed only at a second try, last of all. */
const unsteady: Reporter = {
  onTestRunEnd(modules) {
    const tests = modules.flatMap(({ children }) => [...children.allTests()]);
    const names = tests.filter((test) => test.diagnostic()?.flaky).map((test) => `  ${test.fullName}\n`);
    if (names.length) process.stdout.write(`\nTo be mended, because it took more than one try:\n${names.join("")}`);
  },
};

export default defineConfig({
  test: {
    // a file gets whole lines
    reporters: [process.stdout.isTTY ? "dot" : ["default", { summary: false }], unsteady],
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
          // a single worker would get all files at once, and they would find each other's leavings
          maxWorkers: Math.max(2, availableParallelism() - 1),
          setupFiles: ["src/engine/testing/setup.ts"],
          // several runs at once on one machine are slow, not wrong
          testTimeout: 60_000,
          hookTimeout: 60_000,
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
          maxWorkers: 5,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
});
