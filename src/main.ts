import { Main } from "#boot";
import { startEngine } from "#engine";

startEngine({ parent: document.getElementById("game") as HTMLElement }).then((stage) => {
  stage.addChild(new Main({ features: () => import("./features") }));
});
