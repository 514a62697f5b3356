import { type Adapter, DOMAdapter } from "pixi.js";
import type { Stage, View } from "#engine";
import { runtime } from "./runtime";

/** The first canvas is the screen: nobody else may ask for one before. */
const screen = runtime.createCanvas();

function createCanvas(width = 1, height = 1): HTMLCanvasElement {
  return prepared(Object.assign(runtime.createCanvas(), { width, height }));
}

/** PixiJS listens to a canvas for a lost picture, which the runtime never tells of. */
function prepared(canvas: HTMLCanvasElement): HTMLCanvasElement {
  canvas.addEventListener ??= () => {};
  canvas.removeEventListener ??= () => {};
  return canvas;
}

DOMAdapter.set({
  createCanvas,
  createImage: () => runtime.createImage(),
  getCanvasRenderingContext2D: () => class {},
  // the runtime has no such name; PixiJS asks by it which of the two kinds it has been given
  getWebGLRenderingContext: () => ({ [Symbol.hasInstance]: (gl: object) => !("createVertexArray" in gl) }),
  getNavigator: () => ({ userAgent: navigator.userAgent, gpu: null }),
  getBaseUrl: () => "",
  getFontFaceSet: () => null,
  fetch: (url: string, options: RequestInit) => fetch(url, options),
} as unknown as Adapter);

/** The runtime's whole screen, its touches and its keyboard. */
export const screenView: View = {
  canvas: prepared(screen),

  watchSize(tell) {
    const { windowWidth, windowHeight } = runtime.getSystemInfoSync();
    tell(windowWidth, windowHeight);
  },

  place() {},

  listen(stage: Stage) {
    type Finger = { identifier: number; clientX: number; clientY: number };
    const on = (name: string, pass: (id: number, x: number, y: number) => void) =>
      runtime[`on${name}`](({ changedTouches }: { changedTouches: Finger[] }) => {
        const scale = stage.width / runtime.getSystemInfoSync().windowWidth;
        for (const { identifier, clientX, clientY } of changedTouches)
          pass(identifier, clientX * scale, clientY * scale);
      });
    on("TouchStart", (...touch) => stage.touches.down(...touch));
    on("TouchMove", (...touch) => stage.touches.move(...touch));
    on("TouchEnd", (...touch) => stage.touches.up(...touch));
    on("TouchCancel", (...touch) => stage.touches.cancel(...touch));
  },

  /** The keyboard brings a line of its own; the text on the stage follows it. */
  openField({ text, maxChars, multiline, onInput, onSubmit, onEnd }) {
    const input = ({ value }: { value: string }) => onInput(value);
    runtime.onKeyboardInput(input);
    runtime.onKeyboardConfirm(onSubmit);
    runtime.onKeyboardComplete(onEnd);
    runtime.showKeyboard({
      defaultValue: text,
      maxLength: maxChars || 140,
      multiple: multiline,
      confirmHold: false,
      confirmType: "done",
    });
    return {
      set text(value: string) {
        runtime.updateKeyboard({ value });
      },
      cover() {},
      remove() {
        runtime.offKeyboardInput(input);
        runtime.offKeyboardConfirm(onSubmit);
        runtime.offKeyboardComplete(onEnd);
        runtime.hideKeyboard();
      },
    };
  },
};
