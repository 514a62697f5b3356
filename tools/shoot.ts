import { parseArgs } from "node:util";
import { chromium } from "playwright-core";
import { createServer } from "vite";
import { chromiumPath } from "./chromium";
import { buildResources } from "./resources/build";

const { values } = parseArgs({
  options: {
    skin: { type: "string" },
    state: { type: "string" },
    /** Without sample texts and rows. */
    plain: { type: "boolean" },
    /**
     * In place of a skin: an address, or one below the page's root such as "gallery.html?sheet=rows". The running game
     * leads into a panel: "http://localhost:5173/?as=oldanna&open=game.ui.user.UserMain".
     */
    page: { type: "string" },
    out: { type: "string", default: "/tmp/shot.png" },
    width: { type: "string", default: "720" },
    height: { type: "string", default: "1440" },
    /** Milliseconds until what moves in has come to rest. */
    wait: { type: "string", default: "1000" },
  },
});

/** A server of its own: no local game behind it, and no reload in the middle of a picture. */
async function serve(): Promise<{ address: string; close(): Promise<void> }> {
  await buildResources();
  const server = await createServer({
    configFile: false,
    root: new URL("..", import.meta.url).pathname,
    publicDir: "build",
    logLevel: "error",
    cacheDir: "node_modules/.vite-shoot",
    optimizeDeps: { entries: ["gallery.html"] },
    server: { port: 0, hmr: false, watch: null },
  });
  await server.listen();
  return { address: server.resolvedUrls?.local[0] ?? "", close: () => server.close() };
}

function gallery(): string {
  const query = new URLSearchParams({ bare: "", skin: values.skin ?? "" });
  if (values.state) query.set("state", values.state);
  if (values.plain) query.set("plain", "");
  return `gallery.html?${query}`;
}

const page = values.page ?? gallery();
const server = /^https?:/.test(page) ? undefined : await serve();
const browser = await chromium.launch({
  executablePath: chromiumPath(),
  args: ["--use-gl=angle", "--use-angle=swiftshader", "--enable-unsafe-swiftshader"],
});
try {
  const viewport = { width: Number(values.width), height: Number(values.height) };
  const tab = await browser.newPage({ viewport });
  tab.on("pageerror", (error) => console.error(error.message));
  tab.on("console", (message) => {
    if (message.type() === "error" || message.type() === "warning") console.warn(message.text());
  });
  await tab.goto((server?.address ?? "") + page);
  if (page.startsWith("gallery.html"))
    await tab.waitForSelector("html[data-ready]", { state: "attached", timeout: 60_000 });
  const panel = new URL(tab.url()).searchParams.get("open");
  if (panel)
    await tab
      .waitForSelector(`html[data-screen="${panel}"]`, { state: "attached", timeout: 60_000 })
      .catch(() => console.error(`${panel} has not opened.`));
  await tab.waitForLoadState("networkidle");
  await tab.waitForTimeout(Number(values.wait));
  await tab.screenshot({ path: values.out });
  console.log(values.out);
} finally {
  await browser.close();
  await server?.close();
}
