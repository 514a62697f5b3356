// what draws these kinds of objects registers itself; the build leaves out what nobody imports
import "pixi.js/filters";
import "pixi.js/graphics";
import "pixi.js/sprite-nine-slice";
import "pixi.js/sprite-tiling";
import { type Renderer, WebGLRenderer } from "pixi.js";
import { installGreyShader } from "./display/grey";
import { setRenderer } from "./display/renderer";
import { STAGE_WIDTH, Stage } from "./stage";
import { listenToPointers } from "./touch/pointers";

/** Height by width of the stage in windows that are wider than a phone. */
const DESIGN_RATIO = 2;
/** Between these the stage fills the window. */
const MIN_RATIO = 16 / 9;
const MAX_RATIO = 2.4;
/** How long after the typing a phone may take to give the room of its keyboard back. */
const KEYBOARD_MS = 600;

export interface EngineOptions {
  /** Element that the game fills; its size is the window of the game. */
  parent: HTMLElement;
  background?: string;
  /** Most device pixels drawn for one of the page's. */
  maxPixelRatio?: number;
}

/** Makes the stage, shows it in the page and keeps it running. */
export async function startEngine({
  parent,
  background = "#17132e",
  maxPixelRatio = 2,
}: EngineOptions): Promise<Stage> {
  const renderer = await createRenderer(background);
  const stage = new Stage();
  setRenderer(renderer);
  const canvas = renderer.canvas as HTMLCanvasElement;
  stage.canvas = canvas;
  Object.assign(canvas.style, { position: "absolute", touchAction: "none", userSelect: "none" });
  if (getComputedStyle(parent).position === "static") parent.style.position = "relative";
  Object.assign(parent.style, { background: "#0b0918", overflow: "hidden" });
  parent.append(canvas);

  watchSize(parent, (windowWidth, windowHeight) => {
    const frame = frameIn(windowWidth, windowHeight);
    const scale = frame.width / STAGE_WIDTH;
    stage.height = Math.round(frame.height / scale);
    renderer.resize(STAGE_WIDTH, stage.height, scale * Math.min(devicePixelRatio, maxPixelRatio));
    for (const side of ["left", "top", "width", "height"] as const) canvas.style[side] = `${frame[side]}px`;
  });
  listenToPointers(canvas, stage);

  const step = () => {
    requestAnimationFrame(step);
    stage.update();
    renderer.render(stage);
  };
  requestAnimationFrame(step);
  return stage;
}

async function createRenderer(background: string): Promise<Renderer> {
  const options = { backgroundColor: background, antialias: false, skipExtensionImports: true };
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
    return renderer as unknown as Renderer;
  }
}

/** The upright part of a window that the game fills. */
function frameIn(windowWidth: number, windowHeight: number) {
  const ratio = windowHeight / windowWidth;
  let width = windowWidth;
  let height = windowHeight;
  if (ratio < MIN_RATIO) width = windowHeight / DESIGN_RATIO;
  else if (ratio > MAX_RATIO) height = windowWidth * MAX_RATIO;
  return { left: (windowWidth - width) / 2, top: (windowHeight - height) / 2, width, height };
}

/**
 * Tells the size of the window, now and after each change. Some phones take the room of their keyboard from it:
 * that is not told, and the text field is moved to where it can be seen.
 */
function watchSize(parent: HTMLElement, tell: (width: number, height: number) => void): void {
  let width = 0;
  let height = 0;
  let typedAt = Number.NEGATIVE_INFINITY;
  let timer: ReturnType<typeof setTimeout>;
  const look = () => {
    clearTimeout(timer);
    const seenWidth = parent.clientWidth || innerWidth;
    const seenHeight = parent.clientHeight || innerHeight;
    const field = parent.querySelector("input:focus, textarea:focus");
    if (field) typedAt = performance.now();
    if (seenWidth === width && seenHeight < height && performance.now() - typedAt < KEYBOARD_MS) {
      field?.scrollIntoView({ block: "nearest" });
      timer = setTimeout(look, KEYBOARD_MS / 2);
      return;
    }
    width = seenWidth;
    height = seenHeight;
    parent.scrollTop = 0;
    tell(width, height);
  };
  look();
  new ResizeObserver(look).observe(parent);
}
