/*
 * Builds one tree of a root, 100 groups and 900 pictures, once with the engine's layout and once
 * with PixiJS and computed numbers, and uses it for three scenes: untouched, with the groups
 * moving, and with the width changing. Both trees must come out the same in size and place, or the
 * ratio compares different pictures.
 */
import { Container, Sprite } from "pixi.js";
import { Group, Image } from "#engine";
import { type Scene, WIDTH, white } from "./scene";

const GROUPS = 100;
const IMAGES = 9;

const cellX = (index: number) => (index % 10) * 72;
const cellY = (index: number) => Math.floor(index / 10) * 100;

/** 100 groups of 9 pictures, which hang on the sides of their group. */
function ours() {
  const root = new Group();
  root.width = WIDTH;
  root.height = 1000;
  for (let i = 0; i < GROUPS; i++) {
    const group = new Group();
    group.percentWidth = 10;
    group.height = 90;
    group.x = cellX(i);
    group.y = cellY(i);
    for (let k = 0; k < IMAGES; k++) {
      const image = new Image(white);
      image.height = 8;
      image.left = 4;
      // Every third picture is held on both sides and gets its width from the group: 10 percent of
      // 720 are 72, less 4 on each side makes the 64 that `bare` sets. The others stay 20 wide.
      if (k % 3 === 1) image.right = 4;
      else image.width = 20;
      image.top = k * 10;
      group.addChild(image);
    }
    root.addChild(group);
  }
  return root;
}

function bare() {
  const root = new Container();
  for (let i = 0; i < GROUPS; i++) {
    const group = new Container();
    group.position.set(cellX(i), cellY(i));
    for (let k = 0; k < IMAGES; k++) {
      const sprite = new Sprite(white);
      sprite.position.set(4, k * 10);
      sprite.setSize(k % 3 === 1 ? 64 : 20, 8);
      group.addChild(sprite);
    }
    root.addChild(group);
  }
  return root;
}

/**
 * From 0 up to 5.9 pixels within 60 frames, then back to 0 at once.
 */
const swing = (frame: number) => (frame % 60) / 10;

export const nodes: Scene[] = [
  {
    name: "1,000 nodes, standing still",
    limit: 1.05,
    ours: () => ({ root: ours() }),
    bare: () => ({ root: bare() }),
  },
  {
    name: "1,000 nodes, 100 of them moving",
    limit: 1.1,
    ours() {
      const root = ours();
      const step = (frame: number) => {
        // Counted from the cell and not from the last place, so nothing drifts however many frames
        // are drawn.
        for (let i = 0; i < GROUPS; i++) root.children[i].x = cellX(i) + swing(frame);
      };
      return { root, step };
    },
    bare() {
      const root = bare();
      const step = (frame: number) => {
        for (let i = 0; i < GROUPS; i++) root.children[i].x = cellX(i) + swing(frame);
      };
      return { root, step };
    },
  },
  {
    name: "1,000 nodes, all laid out anew",
    limit: 1.4,
    ours() {
      const root = ours();
      const step = (frame: number) => {
        // One value changes, and the layout has to carry it down: at frame 59 the root is 661
        // wide, a group 66.1 and a picture held on both sides 58.1.
        root.width = WIDTH - 10 * swing(frame);
      };
      return { root, step };
    },
    bare() {
      const root = bare();
      const step = (frame: number) => {
        const width = (WIDTH - 10 * swing(frame)) / 10;
        for (const group of root.children) {
          for (let k = 0; k < IMAGES; k++) {
            const sprite = group.children[k] as Sprite;
            // Place and height are the same each time; they are set again because a layout done by
            // hand would set them too.
            sprite.x = 4;
            sprite.y = k * 10;
            sprite.width = k % 3 === 1 ? width - 8 : 20;
            sprite.height = 8;
          }
        }
      };
      return { root, step };
    },
  },
];
