/*
 * Starts the real engine in a page and fills its stage with small scenes, one to a cell, then a
 * block of underlined texts. show places a scene and notes in stage coordinates which colour
 * belongs at which point. Some scenes get their final look only in the next frame or after a
 * second, so the list of expected colours is put on window last, about two seconds after draw
 * began.
 */
import { ColorMatrixFilter, GCSystem, Rectangle, type Texture } from "pixi.js";
import { Label } from "../components/label";
import type { Node } from "../display/displayable";
import { Group } from "../display/group";
import { Image } from "../display/image";
import { Shape } from "../display/shape";
import { pageView } from "../page-view";
import { decodePicture } from "../resources/picture";
import type { Stage } from "../stage";
import { startEngine } from "../start-engine";

// Guards what leans on PixiJS's internals: each object stands in a cell of its own, and says which colours must be
// seen at which points of it.
const CELL = 100;
const GOLD = "#f0b84a";
const GOLD_IN_GREY = "#bebebe";
const RED = "#ff0000";
const GREEN = "#00ff00";
const NOTHING = "#000000";

type Point = [x: number, y: number, color: string];

export interface Expected {
  name: string;
  x: number;
  y: number;
  color: string;
}

// a minute in the life of players
const MINUTE = 200;
// Has to come before startEngine, since the renderer takes these defaults when it is made.
// Pictures unused for 200 ms are then dropped, with a look every 100 ms.
Object.assign(GCSystem.defaultOptions, { gcMaxUnusedTime: MINUTE, gcFrequency: MINUTE / 2 });

// Three textures, not one shared: drawing the large picture would otherwise keep the absent and
// the hidden one in use.
startEngine({ view: pageView(document.body), background: NOTHING }).then(async (stage) =>
  draw(stage, await largeFile(), await largeFile(), await largeFile()),
);

/** Red, and green in its last quarter. */
function largeFile(): Promise<Texture> {
  const canvas = Object.assign(document.createElement("canvas"), { width: 2000, height: 400 });
  const context = canvas.getContext("2d") as CanvasRenderingContext2D;
  context.fillStyle = RED;
  context.fillRect(0, 0, 2000, 300);
  context.fillStyle = GREEN;
  context.fillRect(0, 300, 2000, 100);
  return decodePicture(canvas.toDataURL());
}

function draw(stage: Stage, large: Texture, away: Texture, hidden: Texture): void {
  const expected: Expected[] = [];

  function show(name: string, node: Node, ...points: Point[]): void {
    // The count of children picks the cell: the ninth scene has index 8 and stands at 100, 100.
    // Whatever else goes straight onto the stage must therefore come after the last show.
    const index = stage.children.length;
    const left = (index % 7) * CELL;
    const top = Math.floor(index / 7) * CELL;
    const cell = Object.assign(new Group(), { x: left, y: top });
    cell.addChild(node);
    stage.addChild(cell);
    for (const [x, y, color] of points)
      expected.push({ name: `${name} at ${x}, ${y}`, x: left + x, y: top + y, color });
  }

  const square = (color = GOLD, size = 80) => new Shape().rect(0, 0, size, size).fill(color);
  /** 40 x 40, green with a red border of 10. */
  const framed = square(RED, 40).rect(10, 10, 20, 20).fill(GREEN).snapshot();
  const gold = square().snapshot();

  function picture(props: Partial<Image> = {}): Image {
    return Object.assign(new Image(gold), props);
  }

  function group(child: Node, props: Partial<Group>): Group {
    const parent = Object.assign(new Group(), props);
    parent.addChild(child);
    return parent;
  }

  show("picture", picture(), [40, 40, GOLD], [90, 40, NOTHING]);
  show("picture of a set size", picture({ width: 40, height: 90 }), [20, 85, GOLD], [60, 40, NOTHING]);
  // The red ends at 300 / 400 of the height, here at 60 of 80, so 55 is still red and 65 is green.
  show(
    "large picture",
    Object.assign(new Image(large), { width: 80, height: 80 }),
    [40, 5, RED],
    [40, 55, RED],
    [40, 65, GREEN],
    [75, 75, GREEN],
  );
  // Built now but kept off the stage until the first timeout, long enough for its texture to be
  // dropped. Its colours are those expected after the return.
  const cameBack = Object.assign(new Image(away), { width: 80, height: 80 });
  const visitor = new Group();
  show("picture that came back", visitor, [40, 5, RED], [40, 65, GREEN]);
  const hiddenPicture = Object.assign(new Image(hidden), { width: 80, height: 80, visible: false });
  show("picture that was hidden", hiddenPicture, [40, 5, RED], [40, 65, GREEN]);
  // The borders must stay 10 wide. Stretched as a whole they would grow to 10 / 40 × 90 = 22.5,
  // and the points at 15 and 75 would be red.
  show(
    "nine slices",
    Object.assign(new Image(framed), { grid: "10,10,10,10", width: 90, height: 90 }),
    [5, 45, RED],
    [15, 45, GREEN],
    [75, 45, GREEN],
    [85, 45, RED],
  );
  // The second tile starts at 40, so 45 lies in its red border; a stretched picture would be green
  // there.
  show(
    "repeated",
    Object.assign(new Image(framed), { fillMode: "repeat", width: 80, height: 80 }),
    [20, 20, GREEN],
    [45, 20, RED],
    [60, 60, GREEN],
  );

  // Doubled to 80 x 80, the picture loses 20 above and below. The point at 22 is 2 below its top
  // edge and shows row (20 + 2) / 2 = 11, just inside the green.
  show(
    "cover",
    Object.assign(new Image(framed), { fillMode: "cover", width: 80, height: 40, y: 20 }),
    [5, 40, RED],
    [40, 22, GREEN],
  );

  show("grey picture", picture({ grey: true }), [40, 40, GOLD_IN_GREY]);
  show("grey nine slices", picture({ grey: true, grid: [10, 10, 10, 10], width: 90 }), [85, 40, GOLD_IN_GREY]);
  show("grey shape", Object.assign(square(), { grey: true }), [40, 40, GOLD_IN_GREY]);
  const greyGroup = group(picture(), { grey: true });
  // The point at 90 is empty until the next frame adds a second picture from 85 to 95, which must
  // turn grey with its parent.
  show("grey group, joined later", greyGroup, [40, 40, GOLD_IN_GREY], [90, 40, GOLD_IN_GREY]);
  const greyNoMore = picture({ grey: true });
  show("grey no more", greyNoMore, [40, 40, GOLD]);
  show("tint", picture({ tint: 0x00ff00 }), [40, 40, "#00b800"]);

  const clip = new Rectangle(20, 0, 30, 50);
  show("clip", picture({ clip }), [10, 25, NOTHING], [35, 25, GOLD], [35, 60, NOTHING]);
  // Mirrored about x = 80, the clip from 20 to 50 lands on 30 to 60. Unmirrored, 55 would be
  // empty.
  show("mirrored clip", picture({ clip, scaleX: -1, x: 80 }), [35, 25, GOLD], [55, 25, GOLD], [70, 25, NOTHING]);
  // The clips overlap from 20 to 30 only.
  show(
    "clip in a clip",
    group(picture({ clip }), { clip: new Rectangle(0, 0, 30, 90) }),
    [25, 25, GOLD],
    [40, 25, NOTHING],
  );
  const swapped = new ColorMatrixFilter();
  // Red and green change places and blue stays, which turns f0b84a into b8f04a.
  swapped.matrix = [0, 1, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0];
  show("clip in a filter", group(picture({ clip }), { filters: [swapped] }), [35, 25, "#b8f04a"], [10, 25, NOTHING]);
  // At half size the clip covers 10 to 25 across and 0 to 25 down.
  show(
    "snapshot of a clip",
    new Image(group(picture({ clip }), {}).snapshot(new Rectangle(0, 0, 80, 80), 0.5)),
    [17, 12, GOLD],
    [5, 12, NOTHING],
    [17, 30, NOTHING],
  );

  const round = new Shape().circle(40, 40, 40).fill("white");
  const masked = group(picture({ mask: round }), {});
  masked.addChild(round);
  show("mask", masked, [40, 40, GOLD], [3, 3, NOTHING]);

  // Black, so that a mask which went by brightness instead of opacity would hide the gold.
  const ink = new Image(new Shape().circle(40, 40, 40).fill("black").snapshot());
  const inked = group(picture({ mask: ink }), {});
  inked.addChild(ink);
  show("mask by a black picture", inked, [40, 40, GOLD], [3, 3, NOTHING]);
  // The layer's x moves the clip along, to 30 to 60.
  show("clip in a layer", group(picture({ clip }), { isLayer: true, x: 10 }), [25, 25, NOTHING], [45, 25, GOLD]);
  show(
    "layer in a clip",
    group(group(picture({ grey: true }), { isLayer: true, x: 10 }), { clip }),
    [15, 25, NOTHING],
    [35, 25, GOLD_IN_GREY],
    [35, 60, NOTHING],
  );

  // on half pixels a text is as sharp as elsewhere: the line under it has one row of full colour. Alone or on a sheet
  for (let i = 0; i < 32; i++) {
    // The line is looked for at 740.5 + 32.5 = 773, a whole row. After 16 labels x starts again,
    // by when y has grown by 48, enough to clear a text of size 28.
    const y = 740.5 + 3 * i;
    const look = { size: 28, runs: [{ text: "一", underline: true }], isOneOfMany: i % 3 === 1 };
    stage.addChild(Object.assign(new Label(), { x: (i % 16) * 44, y, ...look }));
    expected.push({ name: `text at ${y}`, x: (i % 16) * 44 + 12, y: y + 32.5, color: "#ffffff" });
  }

  // what changes after the first picture finds everything already on its way to the GPU
  requestAnimationFrame(() => {
    greyGroup.addChild(picture({ x: 85, width: 10 }));
    greyNoMore.grey = false;
  });
  setTimeout(() => {
    visitor.addChild(cameBack);
    // what is on the stage doesn't have to be unpacked again
    const { createImageBitmap } = window;
    // Unpacking started from here on never ends, so the hidden picture gets its colours only if it
    // was kept ready.
    window.createImageBitmap = () => new Promise(() => {});
    hiddenPicture.visible = true;
    // Gives the late pictures another second to be drawn before the list appears.
    setTimeout(() => Object.assign(window, { expected, createImageBitmap }), MINUTE * 5);
  }, MINUTE * 5);
}
