/*
 * Builds one live component for each state of each named skin, fills it with samples, shrinks it
 * if needed and sets it in rows that wrap like text. The group is returned unattached, so the
 * caller has to add it to a display.
 */
import { Component, Group, Image, Label, Scroller, type ThemeData } from "#engine";
import { fillSamples } from "./samples";

const WIDTH = 680;
const GAP = 14;

/** Skins side by side, in each of their states, on "paper" or on "indigo". */
export function skinSheet(theme: ThemeData, names: string[], ground: string): Group {
  const sheet = new Group();
  const paper = new Image(ground === "indigo" ? "assets/bigpic/common_bg.jpg" : "assets/common/panel_sheet.png");
  paper.left = paper.right = paper.top = paper.bottom = 0;
  const scroller = new Scroller();
  scroller.left = scroller.right = scroller.top = scroller.bottom = 20;
  scroller.viewport = new Group();
  sheet.left = sheet.right = sheet.top = sheet.bottom = 0;
  sheet.addChild(paper);
  sheet.addChild(scroller);

  let [x, y, row] = [0, 0, 0];
  for (const name of names) {
    for (const state of theme.skins[name].states ?? [""]) {
      const host = new Component();
      host.skinName = name;
      if (state) host.state = state;
      fillSamples(host, theme);
      // The scale below divides by the host's size, so the host must be measured first.
      host.validateNow();
      // Never enlarges: a host of 1360 by 400 gets min(1, 0.5, 1) = 0.5.
      const scale = Math.min(1, WIDTH / host.width, 400 / host.height);
      const [width, height] = [host.width * scale, host.height * scale];
      const caption = new Label(state && state !== "up" ? state : name);
      Object.assign(caption, { size: 13, color: "#846f80" });
      const cell = Math.max(width, caption.width);
      // With x at 600 a cell of 100 would pass 680, so it opens a new row.
      if (x + cell > WIDTH) [x, y, row] = [0, y + row + GAP, 0];
      Object.assign(host, { x, y, scaleX: scale, scaleY: scale });
      Object.assign(caption, { x, y: y + height });
      scroller.viewport.addChild(host);
      scroller.viewport.addChild(caption);
      x += cell + GAP;
      // The extra 16 leaves room for the caption.
      row = Math.max(row, height + 16);
    }
  }
  return sheet;
}
