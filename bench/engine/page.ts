import { Container, EventEmitter, TextureSource, WebGLRenderer } from "pixi.js";
import { Clock, Stage } from "#engine";
import { pictures } from "#engine/display/changes";
import { installGreyShader } from "#engine/display/grey";
import { Listeners } from "#engine/events";
import { contents } from "./contents";
import { nodes } from "./nodes";
import { openAndClose } from "./panel";
import { HEIGHT, type Scene, WIDTH } from "./scene";

installGreyShader();
const renderer = new WebGLRenderer();
// few pixels: the software GPU would only add waiting
await renderer.init({ width: WIDTH, height: HEIGHT, resolution: 0.1, skipExtensionImports: true });
document.body.append(renderer.canvas);

// scenes move by frames, not by time
Clock.pause();

type Side = "ours" | "bare";

/** The scene at hand: draws its next frame with the engine's objects, or with PixiJS alone. */
let draw: Record<Side, (frame: number) => void>;
let frame = 0;
let close = () => {};

function show(scene: Scene): void {
  close();
  const ours = scene.ours();
  const stage = new Stage(HEIGHT);
  stage.addChild(ours.root);
  const drawOurs = pictures(stage, () => renderer.render(stage));
  const bare = scene.bare();
  const plain = new Container();
  plain.addChild(bare.root);
  draw = {
    ours(index) {
      ours.step?.(index);
      stage.update();
      drawOurs();
    },
    bare(index) {
      bare.step?.(index);
      renderer.render(plain);
    },
  };
  close = () => {
    stage.destroy();
    plain.destroy({ children: true });
  };
}

const scenes = [...nodes, ...contents];
const panels = new Stage(HEIGHT);

const page = {
  scenes: scenes.map(({ name, limit }) => ({ name, limit })),
  show: (index: number) => show(scenes[index]),
  draw(side: Side, frames: number): void {
    for (let i = 0; i < frames; i++) draw[side](frame++);
    // the software GPU must not run behind, or it blocks a later frame
    renderer.gl.finish();
  },
  openAndClose(times: number): void {
    for (let i = 0; i < times; i++) {
      openAndClose(panels, () => {
        panels.update();
        renderer.render(panels);
      });
    }
  },
  /** Kinds of objects that may not pile up. Nodes, drawings and textures all tell events. */
  kinds: { objects: EventEmitter.prototype, listeners: Listeners.prototype, textures: TextureSource.prototype },
};

export type EnginePage = typeof page;

Object.assign(window, { page });
