// what draws these kinds of objects registers itself; the build leaves out what nobody imports
import "pixi.js/filters";
import "pixi.js/graphics";
import "pixi.js/sprite-nine-slice";
import "pixi.js/sprite-tiling";
// pages may forbid "eval", with which PixiJS else writes its shaders' code
import "pixi.js/unsafe-eval";
import { Matrix, type Renderer, WebGLRenderer } from "pixi.js";
import { askForPicture, pictures } from "./display/changes";
import { ClipRect } from "./display/clip-rect";
import { installGreyShader } from "./display/grey";
import { setRenderer } from "./display/renderer";
import { STAGE_WIDTH, Stage } from "./stage";
import type { View } from "./view";

/** Height by width of the stage in windows that lie. */
const DESIGN_RATIO = 2;
/** Between these the stage fills the window; in a lower one that stands it is as large as it can be. */
const MIN_RATIO = 16 / 9;
const MAX_RATIO = 2.4;

export interface EngineOptions {
  view: View;
  background?: string;
  /** Most device pixels drawn for one of the page's. */
  maxPixelRatio?: number;
}

/** Makes the stage, shows it in the page and keeps it running. */
export async function startEngine({ view, background = "#17132e", maxPixelRatio = 2 }: EngineOptions): Promise<Stage> {
  const renderer = await createRenderer(background, view.canvas);
  const stage = new Stage();
  setRenderer(renderer);
  const canvas = renderer.canvas as HTMLCanvasElement;
  stage.view = view;
  const corner = new Matrix();
  const clip = view.fillsWindow && new ClipRect(stage, stage);

  view.watchSize((windowWidth, windowHeight) => {
    const frame = frameIn(windowWidth, windowHeight);
    const scale = frame.width / STAGE_WIDTH;
    stage.height = Math.round(frame.height / scale);
    const pixels = scale * Math.min(devicePixelRatio, maxPixelRatio);
    if (clip) {
      renderer.resize(windowWidth / scale, windowHeight / scale, pixels);
      corner.set(1, 0, 0, 1, frame.left / scale, frame.top / scale);
      clip.set({ x: 0, y: 0, width: STAGE_WIDTH, height: stage.height });
    } else renderer.resize(STAGE_WIDTH, stage.height, pixels);
    askForPicture();
    view.place(canvas, frame);
  });
  view.listen(stage, canvas);

  const draw = pictures(stage, () => renderer.render({ container: stage, transform: corner }));
  const step = () => {
    requestAnimationFrame(step);
    stage.update();
    draw();
  };
  requestAnimationFrame(step);
  return stage;
}

async function createRenderer(background: string, canvas?: HTMLCanvasElement): Promise<Renderer> {
  const options = { backgroundColor: background, canvas, antialias: false, skipExtensionImports: true };
  try {
    installGreyShader();
    const renderer = new WebGLRenderer();
    await renderer.init(options);
    return renderer as Renderer;
  } catch (error) {
    console.warn("No WebGL, drawing on a plain canvas.", error);
    const { CanvasRenderer } = await import("./canvas-renderer");
    const renderer = new CanvasRenderer();
    await renderer.init(options);
    return renderer as Renderer;
  }
}

/** The upright part of a window that the game fills. */
function frameIn(windowWidth: number, windowHeight: number) {
  const ratio = windowHeight / windowWidth;
  let width = windowWidth;
  let height = windowHeight;
  if (ratio < MIN_RATIO) width = windowHeight / (ratio > 1 ? MIN_RATIO : DESIGN_RATIO);
  else if (ratio > MAX_RATIO) height = windowWidth * MAX_RATIO;
  return { left: (windowWidth - width) / 2, top: (windowHeight - height) / 2, width, height };
}
