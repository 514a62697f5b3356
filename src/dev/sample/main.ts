import { addTheme, pageView, startEngine } from "#engine";
import { drawPictures } from "./pictures";
import { SamplePage } from "./sample-page";
import { theme } from "./theme";

const parent = document.createElement("div");
Object.assign(parent.style, { position: "fixed", inset: "0" });
document.body.append(parent);

startEngine({ view: pageView(parent), background: "#1b1538" }).then(async (stage) => {
  await drawPictures();
  addTheme(theme);

  const page = new SamplePage();
  Object.assign(page, { left: 0, right: 0, top: 0, bottom: 0 });
  stage.addChild(page);

  // For tests and the console: where things stand, and what the page holds.
  Object.assign(globalThis, { stage, page });
});
