import { makeWithoutPage, type Stage, type View } from "#engine";
import { runtime, type TouchesEvent } from "./runtime";

/** The first canvas is the screen: nobody else may ask for one before. */
const screen = runtime.createCanvas();

function createCanvas(width = 1, height = 1): HTMLCanvasElement {
  return prepared(Object.assign(runtime.createCanvas(), { width, height }));
}

/** The engine listens to a canvas for a lost picture, which the runtime never tells of. */
function prepared(canvas: HTMLCanvasElement): HTMLCanvasElement {
  canvas.addEventListener ??= () => {};
  canvas.removeEventListener ??= () => {};
  return canvas;
}

makeWithoutPage(createCanvas, () => runtime.createImage());

/** On tablets the game fills only a part of the screen. */
let frame = { left: 0, top: 0, width: 1 };

/** The runtime's whole screen, its touches and its keyboard. */
export const screenView: View = {
  canvas: prepared(screen),
  fillsWindow: true,

  watchSize(tell) {
    const { windowWidth, windowHeight } = runtime.getSystemInfoSync();
    tell(windowWidth, windowHeight);
  },

  place(_canvas, place) {
    frame = place;
  },

  listen({ touches, width }: Stage) {
    const passTo =
      (pass: (id: number, x: number, y: number) => void) =>
      ({ changedTouches }: TouchesEvent) => {
        const scale = width / frame.width;
        for (const { identifier, clientX, clientY } of changedTouches)
          pass.call(touches, identifier, (clientX - frame.left) * scale, (clientY - frame.top) * scale);
      };
    runtime.onTouchStart(passTo(touches.down));
    runtime.onTouchMove(passTo(touches.move));
    runtime.onTouchEnd(passTo(touches.up));
    runtime.onTouchCancel(passTo(touches.cancel));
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
