/*
 * Checks how colours are read from text and numbers, and that the HSL conversion can be undone.
 */
import { expect, test } from "vitest";
import { Color } from "./color";

test.each([
  ["#8FED63", "8fed63"],
  ["#fa0", "ffaa00"],
  ["q_orange", "ffa70e"],
  ["nosuchword", "000000"],
  ["two words", "ffffff"],
  [0x123456, "123456"],
])("%s is read as %s", (value, hex) => {
  expect(new Color(value).getHexString()).toBe(hex);
});

test("hue, saturation and lightness lead back to the colour", () => {
  for (const hex of Object.values(Color.ColorKeywords)) {
    const { h, s, l } = new Color(hex).getHSL();
    const [r, g, b] = new Color(0).setHSL(h, s, l).getRGB();
    // getHex cuts fractions off, so a component that rounding left a hair too low would lose a
    // whole step.
    expect(new Color([r + 1e-9, g + 1e-9, b + 1e-9]).getHex()).toBe(hex);
  }
});
