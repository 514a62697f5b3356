import { addTheme, loadIndex, loadResource, startEngine } from "#engine";
import { drawPlates } from "./plates";
import { SamplePage } from "./sample-page";
import { theme } from "./theme";

const parent = document.createElement("div");
Object.assign(parent.style, { position: "fixed", inset: "0" });
document.body.append(parent);

const stage = await startEngine({ parent, background: "#1b1538" });
await drawPlates();
addTheme(theme);
await loadIndex("resource/default.res.json", "resource/");
await loadResource("font/font_gold.fnt");

const page = new SamplePage();
Object.assign(page, { left: 0, right: 0, top: 0, bottom: 0 });
stage.addChild(page);

// For tests and the console: where things stand, and what the page holds.
Object.assign(globalThis, { stage, page });
