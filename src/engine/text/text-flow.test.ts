/*
 * Checks where flowText breaks lines, how it shortens a text to a line limit and how high the
 * result is. linesOf flows a text and joins the pieces of a line with "|", so an expected string
 * shows both the breaks and where one run ends and the next begins.
 */
import { describe, expect, it } from "vitest";
import { flowText } from "./text-flow";
import type { TextRun, TextStyle } from "./text-run";

const style: TextStyle = {
  font: "sans-serif",
  size: 10,
  color: "#fff",
  bold: false,
  italic: false,
  stroke: 0,
  strokeColor: "#000",
};

/** In tests a Chinese character is 10 wide, any other 5. */
function linesOf(text: string | TextRun[], width: number, maxLines = 0): string[] {
  const runs = typeof text === "string" ? [{ text }] : text;
  const { lines } = flowText(runs, style, { width, lineSpacing: 0, maxLines });
  return lines.map((line) => line.pieces.map((piece) => piece.text).join("|"));
}

describe("line breaks", () => {
  it.each([
    ["Chinese between any two characters", "一二三四五", 30, ["一二三", "四五"]],
    ["no line begins with a closing mark", "一二三，四五", 30, ["一二", "三，四", "五"]],
    ["no line ends with an opening mark", "一二（三四）", 30, ["一二", "（三", "四）"]],
    ["Latin words stay whole", "好 Wednesday 见", 50, ["好", "Wednesday", "见"]],
    ["numbers stay whole", "共有1,250.5金", 50, ["共有", "1,250.5金"]],
    ["a word wider than the label is cut", "abcdefgh", 20, ["abcd", "efgh"]],
    ["marks that turn the writing around have no say", "一\u202e二三", 100, ["一二三"]],
    ["line feeds, also empty lines", "一\n\n二\r\n三", 100, ["一", "", "二", "三"]],
  ])("%s", (_, text, width, lines) => {
    expect(linesOf(text, width)).toEqual(lines);
  });

  it("doesn't break a word that changes its colour inside", () => {
    const runs = [{ text: "一二三 Wed" }, { text: "nesday", color: "#f00" }];
    // "d" and "n" are both word characters, so the word of 45 spans two runs and moves down whole:
    // 35 + 45 is over 60.
    expect(linesOf(runs, 60)).toEqual(["一二三", "Wed|nesday"]);
  });

  it("ends the last allowed line in an ellipsis that fits", () => {
    // Four characters fit on a line; the second line gives up 八 for the ellipsis, and 九 is dropped
    // with the third.
    expect(linesOf("一二三四五六七八九", 40, 2)).toEqual(["一二三四", "五六七…"]);
    expect(linesOf("一二三四", 40, 1)).toEqual(["一二三四"]);
  });
});

it("gives a line the height of its largest font, and an empty text none", () => {
  const { lines, height } = flowText([{ text: "a\n" }, { text: "b", size: 20 }], style, {
    width: Number.POSITIVE_INFINITY,
    lineSpacing: 4,
    maxLines: 0,
  });
  // ceil(10 × 1.25) = 13 and ceil(20 × 1.25) = 25.
  expect(lines.map((line) => line.height)).toEqual([13, 25]);
  expect(height).toBe(13 + 4 + 25);
  // There is no line, so the spacing taken off at the end would give -4; the height stops at 0.
  expect(flowText([{ text: "" }], style, { width: 100, lineSpacing: 4, maxLines: 0 }).height).toBe(0);
});
