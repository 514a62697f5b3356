/*
 * Draws a beast as sketches tied to bones, from a look that gives its kind, its colours and
 * whether it is fierce. beast passes koi, birds and cranes on to their own modules and builds the
 * others in quadruped, where all kinds share one body and one set of legs. What sets a kind apart
 * comes from the kinds table, whose methods draw into a sketch they are handed. The order of
 * drawing matters throughout: what comes later covers what came before.
 */
import type { BeastLook } from "../cast";
import { ellipse, INK, mix, Sketch, star } from "../sketch";
import { blush, eyes, JOINTS } from "./animal";
import { bird } from "./bird";
import type { BoneName, Figure } from "./figure";
import { fish } from "./fish";

type Colors = BeastLook["colors"];

const GOLD = "#f0b84a";

/**
 * head and behindHead draw around the middle of the head at (0, 0), body and tail in the
 * coordinates of the whole figure with the ground at 0. The first colour is the fur; what the
 * others mean is up to each kind.
 */
interface Kind {
  head(s: Sketch, c: Colors): void;
  /**
   * Drawn before the outline of the head, which then covers its middle.
   */
  behindHead?(s: Sketch, c: Colors): void;
  body?(s: Sketch, c: Colors): void;
  tail(s: Sketch, c: Colors): void;
  back?(s: Sketch, c: Colors): void;
  /**
   * Seen only on a beast that is not fierce, since menace draws eyes of its own.
   */
  iris: string;
  /**
   * With "wide" the face gets a broad mouth and two nostrils; any other value, or none, gives the
   * small nose.
   */
  muzzle?: "snout" | "beak" | "wide";
}

/**
 * Reaches from about -54 to 56 across and from -56 to 46 in height. Ears, manes, horns and masks
 * are placed by these numbers, so a new outline means going through all of them.
 */
const HEAD = "M-54,-8Q-58,-54 0,-56Q58,-54 56,-8Q66,14 44,28Q24,46 2,46Q-22,46 -42,30Q-64,16 -54,-8Z";

/**
 * The roots of the ears reach into the head, so they have to be drawn before it.
 */
const pointed = (s: Sketch, fur: string, inner: string) => {
  s.fill("M-52,-24Q-66,-82 -54,-98Q-26,-84 -10,-48Z", fur).fill("M18,-50Q32,-84 56,-98Q68,-78 54,-24Z", fur);
  s.inside("M-46,-36Q-56,-74 -50,-84Q-32,-74 -22,-48Z", inner).inside("M28,-50Q40,-76 52,-84Q58,-70 48,-36Z", inner);
};
const round = (s: Sketch, fur: string, inner: string) =>
  s
    .fill(ellipse(-42, -46, 20), fur)
    .fill(ellipse(44, -46, 20), fur)
    .inside(ellipse(-42, -46, 10), inner)
    .inside(ellipse(44, -46, 10), inner);
/**
 * The notches lie at 0.84 of the size: for 66 that is about 55, close to the edge of the head, so
 * mainly the points stick out.
 */
const ruff = (s: Sketch, color: string, size: number, points: number) =>
  s.fill(star(0, 0, size, size * 0.84, points), color);
/**
 * Starts close to the tail's joint at (-56, -70), so that it stays attached when that bone turns.
 */
const bushy = (s: Sketch, fur: string, tip: string) =>
  s
    .fill("M-56,-66Q-96,-60 -116,-92Q-140,-134 -104,-172Q-102,-140 -78,-130Q-46,-112 -48,-80Z", fur)
    .inside("M-104,-172Q-136,-140 -122,-104Q-110,-120 -92,-116Q-102,-144 -104,-172Z", tip);
const thin = (s: Sketch, color: string, tip: string) =>
  s.cord("M-58,-72Q-106,-64 -110,-110Q-108,-142 -86,-146", color, 14).line("M-96,-142L-86,-146", tip, 14);
const antlers = (s: Sketch, color: string) =>
  s.cord("M-22,-46Q-40,-74 -34,-104M-36,-76L-58,-92M26,-46Q46,-74 42,-104M42,-76L66,-92", color, 8);
/**
 * Belongs to the body and not to the head: it is drawn in the torso's sketch, and the head, which
 * comes later, lies over it.
 */
const collar = (s: Sketch, color: string) =>
  s
    .cord("M8,-90Q34,-66 62,-84", color, 10)
    .fill(ellipse(40, -70, 9), GOLD)
    .line("M40,-68L40,-63", INK, 2);

/**
 * Looked up by look.kind. The names given to the colours hold within one method only: the third is
 * an accent to the wolf, a leaf to the bear and gold to the turtle. On a fierce beast it also
 * colours the eyes and the flames.
 */
const kinds: Record<string, Kind> = {
  wolf: {
    behindHead: (s, [fur, shade]) => ruff(s, mix(fur, shade, 0.4), 66, 13),
    head: (s, [, shade, accent]) => {
      s.inside("M-8,-56Q2,-30 12,-56Z", shade).inside(
        "M-54,2Q-30,8 -20,40Q-52,34 -54,2ZM56,2Q38,8 34,38Q60,26 56,2Z",
        shade,
        0.4,
      );
      s.line("M-4,-34L4,-24L12,-34", accent, 4);
    },
    body: (s, [, , accent]) => collar(s, accent),
    tail: (s, [fur, shade]) => bushy(s, fur, shade),
    iris: "#59b8ef",
  },
  fox: {
    head: (s, [, shade, accent]) =>
      s
        .inside("M-54,0Q-26,0 -8,44Q-50,38 -54,0ZM56,0Q36,2 22,44Q60,30 56,0Z", "#ffffff", 0.4)
        .line("M2,-44L2,-30M-6,-38L10,-38", accent, 4)
        .line("M-50,-52L-46,-62", shade, 3),
    tail: (s, [fur, shade]) => {
      // One tail is drawn once and added twice, turned by -24 and by 10 degrees around the same
      // point, so the two fan out from a single root.
      const one = new Sketch();
      bushy(one, fur, shade);
      s.add(one, "rotate(-24 -54 -70)").add(one, "rotate(10 -54 -70)");
    },
    body: (s, [, , accent]) => collar(s, accent),
    iris: "#b06ee0",
  },
  cat: {
    head: (s, [, second, accent]) =>
      s
        .inside(ellipse(2, -38, 9), second)
        .line("M-52,10L-74,6M-50,18L-72,22M54,10L74,6M52,18L72,22", second, 2.4)
        .line("M-6,-52L-6,-46M10,-52L10,-46", accent, 4),
    body: (s, [, second]) => collar(s, second),
    tail: (s, [fur, second]) => thin(s, fur, second),
    iris: "#f2d37a",
  },
  tiger: {
    behindHead: (s, [fur]) => ruff(s, mix(fur, "#ffffff", 0.25), 64, 15),
    head: (s, [, stripe, accent]) =>
      s
        .line("M-50,-16L-36,-12M-54,4L-40,6M52,-16L40,-12M56,4L44,6M-10,-54L-8,-44M14,-54L12,-44", stripe, 6)
        .line("M-8,-38L12,-38M-6,-31L10,-31M2,-40L2,-24", accent, 4),
    body: (s, [, stripe]) =>
      s.line("M-50,-98Q-44,-84 -50,-70M-28,-104Q-22,-88 -28,-72M-6,-104Q0,-90 -6,-78", stripe, 7),
    tail: (s, [fur, stripe]) => thin(s, fur, stripe),
    iris: "#f0b84a",
  },
  bear: {
    // The patches lie around the eyes, which beastHead puts at -16 and 31; move those and these
    // have to follow.
    head: (s, [, dark]) => s.inside(`${ellipse(-17, 0, 17, 19)}${ellipse(30, 0, 15, 18)}`, dark, 0.3),
    body: (s, [, dark, leaf]) =>
      s
        .inside("M-10,-106Q40,-110 44,-70L10,-44Q-8,-70 -10,-106Z", dark)
        .cord("M52,-96L78,-18M60,-70L76,-82M66,-50L84,-58", leaf, 7),
    tail: (s, [fur]) => s.fill(ellipse(-72, -72, 14), fur),
    iris: "#6a4a3a",
  },
  dragon: {
    // The antlers come after the ruff so that they stand in front of it, and the head then hides
    // their roots.
    behindHead: (s, [fur, , accent]) => {
      ruff(s, accent, 70, 9);
      antlers(s, mix(accent, fur, 0.2));
    },
    head: (s, [, belly, accent]) =>
      s
        .inside("M-20,26Q2,6 36,22Q46,44 2,46Q-24,46 -20,26Z", belly)
        .cord("M38,26Q66,38 74,14M-18,30Q-50,48 -66,26", accent, 3.5),
    body: (s, [, belly, accent]) => {
      s.inside("M10,-100Q50,-84 36,-50Q0,-38 -40,-46Q10,-56 10,-100Z", belly);
      s.fill("M-66,-92L-74,-116L-50,-104L-46,-126L-28,-108L-18,-128L-4,-106Q-34,-110 -66,-92Z", accent);
    },
    // The tuft is filled after the cord and covers its end.
    tail: (s, [fur, , accent]) =>
      s
        .cord("M-54,-66Q-100,-44 -112,-84Q-118,-120 -92,-130", fur, 22)
        .fill("M-104,-122Q-124,-156 -90,-166Q-96,-150 -72,-150Q-70,-126 -84,-120Z", accent),
    iris: "#ffd25a",
    muzzle: "wide",
  },
  qilin: {
    behindHead: (s, [, flame, dark]) => {
      s.fill(
        "M-52,24Q-92,14 -84,-22Q-74,-8 -66,-16Q-84,-44 -62,-70Q-58,-52 -46,-54Q-52,-80 -26,-92Q-22,-62 0,-50Z",
        flame,
      );
      // Its foot ends within the head, which is drawn over it, so it seems to grow from behind the
      // brow.
      s.fill("M-8,-50Q-6,-96 22,-112Q24,-74 20,-50Z", mix(dark, GOLD, 0.75));
    },
    head: (s, [, flame]) => s.inside("M-8,-56Q4,-20 16,-56Z", flame).line("M-50,6L-36,10M54,6L42,10", flame, 5),
    body: (s, [, flame, dark]) =>
      s.line(
        "M-52,-84Q-44,-76 -36,-84Q-28,-76 -20,-84M-44,-70Q-36,-62 -28,-70Q-20,-62 -12,-70",
        mix(dark, flame, 0.5),
        4,
      ),
    tail: (s, [, flame]) =>
      s.fill(
        "M-54,-70Q-104,-40 -124,-84Q-108,-78 -106,-92Q-136,-120 -102,-158Q-102,-134 -86,-130Q-60,-116 -48,-84Z",
        flame,
      ),
    iris: "#ffd070",
  },
  rhino: {
    behindHead: (s, [fur, light]) =>
      s
        .fill(ellipse(-46, -40, 14, 20), fur)
        .fill(ellipse(48, -42, 13, 19), fur)
        .inside(ellipse(-46, -40, 7, 11), light),
    head: (s, [, light, glow]) =>
      s
        .fill("M18,-14Q26,-68 58,-88Q56,-40 40,-8Z", glow)
        .fill("M0,-42Q6,-62 20,-66Q22,-50 16,-38Z", glow)
        .inside("M-10,22Q8,14 40,20Q44,44 4,46Q-16,44 -10,22Z", light),
    body: (s, [, light, glow]) =>
      s.line("M-56,-90Q-30,-66 -30,-40M-6,-104Q10,-76 6,-44", light, 4).inside(star(-38, -78, 10, 4, 4), glow),
    tail: (s, [fur]) => s.cord("M-60,-80Q-86,-80 -86,-56", fur, 8),
    iris: "#7fd8e8",
    muzzle: "wide",
  },
  turtle: {
    head: (s, [, light, gold]) =>
      s.inside("M-10,20Q8,12 40,18Q44,44 4,46Q-16,44 -10,20Z", light).line("M-6,-40Q4,-50 14,-40", gold, 4),
    body: (s, [fur, light, gold]) => {
      // The shell reaches from about -92 to 48 and up to about -150, beyond the shared torso on
      // the left and at the top, so it covers the back that quadruped has just drawn.
      s.fill("M-92,-62Q-92,-146 -20,-150Q48,-144 46,-66Q-20,-40 -92,-62Z", mix(fur, INK, 0.2));
      s.inside("M-42,-132L-2,-132L10,-100L-20,-76L-54,-100Z", light).inside(
        "M-86,-74L-62,-98L-28,-72L-34,-58ZM40,-78L16,-98L-12,-72L-8,-56Z",
        light,
      );
      // The rim goes last, over the lower edge of the shell.
      s.line("M-92,-64Q-20,-42 46,-68", gold, 7);
    },
    tail: (s, [fur, light]) =>
      s
        .cord("M-70,-58Q-120,-40 -116,-92Q-108,-122 -128,-132", light, 13)
        .fill("M-122,-126Q-152,-130 -144,-152Q-118,-160 -114,-134Z", fur)
        .raw(`<circle cx="-134" cy="-143" r="3" fill="${INK}"/>`),
    iris: "#e0c070",
    muzzle: "wide",
  },
  toad: {
    // These bumps carry the eyes: for a toad, beastHead draws them at y -44 instead of 2, so the
    // two heights belong together.
    behindHead: (s, [fur]) => s.fill(ellipse(-24, -46, 22), fur).fill(ellipse(34, -46, 21), fur),
    head: (s, [, light, dark]) =>
      s
        .inside("M-46,14Q4,4 54,14Q44,46 2,46Q-34,44 -46,14Z", light)
        .inside(`${ellipse(-42, -16, 6)}${ellipse(-4, -44, 5)}`, dark)
        .fill(ellipse(34, 34, 13), GOLD)
        .inside("M30,30L38,30L38,38L30,38Z", "#8a5a1c"),
    body: (s, [, light, dark]) =>
      s
        .inside(`${ellipse(-48, -88, 9)}${ellipse(-26, -98, 6)}${ellipse(-58, -68, 6)}`, dark)
        .inside("M0,-70Q40,-80 40,-50Q20,-34 -10,-40Z", light),
    // Kind requires a tail, so a kind without one draws nothing; quadruped then leaves the part
    // out, because its sketch stays empty.
    tail: () => {},
    iris: "#e0603a",
    muzzle: "wide",
  },
};

/**
 * Drawn over the finished head and its round ears, with the roots inside the outline. The mask and
 * the brows of menace follow on top.
 */
const horns = (head: Sketch, glow: string) =>
  head
    .fill(
      "M-44,-34Q-84,-38 -90,-80Q-90,-98 -78,-112Q-80,-74 -20,-54ZM48,-36Q92,-40 98,-84Q98,-102 86,-116Q88,-78 24,-54Z",
      mix(glow, "#4a3040", 0.55),
    )
    .line("M-84,-68L-72,-72M-74,-52L-62,-62M92,-72L80,-76M82,-56L70,-66", mix(glow, "#fff0d0", 0.5), 4);

/** A face of nightmares: a dark mask, slits that burn, heavy brows, and fangs in an open mouth. */
function menace(head: Sketch, fur: string, glow: string, mien: BeastLook["mien"]): Sketch {
  // Works from back to front: the mask, the eyes, the brows that cut into them from above, then
  // the mouth with its tongue and fangs.
  const dark = mix(fur, INK, 0.68);
  head.inside("M-54,-20Q-20,-12 8,4Q32,-12 58,-22Q62,12 36,20Q20,24 8,14Q-10,26 -36,22Q-58,14 -54,-20Z", dark, 0.3);
  // Any mien that is set turns the burning slits into thin strokes, whereas eyes() does so for
  // "hurt" alone.
  head.raw(
    mien
      ? `<path d="M-42,0L-8,8L-38,14M50,-2L18,8L46,12" fill="none" stroke="${glow}" stroke-width="5" stroke-linecap="round" stroke-linejoin="round"/>`
      : `<path d="M-46,-10Q-20,-8 -2,9Q-24,20 -40,9ZM54,-12Q32,-8 16,9Q34,18 50,7Z" fill="${glow}" stroke="#fff6d0" stroke-width="2.4"/><path d="M-22,-4L-17,13M32,-5L28,12" stroke="${INK}" stroke-width="4.4" stroke-linecap="round"/>`,
  );
  head.fill("M-58,-26Q-22,-28 4,0Q-22,-8 -52,-9ZM66,-29Q36,-30 12,0Q36,-10 60,-12Z", mix(fur, INK, 0.8));
  return head.raw(
    `<path d="M-26,24Q10,10 44,22Q42,56 10,57Q-22,56 -26,24Z" fill="#4c0f22" stroke="${INK}" stroke-width="4"/><path d="M-8,50Q10,38 28,50Q10,57 -8,50Z" fill="#d8405a"/><path d="M-21,22L-13,43L-5,19ZM24,18L32,42L39,20ZM-2,18L3,27L8,17ZM10,17L15,27L20,17ZM-9,55L-5,43L1,56ZM18,56L24,43L28,54Z" fill="#fffaf0"/>`,
  );
}

/** Cold flames that rise from the back of what nobody should meet. */
const flames = (color: string): Sketch =>
  new Sketch().raw(
    `<defs><linearGradient id="aura" x2="0" y2="1"><stop offset="0" stop-color="${color}" stop-opacity="0.15"/><stop offset="1" stop-color="${color}" stop-opacity="0.85"/></linearGradient></defs>` +
      '<path d="M-92,-40Q-130,-88 -104,-140Q-100,-112 -84,-108Q-96,-168 -58,-206Q-62,-160 -40,-146Q-44,-204 0,-246Q-6,-194 18,-178Q26,-214 58,-232Q44,-184 62,-160Q74,-180 96,-184Q78,-140 84,-112Q92,-60 50,-40Z" fill="url(#aura)"/>' +
      `<path d="M-76,-44Q-100,-84 -84,-116Q-74,-92 -62,-92Q-66,-136 -40,-166Q-40,-128 -22,-118Q-20,-160 6,-184Q6,-146 24,-134Q40,-150 56,-158Q48,-110 52,-44Z" fill="${mix(color, "#ffffff", 0.45)}" opacity="0.45"/>`,
  );

/**
 * from is the height at which the leg begins, negative because up is negative: paw(44, shade, -40)
 * draws a leg from 31 to 57 across that stands on 0. The claws go over the foot and reach 6 below
 * the ground line. An undefined claws counts as false.
 */
function paw(x: number, color: string, from: number, claws = false): Sketch {
  const foot = pawOf(x, color, from);
  if (claws)
    foot.raw(
      `<path d="M${x + 2},-7L${x + 5},6L${x + 10},-6ZM${x + 11},-7L${x + 16},6L${x + 19},-6ZM${x - 7},-7L${x - 5},6L${x},-6Z" fill="#fffaf0" stroke="${INK}" stroke-width="2"/>`,
    );
  return foot;
}

/**
 * The foot reaches further to the right of x than to the left, since the beast looks that way.
 */
function pawOf(x: number, color: string, from: number): Sketch {
  return new Sketch()
    .fill(
      `M${x - 13},${from}L${x + 13},${from}L${x + 12},-14Q${x + 24},-12 ${x + 20},0L${x - 13},0Q${x - 16},-12 ${x - 13},${from}Z`,
      color,
    )
    .line(`M${x + 4},-2L${x + 4},-7M${x + 12},-2L${x + 12},-7`, mix(color, INK, 0.6), 2);
}

/** Runs into the body above and the paw below, so it has an edge at its sides only. */
function thigh(sketch: Sketch, x: number, color: string): Sketch {
  // Reaches down to about -25, while the arm's paw begins at -40. Drawn after that paw, it covers
  // the upper edge of its outline, and the two read as one limb.
  return sketch
    .inside(`M${x - 13},-62Q${x},-76 ${x + 13},-62L${x + 12},-27Q${x},-22 ${x - 12},-27Z`, color, 0.3)
    .line(`M${x - 13},-58L${x - 12.5},-26M${x + 13},-60L${x + 12.5},-26`, INK, 2.6);
}

/** The head of a four-legged beast around (0, 0). */
export function beastHead(look: BeastLook): Sketch {
  // The kind must be in the table: for a koi, a bird or a crane the lookup gives undefined, and
  // the next use of it throws.
  const kind = kinds[look.kind];
  const colors = look.colors;
  const [fur, second] = colors;
  const head = new Sketch();
  // Whatever is drawn from here to the fill of HEAD ends up behind the face: first the mane, then
  // the ears.
  if (kind.behindHead) kind.behindHead(head, colors);
  // Kinds in neither list of ears get none here; the rhino draws its own in behindHead.
  if (["wolf", "fox", "cat", "qilin"].includes(look.kind))
    pointed(head, look.kind === "qilin" ? mix(fur, INK, 0.18) : fur, mix(second, "#ff9a8a", 0.5));
  // A bear's ears take its second colour, as its limbs do in quadruped.
  if (["tiger", "bear"].includes(look.kind))
    round(head, look.kind === "bear" ? second : fur, mix(second, "#ffb0a0", 0.4));
  head.fill(HEAD, fur, 0.8);
  kind.head(head, colors);
  if (look.fierce && ["tiger", "bear"].includes(look.kind)) horns(head, colors[2]);
  // Ends here for a fierce beast, so the lively eyes, the blush and the muzzle are never drawn
  // beneath the mask.
  if (look.fierce) return menace(head, fur, colors[2], look.mien);
  eyes(head, -16, 31, look.kind === "toad" ? -44 : 2, 10.5, kind.iris, look.mien);
  blush(head, -34, 48, 20);
  if (kind.muzzle === "wide")
    head
      .line("M-12,26Q8,38 32,24", INK, 3)
      .raw(`<circle cx="6" cy="16" r="2" fill="${INK}"/><circle cx="16" cy="16" r="2" fill="${INK}"/>`);
  else
    head
      .raw(`<path d="M2,14Q10,9 18,14Q14,23 10,23Q6,23 2,14Z" fill="${INK}"/>`)
      .line("M10,23Q8,33 -1,30M10,23Q14,33 22,29", INK, 2.6);
  return head;
}

export const beastTail = (look: BeastLook): Sketch => {
  // Stays in the coordinates of the whole figure, so the drawing lies to the left of and above (0,
  // 0), and whoever uses it alone has to shift it. For a toad the sketch comes back empty.
  const tail = new Sketch();
  kinds[look.kind].tail(tail, look.colors);
  return tail;
};

function quadruped(look: BeastLook): Figure {
  const kind = kinds[look.kind];
  const colors = look.colors;
  const [fur, second] = colors;
  // A bear's limbs are in its second colour and a tiger's in plain fur; for the other kinds the
  // fur is shifted by 0.15 towards the second colour.
  const limbs = look.kind === "bear" ? second : look.kind === "tiger" ? fur : mix(fur, second, 0.15);
  const parts: Figure["parts"] = [];
  // Parts are pushed in the order of these calls, from the back to the front, and one that drew
  // nothing is dropped.
  const add = (bone: BoneName, draw: (s: Sketch) => void) => {
    const sketch = new Sketch();
    draw(sketch);
    if (!sketch.empty) parts.push({ bone, sketch });
  };
  // Comes first, so that the flames rise behind the whole beast.
  if (look.fierce) add("back", (s) => s.add(flames(colors[2])));
  add("tail", (s) => kind.tail(s, colors));
  // The limbs on the far side are darkened towards INK, which sets them behind the near ones.
  const shade = mix(limbs, INK, 0.2);
  // This leg begins at -58, higher than the others, because it has no thigh: its top has to end
  // under the torso, which is drawn later and hides it.
  add("farLeg", (s) => s.add(paw(-20, shade, -58, look.fierce)));
  add("farHand", (s) => s.add(paw(44, shade, -40, look.fierce)));
  add("farArm", (s) => thigh(s, 44, shade));
  add("torso", (s) => {
    s.fill("M-74,-70Q-72,-112 -14,-108Q48,-112 52,-72Q50,-36 -10,-38Q-76,-34 -74,-70Z", fur);
    kind.body?.(s, colors);
  });
  add("nearLeg", (s) => {
    // The haunch goes over the top of the leg, and the lines on the next row edge it at the sides
    // only, so that it runs into the body.
    s.add(paw(-50, limbs, -40, look.fierce)).inside(ellipse(-48, -54, 23, 26), limbs, 0.3);
    s.line("M-27,-66Q-22,-44 -37,-32M-70,-62Q-72,-46 -63,-34", INK, 2.6);
  });
  // The paw comes before its thigh, as on the far side, so that the thigh hides the joint between
  // them.
  add("nearHand", (s) => s.add(paw(22, limbs, -40, look.fierce)));
  add("nearArm", (s) => thigh(s, 22, limbs));
  // Moves the head's own (0, 0) to (38, -142), which brings the chin to about -96. The face given
  // below lies close to that point, at (42, -146), so it has to follow when the head is moved.
  add("head", (s) => s.add(beastHead(look), "translate(38 -142)"));
  return { joints: JOINTS, parts, face: [42, -146, 74] };
}

export function beast(look: BeastLook): Figure {
  // Koi, birds and cranes have to be sorted out before quadruped is reached, since the kinds table
  // has no entry for them.
  if (look.kind === "koi") return fish(look);
  return look.kind === "bird" || look.kind === "crane" ? bird(look) : quadruped(look);
}
