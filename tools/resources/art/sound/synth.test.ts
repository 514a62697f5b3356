/*
 * Plays notes and writes sound data for real, then measures what comes out: peaks, averages, file
 * fields and the strength of a pitch. Nothing is mocked, so a change in the instruments or the
 * levelling can push a result past its bound. Sizes and notation must match exactly, while
 * measured sound has some room.
 */
import { expect, test } from "vitest";
import { readMelody } from "./compose";
import { mp3Loop } from "./mp3";
import { expand, soundFile } from "./sound-file";
import { play } from "./synth";

const dry = { length: 1, rate: 22050, loop: false, room: 0 };

test("what a sound file holds is what was played", () => {
  // An odd count needs one byte of padding: 58 + 999 + 1 makes 1058, so the first size field holds
  // 1050 while the data field keeps 999.
  const samples = Float32Array.from({ length: 999 }, (_, i) => Math.sin(i / 9) * (i / 1000));
  const file = soundFile(samples, 16000);
  expect(file.readUInt32LE(4)).toBe(file.length - 8);
  expect(file.readUInt32LE(54)).toBe(999);
  const worst = Math.max(...samples.map((sample, i) => Math.abs(expand(file[58 + i]) - sample)));
  expect(worst).toBeLessThan(0.04);
});

test("music says where it begins and ends, to the sample", () => {
  const samples = Float32Array.from({ length: 30_001 }, (_, i) => Math.sin(i / 9) / 2);
  const file = mp3Loop(samples);
  const head = 288;
  const frameLength = 216;
  const frames = file.readUInt32BE(13 + 8);
  expect(file.length).toBe(head + frames * frameLength);
  for (let at = head; at < file.length; at += frameLength) expect(file.readUInt16BE(at)).toBe(0xfff3);
  // Three bytes hold two counts of twelve bits, what to cut from the two ends.
  const cut = file.readUIntBE(13 + 141, 3);
  expect(frames * 576 - (cut >> 12) - (cut & 4095)).toBe(samples.length);
});

test("a loop carries its last note over into its beginning", () => {
  // The bell starts at 0.9 in a mix of one second, so it reaches the first 2000 samples only by
  // wrapping round.
  const beginning = (loop: boolean) =>
    Math.max(
      ...play([["bell", 0.9, 440, 0.5, 1]], { ...dry, loop })
        .subarray(0, 2000)
        .map(Math.abs),
    );
  expect(beginning(true)).toBeGreaterThan(0.05);
  expect(beginning(false)).toBe(0);
});

test.each([110, 440, 1175])("a string of %d hertz is in tune", (pitch) => {
  const samples = play([["zither", 0, pitch, 0.8, 1]], dry);
  // Summing against both cosine and sine makes the phase of the string irrelevant.
  const strength = (cents: number) => {
    const turn = (2 * Math.PI * pitch * 2 ** (cents / 1200)) / dry.rate;
    const sum = [0, 0];
    for (const [i, sample] of samples.entries()) {
      sum[0] += sample * Math.cos(i * turn);
      sum[1] += sample * Math.sin(i * turn);
    }
    return Math.hypot(...sum);
  };
  const offers = [-30, -20, -10, 0, 10, 20, 30];
  expect(Math.abs(offers.sort((a, b) => strength(b) - strength(a))[0])).toBeLessThan(11);
});

test("music is softer than effects, and nothing is cut off", () => {
  const loudness = (loop: boolean) => {
    const samples = play([["flute", 0, 440, 1, 1]], { ...dry, loop });
    expect(Math.max(...samples)).toBeLessThan(0.96);
    return Math.sqrt(samples.reduce((sum, sample) => sum + sample ** 2, 0) / samples.length);
  };
  // For one second the levels aimed at are -23 and -15 decibels, a ratio near 0.4.
  expect(loudness(true)).toBeLessThan(loudness(false) / 2);
});

test("numbered notation gives octaves, lengths and rests, and counts its bars", () => {
  expect(readMelody(["1- 5, 0 | 3'---"], 4)).toEqual([
    { at: 0, length: 2, degree: 1 },
    { at: 2, length: 1, degree: -2 },
    { at: 3, length: 1, degree: 0 },
    { at: 4, length: 4, degree: 10 },
  ]);
  expect(() => readMelody(["1- 2 | 3---"], 4)).toThrow("has 3 eighths in place of 4");
});
