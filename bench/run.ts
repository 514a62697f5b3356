import { readdirSync } from "node:fs";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { type Browser, chromium, type Page } from "playwright-core";
import { createServer } from "vite";
import { chromiumPath } from "../tools/chromium";

/** One measured value. Values with a `limit` make the run fail when they pass it. */
export interface Row {
  name: string;
  value: number;
  unit?: string;
  /** What it is compared with, as the same done without our own layer: the table adds the ratio. */
  base?: number;
  /** Largest value; where there is a `base`, the largest ratio. */
  limit?: number;
}

export interface BenchContext {
  /** A page of the project in a real browser, served by Vite. It closes at the end. */
  openPage(path: string): Promise<Page>;
}

/** The default export of each `bench/<area>/<name>.bench.ts`. */
export type Bench = (context: BenchContext) => Promise<Row[]>;

const folder = import.meta.dirname;

function benchFiles(filter: string[]): string[] {
  return readdirSync(folder, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".bench.ts") && (!filter.length || filter.some((word) => file.includes(word))))
    .sort();
}

/** Differences between two script times below this many ms are none: a frame has 16. */
const NOTHING = 0.005;

const short = (value: number) => (value >= 100 ? value.toFixed(0) : value.toPrecision(3));

function print(rows: Row[]): boolean {
  let fine = true;
  const table = rows.map(({ name, value, unit = "ms", base, limit }) => {
    const compared = base === undefined ? value : value / base;
    const even = base !== undefined && value - base < NOTHING;
    const passed = limit === undefined || even || compared <= limit;
    fine &&= passed;
    return {
      measured: name,
      ours: `${short(value)} ${unit}`,
      "compared with": base === undefined ? "" : `${short(base)} ${unit}`,
      ratio: base === undefined ? "" : compared.toFixed(2),
      limit: limit === undefined ? "" : `${limit}${!passed ? "  TOO MUCH" : even ? ", or 5 µs" : ""}`,
    };
  });
  console.table(table);
  return fine;
}

async function run(filter: string[]): Promise<void> {
  const server = await createServer({
    root: join(folder, ".."),
    configFile: false,
    logLevel: "warn",
    // a development server goes on with its own
    cacheDir: "node_modules/.vite-bench",
    // isolated pages have a clock fine enough for single frames
    server: {
      port: 0,
      hmr: false,
      watch: null,
      headers: { "Cross-Origin-Opener-Policy": "same-origin", "Cross-Origin-Embedder-Policy": "require-corp" },
    },
    optimizeDeps: { entries: ["bench/*/*.html"] },
  });
  await server.listen();
  const address = server.resolvedUrls?.local[0] ?? "";
  let browser: Browser | undefined;
  try {
    browser = await chromium.launch({
      executablePath: chromiumPath(),
      args: ["--enable-unsafe-swiftshader", "--js-flags=--expose-gc"],
    });
    const page = await browser.newContext({ viewport: { width: 360, height: 720 } });
    const context: BenchContext = {
      async openPage(path) {
        const opened = await page.newPage();
        opened.on("pageerror", (error) => console.error(path, error));
        await opened.goto(new URL(path, address).href);
        return opened;
      },
    };
    const rows: Row[] = [];
    for (const file of benchFiles(filter)) {
      const { default: bench }: { default: Bench } = await import(pathToFileURL(join(folder, file)).href);
      rows.push(...(await bench(context)));
    }
    if (!print(rows)) process.exitCode = 1;
  } finally {
    await browser?.close();
    await server.close();
  }
}

await run(process.argv.slice(2));
