/*
 * Builds five scenes in which the contents change from frame to frame: a scrolled list, the same
 * list against a short one, labels with new texts, a panel rebuilt each frame, and jointed
 * figures. Each scene makes its objects once per side and returns a root with a `step`, which gets
 * the number of the frame and sets the state for it. Both sides use the same formulas for places,
 * texts and movement, so a change to one side alone would make their ratio meaningless.
 */
import { Container, Sprite, Text } from "pixi.js";
import { Group, Image, ItemRenderer, Label, List, type Node, Scroller, SkeletonFactory, Stage, TICK } from "#engine";
import { HEIGHT, type Prepared, type Scene, WIDTH, white } from "./scene";

const ROW_HEIGHT = 90;
const rowText = (index: number) => `第${index}名玩家`;

/** Up and down again over what 50 rows have to scroll. */
function scrolled(frame: number): number {
  // 37 pixels a frame, turning at 3000: frame 81 is at 2997, frame 82 at 3034 and so back at 2966.
  // 50 rows of 90 are 4500 high, which leaves 3060 to scroll in a height of 1440, so the short
  // list never hits its end.
  const way = (frame * 37) % 6000;
  return way < 3000 ? way : 6000 - way;
}

class Row extends ItemRenderer<number> {
  private readonly title = Object.assign(new Label(), { x: 100, y: 30 });

  constructor() {
    super();
    this.height = ROW_HEIGHT;
    this.addChild(Object.assign(new Image(white), { left: 0, right: 0, top: 2, bottom: 2, tint: 0x433a78 }));
    this.addChild(Object.assign(new Image(white), { x: 10, y: 10, width: 70, height: 70 }));
    this.addChild(this.title);
  }

  override dataChanged(): void {
    // The title is all that depends on the data; the two pictures stay as the constructor made
    // them.
    this.title.text = rowText(this.data);
  }
}

function listOf(length: number): Prepared<Node> {
  const rows = Object.assign(new List<number>(), { renderer: Row });
  const root = Object.assign(new Scroller(), { width: WIDTH, height: HEIGHT, viewport: rows });
  rows.items = Array.from({ length }, (_, i) => i);
  const step = (frame: number) => {
    root.scrollV = scrolled(frame);
  };
  return { root, step };
}

const list: Scene = {
  name: "A list of 5,000 rows, scrolled",
  limit: 1.4,
  ours: () => listOf(5000),
  // as one would write it by hand: just enough rows, moved round as they leave
  bare() {
    const root = new Container();
    // 1440 / 90 are 16 rows, and one more for when the top row is cut: scrolled by 45, row 0 shows
    // its lower half and row 16 begins at 1395.
    const rows = Array.from({ length: Math.ceil(HEIGHT / ROW_HEIGHT) + 1 }, () => {
      const row = new Container();
      const back = new Sprite({ texture: white, y: 2, width: WIDTH, height: ROW_HEIGHT - 4, tint: 0x433a78 });
      const title = new Text({ text: "", x: 100, y: 30, style: { fontSize: 24, fill: "#ffffff" } });
      row.addChild(back, new Sprite({ texture: white, x: 10, y: 10, width: 70, height: 70 }), title);
      root.addChild(row);
      // No row has the index -1, so the first step writes every title.
      return { row, title, index: -1 };
    });
    const step = (frame: number) => {
      const top = scrolled(frame);
      const first = Math.floor(top / ROW_HEIGHT);
      for (let index = first; index < first + rows.length; index++) {
        // A row keeps its entry for as long as it is in view. With 17 entries, a step from row 0
        // to row 1 at the top gives entry 0 to row 17, and the other 16 only move.
        const entry = rows[index % rows.length];
        entry.row.y = index * ROW_HEIGHT - top;
        if (entry.index === index) continue;
        entry.index = index;
        entry.title.text = rowText(index);
      }
    };
    return { root, step };
  },
};

const longList: Scene = {
  name: "The same, next to a list of 50 rows",
  // a look at each row would double it
  limit: 1.3,
  ours: () => listOf(5000),
  bare() {
    // Here the engine is on both sides. The page updates only the stage of `ours` and merely
    // renders this side, so this scene brings its own stage and has to update it in `step`.
    const stage = new Stage(HEIGHT);
    const { root, step } = listOf(50);
    stage.addChild(root);
    return {
      root: stage,
      step(frame) {
        step?.(frame);
        stage.update();
      },
    };
  },
};

const LABELS = 300;
const CHANGED_A_FRAME = 5;
const labelText = (index: number, frame: number) => `战力${frame * 7 + index}`;

function changeLabels(labels: { text: string }[]): (frame: number) => void {
  return (frame) => {
    for (let i = 0; i < CHANGED_A_FRAME; i++) {
      // Goes round all labels in 60 frames, five at a time: frame 1 changes labels 5 to 9, frame
      // 60 begins again with label 0. The number in a text grows with the frame, so a label gets a
      // higher one at its next turn.
      const index = (frame * CHANGED_A_FRAME + i) % LABELS;
      labels[index].text = labelText(index, frame);
    }
  };
}

/**
 * Six columns of 120 fill the width of 720, and 300 labels make 50 lines of 28, 1400 high: all of
 * them are within the picture. Label 8 is at 240, 28.
 */
const place = (index: number) => ({ x: (index % 6) * 120, y: Math.floor(index / 6) * 28 });

const labels: Scene = {
  name: "300 labels changed a second",
  limit: 1,
  ours() {
    const root = Object.assign(new Group(), { width: WIDTH, height: HEIGHT });
    const all = Array.from({ length: LABELS }, (_, i) => Object.assign(new Label(labelText(i, 0)), place(i)));
    for (const label of all) root.addChild(label);
    return { root, step: changeLabels(all) };
  },
  bare() {
    const root = new Container();
    const all = Array.from(
      { length: LABELS },
      (_, i) => new Text({ text: labelText(i, 0), ...place(i), style: { fontSize: 24, fill: "#ffffff" } }),
    );
    root.addChild(...all);
    return { root, step: changeLabels(all) };
  },
};

const PANEL_LABELS = 60;

const panels: Scene = {
  name: "A panel of 60 labels, opened anew each frame",
  limit: 1,
  ours() {
    const root = Object.assign(new Group(), { width: WIDTH, height: HEIGHT });
    const step = (frame: number) => {
      // On the first frame there is no panel yet.
      root.children[0]?.destroy();
      const panel = Object.assign(new Group(), { width: WIDTH, height: HEIGHT });
      for (let i = 0; i < PANEL_LABELS; i++) {
        panel.addChild(Object.assign(new Label(labelText(i, frame)), place(i)));
      }
      root.addChild(panel);
    };
    return { root, step };
  },
  bare() {
    const root = new Container();
    const step = (frame: number) => {
      // Without `children`, PixiJS would destroy the container alone and merely detach its texts,
      // whose resources would then pile up frame by frame.
      root.children[0]?.destroy({ children: true });
      const panel = new Container();
      for (let i = 0; i < PANEL_LABELS; i++) {
        panel.addChild(new Text({ text: labelText(i, frame), ...place(i), style: { fontSize: 24, fill: "#ffffff" } }));
      }
      root.addChild(panel);
    };
    return { root, step };
  },
};

const FIGURES = 50;
const BONES = 10;
const figurePlace = (index: number) => ({ x: 40 + (index % 10) * 70, y: 100 + Math.floor(index / 10) * 250 });

/**
 * One skeleton for all figures: a chain of ten bones, each 10 below the one before. The first has
 * no parent, as `names[-1]` is undefined. The names tie the parts together: a slot is called like
 * its bone, and the display `piece` must be in the atlas under that name. The two key frames of 15
 * fill the duration of 30, one second at this frame rate.
 */
function figures(): SkeletonFactory {
  const names = Array.from({ length: BONES }, (_, i) => `part${i}`);
  const factory = new SkeletonFactory();
  factory.parseSkeleton({
    name: "figure",
    frameRate: 30,
    armature: [
      {
        name: "figure",
        bone: names.map((name, i) => ({ name, parent: names[i - 1], transform: { y: 10 } })),
        slot: names.map((name) => ({ name, parent: name })),
        skin: [{ slot: names.map((name) => ({ name, display: [{ name: "piece" }] })) }],
        animation: [
          {
            name: "normal",
            duration: 30,
            playTimes: 0,
            bone: names.map((name) => ({
              name,
              rotateFrame: [
                { duration: 15, rotate: -10, tweenEasing: 0 },
                { duration: 15, rotate: 10, tweenEasing: 0 },
              ],
            })),
          },
        ],
      },
    ],
  });
  factory.parseAtlas(
    { name: "figure", imagePath: "", SubTexture: [{ name: "piece", x: 0, y: 0, width: 1, height: 1 }] },
    white,
  );
  return factory;
}

const skeletons: Scene = {
  name: "50 figures of 10 parts, playing",
  ours() {
    const root = Object.assign(new Group(), { width: WIDTH, height: HEIGHT });
    const factory = figures();
    const all = Array.from({ length: FIGURES }, (_, i) =>
      Object.assign(factory.build("figure", "figure"), figurePlace(i), { scaleX: 10, scaleY: 10 }),
    );
    for (const figure of all) {
      root.addChild(figure);
      figure.animation.play("normal", 0);
    }
    const step = () => {
      // The page has paused the clock, so the figures move only by what they are given here.
      for (const figure of all) figure.animation.advance(TICK);
    };
    return { root, step };
  },
  // nested containers whose angles are set from a formula
  bare() {
    const root = new Container();
    const bones: Container[] = [];
    for (let i = 0; i < FIGURES; i++) {
      let parent = new Container({ ...figurePlace(i), scale: 10 });
      root.addChild(parent);
      for (let k = 0; k < BONES; k++) {
        const bone = new Container({ y: 10 });
        bone.addChild(new Sprite({ texture: white, anchor: 0.5 }));
        parent.addChild(bone);
        bones.push(bone);
        // The next bone hangs on this one, so the angles add up along the chain: at 10 degrees
        // each, the last bone is turned by 100.
        parent = bone;
      }
    }
    const step = (frame: number) => {
      // The same swing as the key frames: -10 degrees at frame 0, 0 at 15, 10 at 30, 0 at 45, and
      // -10 again at 60.
      const way = (frame % 60) / 30;
      const angle = 10 * (way < 1 ? 2 * way - 1 : 3 - 2 * way);
      for (const bone of bones) bone.angle = angle;
    };
    return { root, step };
  },
};

export const contents: Scene[] = [list, longList, labels, panels, skeletons];
