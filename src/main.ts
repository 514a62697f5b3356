/*
 * Starts the game in a plain page, without a launcher's shell.
 */
import { Main } from "#boot";
import { pageView, startEngine } from "#engine";

startEngine({ view: pageView(document.getElementById("game") as HTMLElement) }).then((stage) => {
  stage.addChild(new Main({ features: () => import("./features") }));
});
