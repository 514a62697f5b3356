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
import { bringAllPictures } from "./display/displayable";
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
  keepPictures(renderer, stage);
  const canvas = renderer.canvas as HTMLCanvasElement;
  stage.view = view;
  const corner = new Matrix();
  const clip = view.fillsWindow && new ClipRect(stage, stage);

  const windowSize = { width: 0, height: 0 };
  let pixelRatio = 1;
  const adapt = () => {
    const { width, height } = windowSize;
    pixelRatio = devicePixelRatio;
    const frame = frameIn(width, height);
    const scale = frame.width / STAGE_WIDTH;
    // a part of a pixel too much is cut off, one too few would show
    stage.height = Math.ceil(frame.height / scale - 0.01);
    const pixels = scale * Math.min(pixelRatio, maxPixelRatio);
    if (clip) {
      renderer.resize(width / scale, height / scale, pixels);
      corner.set(1, 0, 0, 1, frame.left / scale, frame.top / scale);
      clip.set({ x: 0, y: 0, width: STAGE_WIDTH, height: stage.height });
    } else {
      renderer.resize(STAGE_WIDTH, stage.height, pixels);
      frame.height = (canvas.height / canvas.width) * frame.width;
    }
    askForPicture();
    view.place(canvas, frame);
  };
  view.watchSize((width, height) => {
    Object.assign(windowSize, { width, height });
    adapt();
  });
  view.listen(stage, canvas);

  const draw = pictures(stage, () => renderer.render({ container: stage, transform: corner }));
  const step = () => {
    requestAnimationFrame(step);
    // a window that moves to a finer screen keeps its size
    if (pixelRatio !== devicePixelRatio) adapt();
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

/**
 * PixiJS takes back what it hasn't drawn for a minute, and all is gone with a lost context. What is on the stage stays, or
 * comes back before it's drawn: a hidden tab never opens without its pictures.
 */
function keepPictures(renderer: Renderer, stage: Stage): void {
  (renderer.canvas as HTMLCanvasElement).addEventListener("webglcontextrestored", () => {
    // else it takes some textures for bound that were so in the lost context, and their places stay black
    renderer.resetState();
    bringAllPictures(stage);
  });
  const { gc } = renderer;
  const collect = gc.run.bind(gc);
  gc.run = () => {
    bringAllPictures(stage);
    collect();
  };
}

/** The upright part of a window that the game fills. It keeps to whole pixels of the screen: between them it would blur. */
function frameIn(windowWidth: number, windowHeight: number) {
  const ratio = windowHeight / windowWidth;
  let width = windowWidth;
  let height = windowHeight;
  if (ratio < MIN_RATIO) width = windowHeight / (ratio > 1 ? MIN_RATIO : DESIGN_RATIO);
  else if (ratio > MAX_RATIO) height = windowWidth * MAX_RATIO;
  const whole = (size: number) => Math.round(size * devicePixelRatio) / devicePixelRatio;
  width = whole(width);
  return { left: whole((windowWidth - width) / 2), top: whole((windowHeight - height) / 2), width, height };
}
