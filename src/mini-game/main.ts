/*
 * Starts the engine on the phone's screen and puts the opening picture, then the game, on its
 * stage; web-names comes first, since later imports may read its globals.
 */
import "./web-names";
import { Main } from "#boot";
import { startEngine } from "#engine";
import { showOpening } from "./opening";
import { screenView } from "./view";
import "./platform-min-qq";

Object.assign(globalThis, { gameInfo: { runtimeType: "minQQ" } });

startEngine({ view: screenView }).then((stage) => {
  showOpening(stage);
  stage.addChild(new Main({ features: () => import("../features") }));
});
