import { expect, test } from "vitest";
import { play, soundFile } from "./synth";

/** As browsers read the companded byte. */
function expand(byte: number): number {
  const value = ~byte & 255;
  const size = ((((value & 15) << 3) + 132) << ((value >> 4) & 7)) - 132;
  return (value & 128 ? -size : size) / 32768;
}

test("what a sound file holds is what was played", () => {
  const samples = Float32Array.from({ length: 999 }, (_, i) => Math.sin(i / 9) * (i / 1000));
  const file = soundFile(samples, 16000);
  expect(file.readUInt32LE(4)).toBe(file.length - 8);
  expect(file.readUInt32LE(54)).toBe(999);
  const worst = Math.max(...samples.map((sample, i) => Math.abs(expand(file[58 + i]) - sample)));
  expect(worst).toBeLessThan(0.02);
});

test("a loop carries its last note over into its beginning", () => {
  const beginning = (loop: boolean) =>
    Math.max(
      ...play([["bell", 0.9, 440, 0.5, 1]], { length: 1, rate: 8000, loop, room: 0 })
        .subarray(0, 800)
        .map(Math.abs),
    );
  expect(beginning(true)).toBeGreaterThan(0.2);
  expect(beginning(false)).toBe(0);
});
