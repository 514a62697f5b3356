/** What an emitter reads of its ".plist": seconds, pixels and degrees; y points down, angle 0 to the right. */
const DEFAULTS = {
  maxParticles: 50,
  particleLifespan: 1,
  particleLifespanVariance: 0,
  sourcePositionx: 0,
  sourcePositiony: 0,
  sourcePositionVariancex: 0,
  sourcePositionVariancey: 0,
  angle: 0,
  angleVariance: 0,
  speed: 0,
  speedVariance: 0,
  gravityx: 0,
  gravityy: 0,
  radialAcceleration: 0,
  radialAccelVariance: 0,
  tangentialAcceleration: 0,
  tangentialAccelVariance: 0,
  startParticleSize: 16,
  startParticleSizeVariance: 0,
  finishParticleSize: 16,
  finishParticleSizeVariance: 0,
  rotationStart: 0,
  rotationStartVariance: 0,
  rotationEnd: 0,
  rotationEndVariance: 0,
  startColorRed: 1,
  startColorGreen: 1,
  startColorBlue: 1,
  startColorAlpha: 1,
  startColorVarianceRed: 0,
  startColorVarianceGreen: 0,
  startColorVarianceBlue: 0,
  startColorVarianceAlpha: 0,
  finishColorRed: 1,
  finishColorGreen: 1,
  finishColorBlue: 1,
  finishColorAlpha: 0,
  finishColorVarianceRed: 0,
  finishColorVarianceGreen: 0,
  finishColorVarianceBlue: 0,
  finishColorVarianceAlpha: 0,
  /** 1 adds light, as the graphics interface numbers it. */
  blendFuncDestination: 771,
};

export type ParticleConfig = typeof DEFAULTS;

/** Reads the numbers of a flat XML property list. */
export function readParticleConfig(plist: string): ParticleConfig {
  const config: ParticleConfig = { ...DEFAULTS };
  for (const [, key, value] of plist.matchAll(/<key>\s*([^<]+?)\s*<\/key>\s*<(?:real|integer)>([^<]*)</g)) {
    if (key in config && Number.isFinite(Number(value))) config[key as keyof ParticleConfig] = Number(value);
  }
  return config;
}
