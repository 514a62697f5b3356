import sharp from "sharp";
import { expect, it } from "vitest";
import type { Expected } from "../src/engine/testing/drawing";
import { openPage } from "./browser";

it("pictures, grey, clips and snapshots look as they should", async () => {
  const tab = await openPage("src/engine/testing/drawing.html", { deviceScaleFactor: 2 });
  await tab.waitForFunction(() => "expected" in window);
  const expected = await tab.evaluate(() => (window as unknown as { expected: Expected[] }).expected);
  const { data, info } = await sharp(await tab.screenshot())
    .raw()
    .toBuffer({ resolveWithObject: true });
  const colorAt = (x: number, y: number) => {
    const start = (Math.round(y) * info.width + Math.round(x)) * info.channels;
    return `#${data.subarray(start, start + 3).toString("hex")}`;
  };
  expect(info.width).toBe(720);
  expect(Object.fromEntries(expected.map(({ name, x, y }) => [name, colorAt(x, y)]))).toEqual(
    Object.fromEntries(expected.map(({ name, color }) => [name, color])),
  );
});
