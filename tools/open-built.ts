// Opens the built client once in a browser: it must reach its login screen without an error on the page.
import { chromium } from "playwright-core";
import { preview } from "vite";
import { chromiumPath } from "./chromium";

const server = await preview({ preview: { port: 0 }, logLevel: "warn" });
const address = server.resolvedUrls?.local[0];
if (!address) throw new Error("The preview server has no address.");
const browser = await chromium.launch({ executablePath: chromiumPath() });
const page = await browser.newPage({ viewport: { width: 720, height: 1440 } });
const errors: string[] = [];
page.on("pageerror", (error) => errors.push(String(error)));
await page.goto(address);
await page.waitForFunction(() => document.documentElement.dataset.screen === "login", null, { timeout: 60_000 });
await browser.close();
await server.close();
if (errors.length) throw new Error(`The built client reported errors:\n${errors.join("\n")}`);
console.log("The built client reaches its login screen.");
process.exit(0);
