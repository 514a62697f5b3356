/*
 * Draws one arm of a person from three points, the shoulder, the elbow and the hand. arm() works
 * out the side of the body and a ruler along the forearm, and passes them to the painter of the
 * chosen sleeve, which adds its shapes to a shared sketch. A held thing and then the hand go on
 * top, so the fingers close over what they hold. Coordinates grow to the right and downwards, and
 * multiplying by the side mirrors shapes between left and right.
 */
import type { PersonLook } from "../cast";
import { ellipse, INK, mix, Sketch } from "../sketch";

export type Point = [number, number];

/**
 * The three points share one coordinate system, with the middle of the body at x 0.
 */
export interface Arm {
  /**
   * The sign of its x decides which side the arm belongs to.
   */
  shoulder: Point;
  elbow: Point;
  hand: Point;
  /** A fist holds something; a palm is open. */
  palm?: boolean;
}

export type Sleeve = "wide" | "puff" | "tight" | "plate" | "bare";

/**
 * One decimal is enough for a path and keeps its text short.
 */
const at = ([x, y]: Point) => `${x.toFixed(1)},${y.toFixed(1)}`;

/** Points along and beside the line from a to b; the side is to the left when looking along it. */
function ruler([ax, ay]: Point, [bx, by]: Point) {
  // With both points in one place the length would be 0 and the division would give NaN. A length
  // of 1 instead leaves the direction at (0, 0), so every measured point falls on a.
  const length = Math.hypot(bx - ax, by - ay) || 1;
  const [dx, dy] = [(bx - ax) / length, (by - ay) / length];
  return {
    length,
    angle: (Math.atan2(dy, dx) * 180) / Math.PI,
    // "along" is a share of the length, "side" a distance in picture units. From (0, 0) to (30,
    // 40) the length is 50, and at(0.5, 10) gives (15 + 8, 20 - 6), that is (23, 14).
    at: (along: number, side: number): Point => [
      ax + dx * along * length + dy * side,
      ay + dy * along * length - dx * side,
    ],
  };
}

/**
 * Both shapes are drawn around (0, 0) with the fingers to the right, so an angle of 0 points right
 * and positive degrees turn clockwise.
 */
export function hand(skin: string, [x, y]: Point, angle: number, palm = false): Sketch {
  const line = mix(skin, "#8a3a42", 0.55);
  const sketch = new Sketch(4);
  if (palm)
    sketch
      .fill(
        "M-9,-8Q3,-13 13,-10L29,-13Q35,-11 31,-6L35,-4Q38,1 32,2L33,5Q33,9 27,8L25,11Q20,14 12,12L3,12Q-9,12 -9,-8Z",
        skin,
      )
      .fill("M0,-9Q2,-21 10,-22Q15,-19 12,-9Z", skin)
      .line("M17,-4L30,-6M17,2L31,2M16,7L26,8", line, 1.5);
  else
    sketch
      .fill("M-11,-9Q-4,-14 6,-12Q13,-11 12,-6Q15,-3 12,1Q14,5 10,7Q9,12 1,12Q-9,13 -12,6Q-14,-2 -11,-9Z", skin)
      .line("M11,-5L2,-5M12,1L2,1M10,7L2,6.5", line, 1.6)
      .inside("M-10,-8Q-2,-13 3,-8Q4,-3 -3,-2Q-8,-1 -10,-8Z", mix(skin, "#ffffff", 0.12), 0.4);
  // The hand is finished first and then placed as a whole, so its lines turn with it.
  return new Sketch(4).add(sketch, `translate(${x} ${y}) rotate(${angle.toFixed(0)})`);
}

/** An arm that is being drawn. */
interface Limb {
  /**
   * The sleeve painters return nothing; they add to this sketch, and the order of their calls
   * decides what covers what.
   */
  sketch: Sketch;
  look: PersonLook;
  shoulder: Point;
  elbow: Point;
  wrist: Point;
  /**
   * Runs from the elbow to the wrist, so 0 is the elbow and 1 the wrist.
   */
  lower: ReturnType<typeof ruler>;
  /** 1 on the right of the picture, -1 on the left. */
  side: number;
  /** The colour of its folds. */
  fold: string;
}

/**
 * The elbow is the control point of the curve, so the arm bends softly past it without touching
 * it. It stops at 92 percent of the forearm, where the hand takes over.
 */
function tube({ sketch, shoulder, elbow, lower }: Limb, color: string, width: number): void {
  sketch.cord(`M${at(shoulder)}Q${at(elbow)} ${at(lower.at(0.35, 0))}L${at(lower.at(0.92, 0))}`, color, width);
}

/**
 * The width counts from the middle line to one edge, and the wrist end is narrowed to 86 percent:
 * 14 makes a cuff 28 wide near the elbow and about 24 near the wrist.
 */
function band({ sketch, lower }: Limb, from: number, to: number, width: number, color: string): void {
  sketch.fill(
    `M${at(lower.at(from, width))}L${at(lower.at(to, width * 0.86))}L${at(lower.at(to, -width * 0.86))}L${at(lower.at(from, -width))}Z`,
    color,
  );
}

function tightSleeve(limb: Limb): void {
  const { sketch, look, lower } = limb;
  const [main, second, accent] = look.colors;
  tube(limb, main, 24);
  // Wider than the tube of 24 beneath, so the cuff hides the sleeve there. The two closing lines
  // below end at 14 and 12 to match its tapered edges.
  band(limb, 0.42, 0.9, 14, mix(accent, INK, 0.12));
  sketch
    .line(
      `M${at(lower.at(0.5, 12))}L${at(lower.at(0.82, -11))}M${at(lower.at(0.5, -12))}L${at(lower.at(0.82, 11))}`,
      second,
      2.6,
    )
    .line(
      `M${at(lower.at(0.42, 14))}L${at(lower.at(0.42, -14))}M${at(lower.at(0.9, 12))}L${at(lower.at(0.9, -12))}`,
      second,
      3.4,
    );
}

function plateSleeve(limb: Limb): void {
  const { sketch, look, shoulder, lower, side } = limb;
  const [main, second, accent] = look.colors;
  // The cloth is darkened so that the plates in the main colour stand out from it.
  tube(limb, mix(main, INK, 0.2), 24);
  band(limb, 0.3, 0.94, 16, main);
  sketch
    .inside(
      `M${at(lower.at(0.36, 7))}L${at(lower.at(0.88, 5))}L${at(lower.at(0.88, -5))}L${at(lower.at(0.36, -7))}Z`,
      second,
    )
    .line(
      `M${at(lower.at(0.3, 16))}L${at(lower.at(0.3, -16))}M${at(lower.at(0.94, 13))}L${at(lower.at(0.94, -13))}`,
      second,
      4,
    );
  const [x, y] = shoulder;
  // Three shoulder plates from top to bottom, each about 12 lower and reaching less far out: 27,
  // 24, then 20. Later ones overlap the lower edge of the one before.
  for (const [i, r] of [27, 24, 20].entries()) {
    const plate = `M${x - side * 17},${y - 16 + i * 13}Q${x + side * 8},${y - 34 + i * 14} ${x + side * r},${y + 4 + i * 12}Q${x + side * 10},${y + 17 + i * 11} ${x - side * 16},${y + 8 + i * 12}Z`;
    // The colours alternate: second, main, second.
    if (i === 0) sketch.fill(plate, second);
    else sketch.fill(plate, i === 1 ? main : second);
    // Retraces just the lower edge of the plate as a bright rim.
    sketch.line(
      `M${x + side * r},${y + 4 + i * 12}Q${x + side * 10},${y + 17 + i * 11} ${x - side * 16},${y + 8 + i * 12}`,
      mix(second, "#ffffff", 0.45),
      2,
    );
  }
  // Comes after the loop, or the plates would cover the stud.
  sketch.fill(ellipse(x + side * 2, y - 5, 6), accent);
}

/** The sleeve slides back from the wrist and hangs below the elbow. */
function raisedSleeve({ sketch, look, shoulder, elbow, lower, side, fold }: Limb): void {
  const [main, second] = look.colors;
  // The two edges of the sleeve's opening, halfway along the forearm and 17 to either side of it.
  const [a, b] = [lower.at(0.5, 17), lower.at(0.5, -17)];
  // Inner is the edge nearer to the body. Multiplying by the side lets one comparison serve both
  // arms: on the left, -60 and -80 become 60 and 80, and -60 is inner.
  const [inner, outer] = a[0] * side < b[0] * side ? [a, b] : [b, a];
  // The lowest point of the hanging cloth, 62 below the elbow and slightly outwards.
  const tip: Point = [elbow[0] + side * 14, elbow[1] + 62];
  // The whole forearm goes under the sleeve first, so no gap shows at the elbow.
  sketch.cord(`M${at(elbow)}L${at(lower.at(0.92, 0))}`, look.skin, 15);
  sketch
    .cord(`M${at(shoulder)}L${at(elbow)}`, main, 29)
    .fill(
      `M${at(inner)}L${at(outer)}Q${at([outer[0] + side * 9, elbow[1] + 12])} ${at(tip)}Q${at([elbow[0] - side * 6, elbow[1] + 44])} ${at([elbow[0] - side * 14, elbow[1] + 8])}Z`,
      main,
    )
    .inside(
      `M${at(inner)}Q${at([lower.at(0.62, 0)[0], lower.at(0.62, 0)[1]])} ${at(outer)}Q${at([lower.at(0.3, 0)[0], lower.at(0.3, 0)[1]])} ${at(inner)}Z`,
      mix(second, INK, 0.35),
    )
    .line(
      `M${at(inner)}Q${at(lower.at(0.3, 0))} ${at(outer)}Q${at([outer[0] + side * 7, elbow[1] + 12])} ${at(tip)}`,
      second,
      5,
    )
    .line(
      `M${at([elbow[0] + side * 2, elbow[1] - 2])}Q${at([elbow[0] + side * 8, elbow[1] + 20])} ${at([tip[0] - side * 5, tip[1] - 14])}`,
      fold,
      2.2,
    );
  // The part beyond the opening is drawn once more on top, because the dark lining has covered it;
  // now the wrist seems to come out of the sleeve.
  sketch.cord(`M${at(lower.at(0.56, 0))}L${at(lower.at(0.92, 0))}`, look.skin, 15);
}

function wideSleeve(limb: Limb): void {
  const { sketch, look, shoulder, elbow, wrist, lower, side, fold } = limb;
  // A hand more than 16 above the elbow needs the other drawing, as cloth would slide down such an
  // arm. With the elbow at y 60, a wrist at 43 is raised and one at 44 is not.
  if (wrist[1] < elbow[1] - 16) {
    raisedSleeve(limb);
    return;
  }
  const [main, second, accent] = look.colors;
  // Longer forearms get a deeper sleeve: a length of 50 gives 58.5.
  const fall = 46 + lower.length * 0.25;
  const cuff = lower.at(0.94, side * 13);
  const under = lower.at(0.94, -side * 13);
  // Which edge of the cuff is higher depends on the direction of the arm, so they are sorted by
  // height; the cloth hangs from the upper one.
  const [top, low] = cuff[1] < under[1] ? [cuff, under] : [under, cuff];
  // With the elbow at (40, 50) and the wrist at (70, 90), low is (57.8, 95.4) and the tip lands at
  // (53, 153.9). Taking the lower of cuff and elbow keeps the tip below both, also when the
  // forearm points slightly up.
  const tip: Point = [low[0] - (wrist[0] - elbow[0]) * 0.16, Math.max(low[1], elbow[1]) + fall];
  const back: Point = [elbow[0] - side * 3, elbow[1] + 17];
  // Runs from above the elbow to the cuff, down to the tip and back under the elbow.
  const drape = `M${at([elbow[0], elbow[1] - 15])}L${at(top)}Q${at([top[0] + side * 7, (top[1] + tip[1]) / 2])} ${at(tip)}Q${at([(tip[0] + back[0]) / 2 + side * 2, tip[1] - 8])} ${at(back)}Z`;
  sketch.cord(`M${at(shoulder)}Q${at(elbow)} ${at(lower.at(0.4, 0))}`, main, 29).fill(drape, main);
  // Shares its outer curve with the drape and returns on a curve bent the other way, which leaves
  // a narrow lens: the mouth of the sleeve.
  const inner = `M${at(top)}Q${at([top[0] + side * 7, (top[1] + tip[1]) / 2])} ${at(tip)}Q${at([top[0] - side * 7, (top[1] + tip[1]) / 2])} ${at(top)}Z`;
  sketch
    .inside(inner, mix(second, INK, 0.25))
    .line(`M${at(top)}Q${at([top[0] - side * 7, (top[1] + tip[1]) / 2])} ${at(tip)}`, second, 7)
    .line(
      `M${at([top[0] - side * 4, top[1] + 3])}Q${at([top[0] - side * 13, (top[1] + tip[1]) / 2])} ${at([tip[0] - side * 6, tip[1] - 5])}`,
      accent,
      2.2,
    )
    .line(
      `M${at([elbow[0] + side * 4, elbow[1] + 2])}Q${at([(elbow[0] + tip[0]) / 2, elbow[1] + 18])} ${at([(tip[0] + back[0]) / 2 + side * 4, tip[1] - 14])}M${at([elbow[0] - side * 6, elbow[1] - 8])}L${at([elbow[0] - side * 16, elbow[1] - 18])}`,
      fold,
      2.2,
    );
}

/**
 * Two thin bands near the wrist, at 78 and 86 percent of the forearm, take the third colour.
 */
function bareArm(limb: Limb): void {
  const { sketch, look, lower } = limb;
  tube(limb, look.skin, 17);
  sketch.line(
    `M${at(lower.at(0.78, 8))}L${at(lower.at(0.78, -8))}M${at(lower.at(0.86, 8))}L${at(lower.at(0.86, -8))}`,
    look.colors[2],
    3.4,
  );
}

function puffSleeve(limb: Limb): void {
  const { sketch, look, shoulder, side, fold } = limb;
  const [main, second] = look.colors;
  // The arm has to be there first, because the puff then covers its upper end.
  bareArm(limb);
  // The middle of the puff, a little outwards and below the shoulder.
  const [x, y] = [shoulder[0] + side * 5, shoulder[1] + 9];
  sketch
    .fill(
      `M${x - side * 20},${y - 14}Q${x},${y - 30} ${x + side * 20},${y - 10}Q${x + side * 30},${y + 10} ${x + side * 18},${y + 24}Q${x},${y + 32} ${x - side * 14},${y + 20}Z`,
      main,
    )
    .line(`M${x + side * 18},${y + 24}Q${x},${y + 32} ${x - side * 14},${y + 20}`, second, 6)
    .line(
      `M${x - side * 8},${y - 12}Q${x + side * 2},${y + 4} ${x - side * 2},${y + 18}M${x + side * 6},${y - 16}Q${x + side * 14},${y} ${x + side * 9},${y + 16}`,
      fold,
      2,
    );
}

/**
 * The Record type makes the compiler ask for a painter when a new sleeve is added to the union.
 */
const SLEEVES: Record<Sleeve, (limb: Limb) => void> = {
  wide: wideSleeve,
  puff: puffSleeve,
  tight: tightSleeve,
  plate: plateSleeve,
  bare: bareArm,
};

/** One arm in its sleeve. What the hand holds lies between the arm and the fingers, so it is handed in. */
export function arm(
  look: PersonLook,
  { shoulder, elbow, hand: wrist, palm }: Arm,
  sleeve: Sleeve,
  grip = 0,
  held?: Sketch,
): Sketch {
  const lower = ruler(elbow, wrist);
  const sketch = new Sketch(4);
  // A shoulder exactly at 0 counts as right. A side of 0 would cancel the sideways offsets and
  // flatten the sleeve.
  const side = Math.sign(shoulder[0]) || 1;
  // Folds use the main colour darkened towards the ink, so they fit whatever the person wears.
  SLEEVES[sleeve]({ sketch, look, shoulder, elbow, wrist, lower, side, fold: mix(look.colors[0], INK, 0.42) });
  if (held) sketch.add(held);
  // An open palm continues the direction of the forearm, and grip has no effect on it. A fist
  // turns by grip, in degrees, so that it can match the thing it holds.
  return sketch.add(hand(look.skin, wrist, palm ? lower.angle : grip, palm));
}
