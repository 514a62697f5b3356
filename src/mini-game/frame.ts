import "./web-names";
import { Label, Shape, startEngine } from "#engine";
import { screenView } from "./view";
import "pixi.js/unsafe-eval";

// the engine layer alone: one shape and one text
startEngine({ view: screenView }).then((stage) => {
  stage.addChild(new Shape().roundRect(60, 200, 600, 300, 40).fill("#f0b84a"));
  stage.addChild(Object.assign(new Label(), { x: 120, y: 300, size: 60, text: "灵灯夜话 · frame", color: "#3b2a72" }));
});
