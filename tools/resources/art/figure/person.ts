/*
 * Draws a person by layering a costume, limbs, a face and pieces of gear chosen by name in the
 * look. `person` makes a sketch for each bone and lists them from back to front; the costume
 * supplies torso, skirt, sleeve width and trouser colour, while the limb functions work from the
 * joints. The sketches stay in figure coordinates, and the joints returned with them say where
 * each part turns.
 */
import type { PersonLook } from "../cast";
import { ellipse, INK, mix, Sketch } from "../sketch";
import { face } from "./face";
import type { BoneName, Figure } from "./figure";
import { backs, locks, tails, tops } from "./gear";
import { weapons } from "./weapons";

/**
 * Shared by the persons drawn here and returned without a copy, so callers must not change it.
 * Arms, hands and the weapon are drawn from these points and follow a moved joint; `leg` gets its
 * x as a plain 13 or -13, which must be kept equal to the leg joints.
 */
const JOINTS: Figure["joints"] = {
  root: [0, 0],
  hips: [0, -76],
  torso: [0, -84],
  head: [0, -138],
  locks: [-6, -214],
  back: [0, -118],
  tail: [-12, -64],
  skirt: [0, -86],
  nearArm: [-25, -124],
  nearHand: [-40, -98],
  farArm: [25, -124],
  farHand: [42, -102],
  weapon: [58, -88],
  nearLeg: [-13, -60],
  farLeg: [13, -60],
};

/**
 * `torso` and `skirt` draw into the sketch they are handed and return nothing. Without a `skirt`
 * that sketch stays empty and `person` drops the part.
 */
interface Costume {
  torso(sketch: Sketch, colors: PersonLook["colors"]): void;
  skirt?(sketch: Sketch, colors: PersonLook["colors"]): void;
  /** Width of the sleeve at the wrist. */
  sleeve: number;
  /**
   * Picks the cloth in `leg`. "skin" means bare legs and also leaves the boots in the plain accent
   * colour instead of a darker one.
   */
  trousers: "main" | "second" | "skin" | "dark";
}

/**
 * Reaches down to about y = -74, while the skirts begin near y = -88. The torso is listed after
 * the skirt, so this overlap hides the waist seam.
 */
const TORSO = "M-27,-134Q0,-144 27,-134Q32,-110 25,-82Q0,-74 -25,-82Q-32,-110 -27,-134Z";

function crossedCollar(sketch: Sketch, color: string): void {
  sketch.line("M-17,-139Q-2,-122 13,-106", color, 7).line("M17,-139Q6,-126 -6,-112", mix(color, INK, 0.12), 7);
}

/**
 * Pass `knot` as false where something else sits at the waist, as the tunic does for its buckle.
 */
function sash(sketch: Sketch, color: string, knot = true): void {
  sketch.fill("M-27,-95Q0,-86 27,-95L26,-80Q0,-72 -26,-80Z", color);
  if (knot) sketch.fill(ellipse(8, -85, 7), mix(color, "#ffffff", 0.35)).line("M8,-78L4,-52M10,-78L16,-54", color, 5);
}

/**
 * `person` has no fallback for a key that is not here. It also tests for "armor" and "mermaid" by
 * name, for shoulder pieces and missing legs, so renaming those keys means changing it too.
 */
const costumes: Record<string, Costume> = {
  robe: {
    torso(s, [main, second, accent]) {
      s.fill(TORSO, main);
      crossedCollar(s, second);
      sash(s, accent);
    },
    skirt(s, [main, second, accent]) {
      s.fill("M-24,-88L24,-88Q48,-46 62,-8Q32,4 0,0Q-32,4 -62,-8Q-48,-46 -24,-88Z", main)
        .inside("M-8,-88L12,-88Q20,-40 26,-1Q4,2 -16,-1Q-14,-44 -8,-88Z", second)
        .line("M-60,-10Q-30,0 0,-4Q32,0 60,-10", accent, 5)
        .line("M-22,-76Q-34,-44 -40,-14M26,-76Q38,-44 44,-14", mix(main, INK, 0.35), 2);
    },
    sleeve: 40,
    trousers: "dark",
  },
  dress: {
    torso(s, [main, second, accent]) {
      s.fill(TORSO, main).inside("M-18,-139Q0,-112 18,-139Q0,-146 -18,-139Z", second);
      s.line("M-18,-138Q0,-112 18,-138", accent, 4);
      sash(s, second);
    },
    skirt(s, [main, second, accent]) {
      // The lower layer is filled first and the shorter overskirt laid on it, so the second colour
      // shows as a frilled hem.
      s.fill(
        "M-24,-88L24,-88Q52,-66 58,-36Q46,-26 36,-34Q22,-22 8,-32Q-8,-20 -22,-32Q-38,-22 -58,-36Q-52,-66 -24,-88Z",
        second,
      )
        .inside("M-24,-88L24,-88Q46,-70 50,-50Q0,-32 -50,-50Q-46,-70 -24,-88Z", main)
        .line("M-49,-51Q0,-33 49,-51", accent, 4)
        .line("M-14,-80Q-24,-62 -26,-46M16,-80Q26,-62 28,-46", mix(main, INK, 0.35), 2);
    },
    sleeve: 26,
    trousers: "skin",
  },
  tunic: {
    torso(s, [main, second, accent]) {
      s.fill(TORSO, main);
      crossedCollar(s, second);
      sash(s, accent, false);
      s.fill("M2,-92L14,-92L14,-78L2,-78Z", "#f0b84a");
    },
    skirt(s, [main, second]) {
      s.fill("M-25,-84L25,-84Q34,-66 36,-50L12,-46L2,-58L-10,-46L-36,-50Q-34,-66 -25,-84Z", main).line(
        "M-34,-52L-10,-48L2,-60L12,-48L34,-52",
        second,
        4,
      );
    },
    sleeve: 15,
    trousers: "second",
  },
  armor: {
    torso(s, [main, second, accent]) {
      s.fill(TORSO, main)
        .inside("M-20,-134Q0,-122 20,-134L22,-104Q0,-88 -22,-104Z", second)
        .inside(ellipse(0, -112, 10), accent)
        .line("M-22,-104Q0,-88 22,-104", INK, 2);
      sash(s, accent, false);
    },
    skirt(s, [main, second]) {
      s.fill("M-26,-86L26,-86Q44,-58 46,-38L18,-32L0,-40L-18,-32L-46,-38Q-44,-58 -26,-86Z", main);
      s.line("M-34,-70Q0,-58 34,-70M-41,-54Q0,-42 41,-54", second, 4).line("M-9,-82L-15,-38M9,-82L15,-38", INK, 2);
    },
    sleeve: 17,
    trousers: "dark",
  },
  scholar: {
    torso(s, [main, second, accent]) {
      s.fill(TORSO, main).inside("M-9,-140L9,-140L10,-82L-10,-82Z", second);
      s.line("M-12,-139L-12,-84M12,-139L12,-84", accent, 3);
      sash(s, mix(main, INK, 0.4), false);
    },
    skirt(s, [main, second, accent]) {
      s.fill("M-24,-88L24,-88Q38,-44 44,-12Q0,2 -44,-12Q-38,-44 -24,-88Z", main)
        .inside("M-10,-88L10,-88L14,-6Q0,-2 -14,-6Z", second)
        .line("M-12,-84L-16,-8M12,-84L16,-8", accent, 3)
        .line("M-42,-14Q0,-1 42,-14", accent, 4);
    },
    sleeve: 34,
    trousers: "dark",
  },
  cloak: {
    torso(s, [main, second, accent]) {
      s.fill("M-40,-128Q0,-152 40,-128Q44,-104 30,-80Q0,-74 -30,-80Q-44,-104 -40,-128Z", main).inside(
        "M-10,-142L10,-142L14,-78L-14,-78Z",
        second,
      );
      s.fill("M-10,-136L10,-136L6,-122L-6,-122Z", accent);
    },
    skirt(s, [main, second]) {
      s.fill(
        "M-30,-90L30,-90Q58,-50 66,-14L50,-18L42,-6L24,-14L8,-4L-8,-14L-26,-4L-40,-16L-66,-12Q-58,-50 -30,-90Z",
        main,
      )
        .inside("M-12,-88L12,-88L20,-16L8,-6L-8,-16L-18,-10Z", second)
        .line("M-28,-76Q-42,-44 -46,-20M28,-76Q42,-44 48,-20", mix(main, INK, 0.4), 2);
    },
    sleeve: 26,
    trousers: "dark",
  },
  mermaid: {
    torso(s, [main, second, accent]) {
      s.fill(TORSO, mix(second, "#ffe6d3", 0.3)).inside(
        "M-28,-120Q-14,-104 0,-116Q14,-104 29,-120L26,-82Q0,-74 -26,-82Z",
        main,
      );
      s.line("M-27,-120Q-14,-104 0,-116Q14,-104 28,-120", accent, 4);
    },
    skirt(s, [main, second, accent]) {
      // Takes the place of the legs: a tail that curls to the left and ends in a fin.
      s.fill(
        "M-26,-88L26,-88Q40,-48 14,-24Q-4,-10 -34,-18Q-50,-2 -78,-8Q-66,-22 -74,-44Q-48,-44 -30,-32Q-8,-36 -16,-56Q-24,-74 -26,-88Z",
        main,
      )
        .line("M-18,-74Q-8,-66 0,-74Q8,-66 18,-74M-12,-58Q-2,-50 8,-58Q16,-50 26,-58M-4,-40Q6,-34 14,-42", second, 3)
        .line("M-70,-40L-40,-26M-72,-12L-42,-22", accent, 3);
    },
    sleeve: 20,
    trousers: "skin",
  },
};

/**
 * `x` is the middle of the leg. The boot starts at y = -26, above the trouser end at -18, so no
 * gap shows, and its toe points right: for x = -13 the sole runs from -22 to 7.
 */
function leg(x: number, look: PersonLook, costume: Costume): Sketch {
  const [main, second, accent] = look.colors;
  const cloth = { main, second, skin: look.skin, dark: mix(main, INK, 0.65) }[costume.trousers];
  const boot = costume.trousers === "skin" ? accent : mix(accent, INK, 0.35);
  return new Sketch()
    .fill(`M${x - 10},-66L${x + 10},-66L${x + 8},-18L${x - 8},-18Z`, cloth)
    .fill(`M${x - 9},-26L${x + 9},-26L${x + 9},-13Q${x + 22},-12 ${x + 20},0L${x - 9},0Z`, boot)
    .line(`M${x - 9},-25L${x + 9},-25`, mix(boot, "#ffffff", 0.5), 3);
}

function arm(look: PersonLook, from: [number, number], to: [number, number], armor: boolean): Sketch {
  const sketch = new Sketch().cord(`M${from.join()}L${to.join()}`, look.colors[0], 17);
  // The shoulder piece is pushed 3 outwards from the body, whichever side the arm is on: a
  // shoulder at x = -25 puts it at -28, one at 25 puts it at 28.
  if (armor)
    sketch
      .fill(ellipse(from[0] + Math.sign(from[0]) * 3, from[1] + 3, 17, 13), look.colors[1])
      .line(`M${from[0] - 10},${from[1] + 9}L${from[0] + 14},${from[1] + 9}`, INK, 2);
  return sketch;
}

/**
 * Draws the sleeve as a shape that widens from the wrist joint `from` towards the hand at `to`.
 * The two points must differ: a length of zero would put NaN into the path.
 */
function hand(look: PersonLook, from: [number, number], to: [number, number], sleeve: number): Sketch {
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
  const length = Math.hypot(dx, dy);
  const [nx, ny] = [-dy / length, dx / length];
  // `along` is a share of the way from `from` to `to`, `side` a distance in units across it. For
  // the near hand, (-40, -98) to (-44, -70), with a sleeve of 40, at(0.82, 20) gives
  // "-63.1,-77.9".
  const at = (along: number, side: number) =>
    `${(from[0] + dx * along + nx * side).toFixed(1)},${(from[1] + dy * along + ny * side).toFixed(1)}`;
  const half = sleeve / 2;
  // The hand comes first and the sleeve covers its upper part. The sleeve starts at -0.2, behind
  // the joint, so that it still overlaps the arm when the hand turns.
  return new Sketch()
    .fill(ellipse(to[0], to[1], 8.5), look.skin)
    .fill(`M${at(-0.2, 8)}L${at(-0.2, -8)}L${at(0.82, -half)}L${at(0.82, half)}Z`, look.colors[0])
    .line(`M${at(0.78, -half + 1)}L${at(0.78, half - 1)}`, look.colors[1], 5);
}

export function person(look: PersonLook): Figure {
  const costume = costumes[look.costume];
  const parts: Figure["parts"] = [];
  // The order of the calls is the drawing order, back to front. Absent or empty sketches are
  // skipped, so gear the look lacks makes no part.
  const add = (bone: BoneName, sketch?: Sketch) => {
    if (sketch && !sketch.empty) parts.push({ bone, sketch });
  };
  const top = look.top ? tops[look.top](look) : {};
  const torso = new Sketch();
  costume.torso(torso, look.colors);
  const skirt = new Sketch();
  costume.skirt?.(skirt, look.colors);
  const head = new Sketch();
  // Headgear and face share one sketch, so they move as one with the head; the order around the
  // face gives the two layers their depth.
  if (top.behind) head.add(top.behind);
  head.add(face(look));
  if (top.front) head.add(top.front);

  add("back", look.back ? backs[look.back](look) : undefined);
  add("tail", look.tail ? tails[look.tail](look) : undefined);
  add("locks", look.locks ? locks[look.locks](look) : undefined);
  const weapon = look.weapon ? weapons[look.weapon](look.colors) : undefined;
  // The weapon is drawn around its own origin, so it is first tilted by 12 degrees and then moved
  // to its joint. Listing it before the far hand lets the hand close over the grip.
  if (weapon) add("weapon", new Sketch().add(weapon, `translate(${JOINTS.weapon.join(" ")}) rotate(12)`));
  add("farArm", arm(look, JOINTS.farArm, JOINTS.farHand, look.costume === "armor"));
  // The far sleeve is narrower, as it is further away: 40 becomes 30 for the robe.
  add("farHand", hand(look, JOINTS.farHand, JOINTS.weapon, costume.sleeve * 0.75));
  if (look.costume !== "mermaid") {
    add("farLeg", leg(13, look, costume));
    add("nearLeg", leg(-13, look, costume));
  }
  // After the legs to cover their tops, and before the torso, which in turn covers the waist and
  // the neck.
  add("skirt", skirt);
  add("head", head);
  add("torso", torso);
  add("nearArm", arm(look, JOINTS.nearArm, JOINTS.nearHand, look.costume === "armor"));
  // The end point is only a direction and length for the hand; no joint sits there.
  add("nearHand", hand(look, JOINTS.nearHand, [-44, -70], costume.sleeve));
  return { joints: JOINTS, parts, face: [8, -204, 74] };
}
