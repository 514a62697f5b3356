import "./web-names";
import { Main } from "#boot";
import { startEngine } from "#engine";
import { screenView } from "./view";
import "pixi.js/unsafe-eval";
import "./platform-min-qq";

Object.assign(globalThis, { gameInfo: { runtimeType: "minQQ" }, gameVersion: import.meta.env.VITE_VERSION });

startEngine({ view: screenView }).then((stage) => {
  stage.addChild(new Main({ features: () => import("../features") }));
});
