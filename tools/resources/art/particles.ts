/*
 * Pairs small pictures with the numbers that move them, and turns each pair into a particle effect
 * of two files: a PNG and a plist under the same path. A few base sets of numbers are spread into
 * variants, where a later key replaces an earlier one. Both exports walk the same list, so a new
 * entry there gets its picture and its settings together.
 */
import type { Output } from "../output";
import { drop, glow, leaf, petal, spark } from "./effects/pieces";
import type { Air } from "./journey/chapters";
import type { Frame, Picture } from "./raster";

interface Emitter {
  /**
   * Without an extension, since both files add their own.
   */
  path: string;
  piece: Frame;
  /**
   * Keys go into the plist as they stand, so their spelling, such as sourcePositionVariancex, must
   * be kept.
   */
  values: Record<string, number>;
}

const rise = {
  angle: 270,
  angleVariance: 20,
  speed: 180,
  speedVariance: 60,
  maxParticles: 40,
  particleLifespan: 1.1,
  particleLifespanVariance: 0.4,
  sourcePositionVariancex: 110,
  sourcePositionVariancey: 30,
  startParticleSize: 34,
  startParticleSizeVariance: 12,
  finishParticleSize: 6,
  blendFuncDestination: 1,
};
/**
 * Also the base of falling and, through it, of snow: a change here reaches the maps too.
 */
const drift = {
  angle: 105,
  angleVariance: 14,
  speed: 90,
  speedVariance: 30,
  maxParticles: 26,
  particleLifespan: 9,
  particleLifespanVariance: 2,
  sourcePositionVariancex: 420,
  startParticleSize: 26,
  startParticleSizeVariance: 10,
  finishParticleSize: 22,
  rotationStartVariance: 180,
  rotationEnd: 260,
  rotationEndVariance: 180,
  tangentialAccelVariance: 6,
  finishColorAlpha: 0.4,
};
/**
 * No angle is given: a variance of 180 to either side already covers the full circle.
 */
const scatter = {
  angleVariance: 180,
  speed: 260,
  speedVariance: 120,
  maxParticles: 60,
  particleLifespan: 1,
  particleLifespanVariance: 0.3,
  sourcePositionVariancex: 20,
  sourcePositionVariancey: 20,
  startParticleSize: 30,
  startParticleSizeVariance: 14,
  finishParticleSize: 4,
  gravityy: 120,
  blendFuncDestination: 1,
};

/** What moves over the maps of the chapters: it falls from above, or glows up anywhere. */
const falling = { ...drift, sourcePositiony: -20, speed: 110, particleLifespan: 14, particleLifespanVariance: 3 };
/**
 * Sizes start at 13 but keep drift's variance of 10, so flakes range from 3 to 23.
 */
const snow = { ...falling, maxParticles: 60, startParticleSize: 13, finishParticleSize: 11, rotationEnd: 0 };
/**
 * Speed times lifespan is 1300 * 1.2 = 1560, about as far as falling goes with 110 * 14 = 1540,
 * but in a fraction of the time.
 */
const rain = {
  angle: 100,
  angleVariance: 1,
  speed: 1300,
  speedVariance: 200,
  maxParticles: 44,
  particleLifespan: 1.2,
  sourcePositiony: -40,
  sourcePositionVariancex: 560,
  startParticleSize: 20,
  startParticleSizeVariance: 6,
  finishParticleSize: 20,
  startColorAlpha: 0.5,
  finishColorAlpha: 0.4,
};
/**
 * Starts between 180 and 1420 in height (800 ± 620), and grows from 3 to about 40 instead of
 * shrinking.
 */
const glowing = {
  angle: 270,
  angleVariance: 30,
  speed: 26,
  speedVariance: 14,
  maxParticles: 26,
  particleLifespan: 6,
  particleLifespanVariance: 2,
  sourcePositiony: 800,
  sourcePositionVariancex: 380,
  sourcePositionVariancey: 620,
  tangentialAccelVariance: 8,
  startParticleSize: 3,
  finishParticleSize: 40,
  finishParticleSizeVariance: 14,
  blendFuncDestination: 1,
};
/**
 * The Record type demands an entry for every Air. The key becomes the end of the file name, so the
 * path is left out here.
 */
const airs: Record<Air, Omit<Emitter, "path">> = {
  lanterns: { piece: glow("#ffb050"), values: glowing },
  leaves: { piece: leaf("#cfe88a"), values: falling },
  rain: { piece: drop("#dcefff"), values: rain },
  embers: { piece: glow("#ff7a3a"), values: { ...glowing, speed: 90, maxParticles: 40, finishParticleSize: 24 } },
  snow: { piece: glow("#ffffff"), values: snow },
  spray: { piece: spark("#ffffff"), values: { ...glowing, speed: 8, finishParticleSize: 26 } },
  lightning: { piece: drop("#c8ccff"), values: rain },
  clouds: { piece: petal("#ffc0d4"), values: falling },
  wisps: { piece: glow("#8fd0ff"), values: glowing },
  lights: { piece: glow("#ffc86a"), values: { ...glowing, speed: 60, maxParticles: 36 } },
};

const emitters: Emitter[] = [
  ...Object.entries(airs).map(([name, air]) => ({ path: `assets/particle/air_${name}`, ...air })),
  { path: "assets/particle/ui_petal", piece: petal("#ffb0c8"), values: drift },
  {
    path: "assets/particle/ui_effect_challenge_lizi",
    piece: glow("#ff9a4a"),
    values: { ...rise, particleLifespan: 4, speed: 70, maxParticles: 30, sourcePositionVariancex: 360 },
  },
  {
    path: "assets/particle/ui_effect_challenge_lizi02",
    piece: spark("#ffd98a"),
    values: { ...rise, particleLifespan: 3.4, speed: 90, maxParticles: 22, sourcePositionVariancex: 360 },
  },
  { path: "assets/particle/ui_effect_summon01", piece: spark("#d8b4ff"), values: scatter },
  {
    path: "assets/particle/ui_effect_summon_lizi",
    piece: glow("#c08cff"),
    values: { ...scatter, speed: 420, startParticleSize: 44 },
  },
  { path: "assets/particle/ui_shengji01", piece: glow("#ffd070"), values: rise },
  { path: "assets/particle/ui_shengji02", piece: spark("#fff0b0"), values: { ...rise, speed: 240 } },
  {
    path: "assets/particle/ui_shengji03",
    piece: leaf("#8fe0a0"),
    values: { ...rise, blendFuncDestination: 771, maxParticles: 18, rotationEnd: 260, rotationEndVariance: 120 },
  },
];

/**
 * Scale and trueColor come after the piece, so they win over its own.
 */
export const particlePictures = (): Picture[] =>
  emitters.map(({ path, piece }) => ({ path: `${path}.png`, ...piece, scale: 1, trueColor: true }));

export async function writeEmitters(out: Output): Promise<void> {
  // One write at a time; if one fails, the rest are not written.
  for (const { path, values } of emitters) {
    // A setting that a set lacks is left out of the plist, not written as zero.
    const entries = Object.entries(values).map(([key, value]) => `<key>${key}</key><real>${value}</real>`);
    await out.write(
      `${path}.plist`,
      `<?xml version="1.0" encoding="UTF-8"?>\n<plist version="1.0"><dict>\n${entries.join("\n")}\n</dict></plist>\n`,
    );
  }
}
