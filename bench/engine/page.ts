import { Container, TextureSource, WebGLRenderer } from "pixi.js";
import { Clock, Stage } from "#engine";
import { installGreyShader } from "#engine/display/grey";
import { Listeners } from "#engine/events";
import { contents } from "./contents";
import { nodes } from "./nodes";
import { openAndClose } from "./panel";
import { HEIGHT, type Scene, WIDTH } from "./scene";

const ROUNDS = 120;
/** Frames are timed in blocks of about this many ms: a single one is too short for the clock. */
const BLOCK = 2;

installGreyShader();
const renderer = new WebGLRenderer();
// few pixels: the software GPU would only add waiting
await renderer.init({ width: WIDTH, height: HEIGHT, resolution: 0.1, skipExtensionImports: true });
document.body.append(renderer.canvas);

// scenes move by frames, not by time
Clock.pause();

/** One round: script time of a frame with the engine's objects and without, in ms. */
type Round = { value: number; base: number };

/** Mean of the quarter of the rounds in which the machine did least else. */
function quiet(rounds: Round[]): Round {
  const best = rounds.sort((a, b) => a.value + a.base - b.value - b.base).slice(0, Math.ceil(rounds.length / 4));
  const mean = (key: keyof Round) => best.reduce((sum, round) => sum + round[key], 0) / best.length;
  return { value: mean("value"), base: mean("base") };
}

/** Script time of a frame, in ms, over a block of frames. */
function time(frame: (index: number) => void, first: number, count: number): number {
  frame(first);
  const start = performance.now();
  for (let i = 1; i <= count; i++) frame(first + i);
  const result = (performance.now() - start) / count;
  // the software GPU must not run behind, or it blocks a later frame
  renderer.gl.finish();
  return result;
}

async function compare(scene: Scene): Promise<Round> {
  const ours = scene.ours();
  const stage = new Stage(HEIGHT);
  stage.addChild(ours.root);
  const bare = scene.bare();
  const plain = new Container();
  plain.addChild(bare.root);
  const oursFrame = (index: number) => {
    ours.step?.(index);
    stage.update();
    renderer.render(stage);
  };
  const bareFrame = (index: number) => {
    bare.step?.(index);
    renderer.render(plain);
  };
  let rounds: Round[] = [];
  let count = 10;
  let first = 0;
  // in turns, so that whatever else the machine does meets both alike
  for (let round = 0; round < ROUNDS; round++) {
    // who comes second finds the caches warm
    const frames = round % 2 ? [oursFrame, bareFrame] : [bareFrame, oursFrame];
    const times = frames.map((frame) => time(frame, first, count));
    rounds.push(round % 2 ? { value: times[0], base: times[1] } : { value: times[1], base: times[0] });
    first += count + 1;
    if (round === ROUNDS / 4) {
      count = Math.min(200, Math.ceil(BLOCK / quiet(rounds).base));
      // until here it only warmed up
      rounds = [];
    }
    await new Promise((resolve) => setTimeout(resolve));
  }
  stage.destroy();
  plain.destroy({ children: true });
  return quiet(rounds);
}

const scenes = [...nodes, ...contents];
const panels = new Stage(HEIGHT);

const page = {
  scenes: scenes.map(({ name, limit }) => ({ name, limit })),
  compare: (index: number) => compare(scenes[index]),
  openAndClose(times: number): void {
    for (let i = 0; i < times; i++) {
      openAndClose(panels, () => {
        panels.update();
        renderer.render(panels);
      });
    }
  },
  /** Kinds of objects that may not pile up. */
  kinds: { objects: Container.prototype, listeners: Listeners.prototype, textures: TextureSource.prototype },
};

export type EnginePage = typeof page;

Object.assign(window, { page });
