/*
 * Lays a paper background and an inset scroller over the scene layer, and puts nodes with optional
 * captions at given coordinates on what scrolls.
 */
import { Group, Image, Label, type Node, Scroller, type Stage } from "#engine";
import { Game } from "#runtime";

/** A sheet of paper that fills the stage; what is put on it scrolls. */
export function paper(stage: Stage): Group {
  const back = new Image("assets/common/panel_sheet.png");
  const scroller = new Scroller();
  scroller.viewport = new Group();
  Object.assign(back, { left: 0, right: 0, top: 0, bottom: 0 });
  Object.assign(scroller, { left: 24, right: 24, top: 24, bottom: 24 });
  Game.Layer.Scenelayout.addChild(back);
  Game.Layer.Scenelayout.addChild(scroller);
  stage.validateNow();
  return scroller.viewport;
}

export function place(parent: Group, node: Node, x: number, y: number, caption = "", width = 130): void {
  Object.assign(node, { x, y });
  parent.addChild(node);
  if (!caption) return;
  const label = new Label(caption);
  // Centres the caption under the node: at x 100, a node 94 wide and a caption 130 wide give a
  // label from 82 to 212.
  Object.assign(label, { x: x + node.width / 2 - width / 2, y: y + node.height + 6, width, size: 18, align: "center" });
  label.color = "#3b2c52";
  parent.addChild(label);
}
