/*
 * Checks the text helpers with tables of inputs and results, and shows that escaping and filling a
 * template work together.
 */
import { expect, test } from "vitest";
import * as Strings from "./strings";

// In the third row the first pass turns "{0} {1}" into "{1} {1}", and the second fills both with
// "x".
test.each<[text: string | undefined, values: unknown[], result: string]>([
  ["{0}/{1} {0}", [[3, 5]], "3/5 3"],
  ["{0}/{1}", [3], "3/{1}"],
  ["{0} {1}", ["{1}", "x"], "x x"],
  ["{0}", ["$&"], "$&"],
  [undefined, [1], ""],
])("Format(%j, …%j) is %j", (text, values, result) => {
  expect(Strings.Format(text, ...values)).toBe(result);
});

// "a=1;b" splits into three pieces, an odd number, so nothing is returned; "a=" is already too
// short.
test.each([
  ["a=1;b=2;", ["a", "1", "b", "2"]],
  ["a=1;b", []],
  ["a=", []],
  [null, []],
])("ParamsToArray(%j)", (text, pieces) => {
  expect(Strings.ParamsToArray(text)).toEqual(pieces);
});

test("blanks, whitespace and blocked characters", () => {
  expect(Strings.isTrims("a\tb")).toBe(true);
  expect(Strings.Trims(" a\tb ")).toBe("a\tb");
  expect(Strings.Trim("\n a b\f")).toBe("a b");
  expect(Strings.Stripscript('你好!? <b>[1]【2】—“x”\\ #%()+-_."')).toBe('你好!? b12x\\ #%()+-_."');
});

test("a player's name can't add markup or placeholders", () => {
  // Braces are dropped rather than escaped, so the later pass for "{1}" finds only the template's
  // own.
  const name = Strings.escapeText("<font size='99'>{1}&");
  expect(Strings.Format("{0}: {1}", name, "hello")).toBe("&lt;font size='99'&gt;1&amp;: hello");
});
