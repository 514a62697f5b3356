/*
 * Compares single pixels of a screenshot with the colours that the drawn page itself names as
 * expected. After that it takes the WebGL context away, gives it back, and checks a part of the
 * same points again.
 */
import sharp from "sharp";
import { expect, it } from "vitest";
import type { Expected } from "../src/engine/testing/drawing";
import { openPage } from "./browser";

it("pictures, grey, clips and snapshots look as they should, and come back after a lost context", async () => {
  const tab = await openPage("src/engine/testing/drawing.html", { deviceScaleFactor: 2 });
  await tab.waitForFunction(() => "expected" in window);
  const expected = await tab.evaluate(() => (window as unknown as { expected: Expected[] }).expected);
  const check = async (points: Expected[]) => {
    const { data, info } = await sharp(await tab.screenshot())
      .raw()
      .toBuffer({ resolveWithObject: true });
    const colorAt = (x: number, y: number) => {
      // Pixels lie row by row. With 720 to a row and 4 channels, the point (10, 2) starts at (2 *
      // 720 + 10) * 4 = 5800.
      const start = (Math.round(y) * info.width + Math.round(x)) * info.channels;
      return `#${data.subarray(start, start + 3).toString("hex")}`;
    };
    // The points count in pixels of the screenshot: 360 of the page, doubled by the scale factor.
    expect(info.width).toBe(720);
    expect(Object.fromEntries(points.map(({ name, x, y }) => [name, colorAt(x, y)]))).toEqual(
      Object.fromEntries(points.map(({ name, color }) => [name, color])),
    );
  };
  await check(expected);

  // phones do so while the player looks at another app; only snapshots don't come back
  await tab.evaluate(async () => {
    const gl = document.querySelector("canvas")?.getContext("webgl2");
    const context = gl?.getExtension("WEBGL_lose_context");
    // Loss and return are told by events that come after the calls, so each gets a second.
    const pause = () => new Promise((resolve) => setTimeout(resolve, 1000));
    context?.loseContext();
    await pause();
    context?.restoreContext();
    await pause();
  });
  await check(expected.filter(({ name }) => /^text|^large picture|^picture that/.test(name)));
});
