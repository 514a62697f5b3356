// what draws these kinds of objects registers itself; the build leaves out what nobody imports
import "pixi.js/filters";
import "pixi.js/graphics";
import "pixi.js/sprite-nine-slice";
import "pixi.js/sprite-tiling";
import type { Renderer } from "pixi.js";
import { Clock } from "./clock";
import { installGreyShader } from "./display/grey";
import { Group } from "./display/group";
import { setSnapshotRenderer } from "./display/snapshot";
import { Touches } from "./touch/touches";

export const STAGE_WIDTH = 720;
const DESIGN_RATIO = 2;
/** Height by width of the screens that the stage fills; others show a frame of the design's shape or get bars. */
const MIN_RATIO = 16 / 9;
const MAX_RATIO = 2.4;

/** The root of everything displayed: always 720 wide, its height follows the window. */
export class Stage extends Group {
  readonly touches: Touches;

  constructor(height = STAGE_WIDTH * DESIGN_RATIO) {
    super();
    this.touchEnabled = true;
    this.touchThrough = false;
    this.stage = this;
    this.width = STAGE_WIDTH;
    this.height = height;
    this.touches = new Touches(this);
  }

  /** One step of the engine without the drawing. */
  update(): void {
    // frames and "next frame" calls find everything laid out that was changed since the last picture
    this.validateNow();
    Clock.advance();
    this.validateNow();
  }
}

export interface Frame {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** The upright part of a window that the game fills. */
export function frameIn(windowWidth: number, windowHeight: number): Frame {
  const ratio = windowHeight / windowWidth;
  let width = windowWidth;
  let height = windowHeight;
  if (ratio < MIN_RATIO) width = windowHeight / DESIGN_RATIO;
  else if (ratio > MAX_RATIO) height = windowWidth * MAX_RATIO;
  return { left: (windowWidth - width) / 2, top: (windowHeight - height) / 2, width, height };
}

export interface EngineOptions {
  /** Element that the game fills; its size is the window of the game. */
  parent: HTMLElement;
  background?: string;
  /** Most device pixels drawn for one of the page's. */
  maxPixelRatio?: number;
}

async function createRenderer(background: string): Promise<Renderer> {
  const options = { backgroundColor: background, antialias: false, skipExtensionImports: true };
  try {
    const { WebGLRenderer } = await import("pixi.js");
    installGreyShader();
    const renderer = new WebGLRenderer();
    await renderer.init(options);
    return renderer as Renderer;
  } catch (error) {
    console.warn("No WebGL, drawing on a plain canvas.", error);
    const { CanvasRenderer } = await import("pixi.js");
    const renderer = new CanvasRenderer();
    await renderer.init(options);
    return renderer as unknown as Renderer;
  }
}

/** Makes the stage, shows it in the page and keeps it running. */
export async function startEngine({
  parent,
  background = "#17132e",
  maxPixelRatio = 2,
}: EngineOptions): Promise<Stage> {
  const renderer = await createRenderer(background);
  const stage = new Stage();
  setSnapshotRenderer(renderer);
  const canvas = renderer.canvas as HTMLCanvasElement;
  Object.assign(canvas.style, { position: "absolute", touchAction: "none", userSelect: "none" });
  if (getComputedStyle(parent).position === "static") parent.style.position = "relative";
  parent.style.background = "#0b0918";
  parent.append(canvas);

  const fillParent = () => {
    const frame = frameIn(parent.clientWidth || innerWidth, parent.clientHeight || innerHeight);
    const scale = frame.width / STAGE_WIDTH;
    stage.height = Math.round(frame.height / scale);
    renderer.resize(STAGE_WIDTH, stage.height, scale * Math.min(devicePixelRatio, maxPixelRatio));
    for (const side of ["left", "top", "width", "height"] as const) canvas.style[side] = `${frame[side]}px`;
  };
  fillParent();
  new ResizeObserver(fillParent).observe(parent);
  listenToFingers(canvas, stage);

  const step = () => {
    requestAnimationFrame(step);
    stage.update();
    renderer.render(stage);
  };
  requestAnimationFrame(step);
  return stage;
}

function listenToFingers(canvas: HTMLCanvasElement, stage: Stage): void {
  const at = (event: PointerEvent): [id: number, x: number, y: number] => {
    const { left, top, width, height } = canvas.getBoundingClientRect();
    const x = ((event.clientX - left) / width) * STAGE_WIDTH;
    return [event.pointerId, x, ((event.clientY - top) / height) * stage.height];
  };
  canvas.addEventListener("pointerdown", (event) => {
    if (event.button === 0) stage.touches.down(...at(event));
  });
  // on the window: a finger may leave the canvas
  addEventListener("pointermove", (event) => stage.touches.move(...at(event)));
  addEventListener("pointerup", (event) => stage.touches.up(...at(event)));
  addEventListener("pointercancel", (event) => stage.touches.cancel(...at(event)));
}
