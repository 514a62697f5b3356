/*
 * Flows and draws three runs into a fake context that notes the fill colour at each fillText, so
 * colours can be checked without a canvas.
 */
import { expect, test } from "vitest";
import { drawText } from "./draw-text";
import { flowText } from "./text-flow";
import { inks, type TextRun, type TextStyle } from "./text-run";

test("a name in the colour of its quality is drawn in ink on paper, unless it has an outline", () => {
  inks.set("#ffa70e", "#bf5f0c");
  const style: TextStyle = {
    ...{ font: "", size: 10, color: 0xffa70e, bold: false, italic: false },
    stroke: 0,
    strokeColor: 0,
  };
  // "a" takes the style's colour, which has an ink; "b" has a colour of its own without one; "c"
  // shares the style's colour but is outlined. On paper only "a" changes.
  const runs: TextRun[] = [{ text: "a" }, { text: "b", color: "#123456" }, { text: "c", stroke: 2 }];
  const colorsOf = (onPaper: boolean) => {
    const drawn: string[] = [];
    const context = {
      fillText: () => drawn.push(context.fillStyle),
      strokeText() {},
    } as unknown as CanvasRenderingContext2D & {
      fillStyle: string;
    };
    const flow = flowText(runs, style, { width: 100, lineSpacing: 0, maxLines: 0 });
    drawText(context, flow, { ...style, onPaper }, "left", 0);
    return drawn;
  };
  expect(colorsOf(true)).toEqual(["#bf5f0c", "#123456", "#ffa70e"]);
  expect(colorsOf(false)).toEqual(["#ffa70e", "#123456", "#ffa70e"]);
});
