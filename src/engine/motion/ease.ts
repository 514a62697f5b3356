/** Maps progress 0 … 1 to way 0 … 1; may swing beyond. */
export type EaseFunction = (t: number) => number;

/**
 * Runs a curve backwards from its far end, so a slow start becomes a slow finish: with `quad`, 0.5
 * gives 1 - 0.25 = 0.75.
 */
const mirrored =
  (ease: EaseFunction): EaseFunction =>
  (t) =>
    1 - ease(1 - t);

/**
 * Each half is the curve at double pace and half height, the second one mirrored. With `quad`,
 * 0.25 gives 0.125 and 0.75 gives 0.875.
 */
const joined =
  (ease: EaseFunction): EaseFunction =>
  (t) =>
    t < 0.5 ? ease(2 * t) / 2 : 1 - ease(2 - 2 * t) / 2;

const power =
  (exponent: number): EaseFunction =>
  (t) =>
    t ** exponent;

/**
 * Below 0 until t passes overshoot / (overshoot + 1), about 0.63 for 1.70158.
 */
const back =
  (overshoot: number): EaseFunction =>
  (t) =>
    t * t * ((overshoot + 1) * t - overshoot);

/**
 * Both ends are returned as they are, because the swing hasn't quite died out at 0: a period of
 * 0.3 would give about -0.0005.
 */
const elastic =
  (period: number): EaseFunction =>
  (t) =>
    t === 0 || t === 1 ? t : -(2 ** (10 * (t - 1))) * Math.sin(((t - 1 - period / 4) * 2 * Math.PI) / period);

const quad = power(2);
const cubic = power(3);
const quart = power(4);
const sine: EaseFunction = (t) => 1 - Math.cos((t * Math.PI) / 2);
const circ: EaseFunction = (t) => 1 - Math.sqrt(1 - t * t);

/**
 * Four parabolas that touch 1 where they meet; the dips between reach 0.75, 0.9375 and 0.984375.
 */
function bounceOut(t: number): number {
  if (t < 1 / 2.75) return 7.5625 * t * t;
  if (t < 2 / 2.75) return 7.5625 * (t - 1.5 / 2.75) ** 2 + 0.75;
  if (t < 2.5 / 2.75) return 7.5625 * (t - 2.25 / 2.75) ** 2 + 0.9375;
  return 7.5625 * (t - 2.625 / 2.75) ** 2 + 0.984375;
}
const bounce = mirrored(bounceOut);

export const Ease = {
  linear: (t: number): number => t,
  quadIn: quad,
  quadOut: mirrored(quad),
  quadInOut: joined(quad),
  cubicIn: cubic,
  cubicOut: mirrored(cubic),
  cubicInOut: joined(cubic),
  quartIn: quart,
  quartOut: mirrored(quart),
  quartInOut: joined(quart),
  sineIn: sine,
  sineOut: mirrored(sine),
  sineInOut: joined(sine),
  circIn: circ,
  circOut: mirrored(circ),
  circInOut: joined(circ),
  backIn: back(1.70158),
  backOut: mirrored(back(1.70158)),
  backInOut: joined(back(1.70158 * 1.525)),
  bounceIn: bounce,
  bounceOut,
  bounceInOut: joined(bounce),
  elasticIn: elastic(0.3),
  elasticOut: mirrored(elastic(0.3)),
  elasticInOut: joined(elastic(0.45)),
} as const;

export type EaseName = keyof typeof Ease;
