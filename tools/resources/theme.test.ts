/*
 * Holds the real theme to a contrast of more than 4 between the paper and whatever is written on
 * it.
 */
import { describe, expect, test } from "vitest";
import { Color } from "../../src/framework/text/color";
import { contrast, readTheme } from "./theme";

const { colors, inks, labels } = readTheme(new URL("../../resource/theme", import.meta.url).pathname);

describe("on paper", () => {
  test.each(Object.entries(labels).filter(([, style]) => style.onPaper))("%s texts can be read", (_, { color }) => {
    expect(contrast(String(color), colors.paper)).toBeGreaterThan(4);
  });

  const names = Object.entries(Color.ColorKeywords).filter(([name]) => name.startsWith("q_"));
  // Padding restores lost leading zeros: 0x00ff00 prints as "ff00" but is listed as "#00ff00".
  test.each(names)("names of quality %s can be read", (_, color) => {
    const ink = inks?.[`#${color.toString(16).padStart(6, "0")}`];
    expect(contrast(String(ink), colors.paper)).toBeGreaterThan(4);
  });
});
