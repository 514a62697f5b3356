/*
 * Draws the upper part of beasts and creatures for portraits. animalBust picks one of two ways:
 * most beasts are built here as a seated body with tail, legs, chest markings and head, while
 * birds, carps and creatures reuse the parts of their battle figure. Either way the drawing is
 * moved and scaled so that the eyes land at a common height, and the result reports how far it
 * rises above them. cloudSeat is separate and gives a bank of clouds for the lower edge.
 */
import type { BeastLook, CreatureLook } from "../cast";
import { figure } from "../figure";
import { beastHead, beastTail } from "../figure/beast";
import { ellipse, INK, mix, Sketch, star } from "../sketch";
import type { Bust } from "./bust";
import { EMBLEMS } from "./dress";

const GOLD = "#f0b84a";

/** What a beast wears or shows on its chest, beside its fur. */
const CHESTS: Record<string, (s: Sketch, colors: BeastLook["colors"]) => void> = {
  // Each painter skips the first colour, the fur, because the body already has it; the names after
  // it say what the second and third mean for that kind.
  tiger: (s, [, stripe]) =>
    s.line("M-66,96Q-50,98 -42,108M-72,122Q-54,122 -46,132M70,96Q54,98 46,108M76,122Q58,122 50,132", stripe, 8),
  // The belly plate must come before the lines across it. Their colour lies halfway between belly
  // and accent, so they show on either.
  dragon: (s, [, belly, accent]) => {
    s.inside("M-30,40Q4,56 36,40Q48,110 34,178L-28,178Q-42,110 -30,40Z", belly);
    s.line(
      "M-36,76Q4,92 42,76M-38,100Q4,116 44,100M-36,124Q4,140 42,124M-32,148Q4,164 38,148",
      mix(belly, accent, 0.5),
      3,
    );
  },
  turtle: (s, [, light]) =>
    s
      .inside("M-34,44Q4,60 40,44L44,170L-38,170Z", light)
      .line("M-38,86L42,86M-38,128L42,128M2,52L2,170", mix(light, INK, 0.35), 3),
  rhino: (s, [, light, glow]) =>
    s.line("M-64,74Q4,112 70,74M-74,110Q4,150 80,110", light, 5).inside(star(4, 92, 13, 5, 4), glow),
  toad: (s, [, light, dark]) =>
    s
      .inside("M-40,44Q4,70 46,44Q60,140 40,178L-34,178Q-54,140 -40,44Z", light)
      .inside(`${ellipse(-64, 96, 9)}${ellipse(70, 108, 8)}${ellipse(-70, 124, 6)}`, dark),
  bear: (s, [, dark]) => s.inside("M-84,40Q4,104 92,40L88,112Q4,136 -78,112Z", dark),
  qilin: (s, [, flame, dark]) =>
    s.line(
      "M-62,84q9,10 18,0q9,10 18,0M30,84q9,10 18,0q9,10 18,0M-70,108q9,10 18,0M52,108q9,10 18,0",
      mix(dark, flame, 0.55),
      4,
    ),
};

/**
 * A ragged bib of fur under the chin, with three strokes for its strands.
 */
const tufts = (s: Sketch, color: string) =>
  s
    .inside(
      "M-42,36Q4,60 48,36L54,62L42,66L46,86L30,86L28,108L14,100L4,124L-6,100L-22,108L-24,86L-40,86L-36,66L-48,62Z",
      color,
    )
    .line("M-24,62L-18,78M2,66L3,92M28,62L22,78", mix(color, INK, 0.3), 2.4);

/**
 * Used twice, as the shape of the body and as the clip for its chest, so the two cannot come
 * apart. Its middle lies near x 4, which is why bow and legs are arranged around 4 and not 0.
 */
const BODY = "M-44,22Q-76,60 -74,112Q-104,128 -96,186L104,186Q112,128 82,112Q84,60 50,22Z";

/** A four-legged beast that sits and faces us; the middle of its head is (0, 0). */
function seated(look: BeastLook, emblem: string): string {
  const [fur, second, accent] = look.colors;
  // A bear's legs take its second colour and a tiger's stay exactly in its fur, because a share of
  // 0 changes nothing. The others lean 12 percent towards the second colour.
  const limbs = look.kind === "bear" ? second : mix(fur, second, look.kind === "tiger" ? 0 : 0.12);
  const body = new Sketch();
  // The shell goes into the sketch before the body, so that the body hides its middle and the
  // plates show at the sides.
  if (look.kind === "turtle") {
    const shell = mix(fur, INK, 0.15);
    body.fill("M-112,150Q-116,24 4,10Q124,24 120,150Q4,196 -112,150Z", shell);
    body.inside(
      "M-92,60L-58,40L-44,74L-66,102L-100,98ZM100,60L66,40L52,74L74,102L108,98ZM-100,112L-68,114L-58,150L-104,142ZM108,112L76,114L66,150L112,142Z",
      second,
    );
  }
  body.fill(BODY, fur);
  body.line("M-70,120Q-50,136 -48,176M78,120Q58,136 56,176", mix(fur, INK, 0.4), 3);
  // Markings are collected in a sketch of their own, without an outline, so that they can be
  // clipped as a whole.
  const chest = new Sketch(0);
  // Kinds without an entry, such as wolf, fox and cat, simply get no marking here.
  CHESTS[look.kind]?.(chest, look.colors);
  // Tiger and qilin get both their marking and the tufts, which lie on top since they are added
  // later.
  if (["wolf", "fox", "cat", "tiger", "qilin"].includes(look.kind))
    tufts(chest, look.kind === "qilin" ? second : mix(fur, "#ffffff", 0.55));
  // The clip keeps stripes and plates from spilling over the edge of the body.
  body.raw(`<clipPath id="chest"><path d="${BODY}"/></clipPath><g clip-path="url(#chest)">${chest.svg()}</g>`);
  // x is the middle of the leg. The calls with -26 and 34 put the legs 30 to either side of the
  // body's middle.
  const leg = (x: number) =>
    new Sketch()
      .fill(
        `M${x - 18},98Q${x},84 ${x + 18},98L${x + 17},158Q${x + 26},166 ${x + 22},186L${x - 22},186Q${x - 26},166 ${x - 17},158Z`,
        limbs,
      )
      .line(`M${x - 7},184L${x - 7},172M${x + 7},184L${x + 7},172`, mix(limbs, INK, 0.6), 3);
  // Band, bow, bell and then the highlights, in this order, because each lies on the one before.
  // The emblem of the element appears small on both loops of the bow.
  const ribbon = new Sketch()
    .cord("M-44,34Q4,66 52,34", accent, 12)
    .fill("M4,52Q-30,34 -32,56Q-28,76 4,60Q36,76 40,56Q38,34 4,52Z", accent)
    .fill(ellipse(4, 66, 14), GOLD)
    .line("M-8,66L16,66", mix(GOLD, INK, 0.5), 2.4)
    .inside(ellipse(4, 72, 3), INK, 0)
    .raw(
      `<path d="${ellipse(-1, 60, 4, 3)}" fill="#fff6d8"/><path transform="translate(-16 56) scale(0.55)" d="${emblem}" fill="#fff3d0"/><path transform="translate(24 56) scale(0.55)" d="${emblem}" fill="#fff3d0"/>`,
    );
  // These four kinds wear no ribbon and show their bare chest.
  const collared = !["dragon", "turtle", "rhino", "toad"].includes(look.kind);
  // Painted from back to front: tail, body, legs, ribbon, head. Both choices for the tail's
  // transform leave their last bracket open, and the text after the choice closes it, so an edit
  // has to keep that split.
  return (
    `<g transform="translate(${["tiger", "cat", "dragon"].includes(look.kind) ? "14 200) scale(1.02" : "-2 210) scale(1.2"})">${beastTail(look).svg("volume")}</g>${body.svg("volume")}${leg(-26).svg("volume")}${leg(34).svg("volume")}` +
    (collared ? ribbon.svg("volume") : "") +
    `<g transform="scale(1.12)">${beastHead(look).svg("volume")}</g>`
  );
}

/** Birds lift their wings; the rest of them and all other creatures stand as they do in battle. */
const LIFTED: Record<string, string> = {
  back: "translate(30 -104) rotate(-38) scale(-1.12 1.12) translate(-8 100)",
  nearArm: "translate(-16 -100) rotate(36) scale(1.12) translate(-8 100)",
};

/**
 * Takes the finished battle figure apart by bone and drops the skirt. All but birds and cranes are
 * put together again in the figure's own order.
 */
function standing(look: BeastLook | CreatureLook): string {
  const bird = look.body === "beast" && ["bird", "crane"].includes(look.kind);
  const parts = figure(look)
    .parts.filter(({ bone }) => bone !== "skirt")
    .map(({ bone, sketch }) => ({ bone, svg: sketch.svg("volume") }));
  if (!bird) return parts.map(({ svg }) => svg).join("");
  // Each transform reads from the right: it brings the joint at (8, -100) to the origin, scales
  // and turns the wing there, and sets it down at its new place, (30, -104) for "back". The
  // negative scale also mirrors that wing. Wings are joined first so that the body covers their
  // roots.
  const wings = parts
    .filter(({ bone }) => bone in LIFTED)
    .map(({ bone, svg }) => `<g transform="${LIFTED[bone]}">${svg}</g>`);
  return (
    wings.join("") +
    parts
      .filter(({ bone }) => !(bone in LIFTED))
      .map(({ svg }) => svg)
      .join("")
  );
}

/** How far the horns of fierce beasts rise above their eyes, and the lure of a fierce fish. */
const HORNS = 135;
/**
 * Returned as it stands, whereas the height of the horns is still multiplied by the scale of the
 * seated picture.
 */
const LURE = 158;

/** Beasts and creatures, moved so that their eyes are where a person's are. */
export function animalBust(look: BeastLook | CreatureLook, element: string): Bust {
  // From here on the seated kinds are done with; birds, cranes, carps and creatures fall through
  // to the standing pose.
  if (look.body === "beast" && !["bird", "crane", "koi"].includes(look.kind)) {
    // Measured before scaling. Kinds not listed, such as tiger, bear, turtle and toad, use 84.
    const rise = { dragon: 128, qilin: 131, rhino: 100, wolf: 112, fox: 112, cat: 112 }[look.kind] ?? 84;
    // The rise takes the same factor of 1.08 as the drawing. A calm wolf gives 112 * 1.08, about
    // 121; a fierce one is lifted to 135 first and gives about 146. Taking the larger value means
    // that fierceness never lowers a rise.
    return {
      svg: `<g transform="translate(4 -206) scale(1.08)">${seated(look, EMBLEMS[element])}</g>`,
      rise: (look.fierce ? Math.max(rise, HORNS) : rise) * 1.08,
    };
  }
  // A carp leaps out of the water, a fierce one with all of its length; everybody else stands upright. Lists cut pictures
  // below the face, so a very low one comes up.
  const place =
    look.body === "creature"
      ? `translate(8 -156) scale(1.16) translate(0 ${Math.min(128, 22 - figure(look).face[1])})`
      : look.kind === "koi"
        ? `translate(${look.fierce ? "12 -158" : "2 -150"}) rotate(-24) scale(${look.fierce ? 1.02 : 1.42}) translate(-8 100)`
        : `translate(8 -196) scale(1.34) translate(${-figure(look).face[0] * 0.6} ${-figure(look).face[1]})`;
  // Seated beasts have already returned, so this can be true just for a fierce bird, crane or
  // carp. Creatures count as calm here whatever their look says.
  const isFierce = look.body === "beast" && !!look.fierce;
  // For creatures the inner shift brings a face at y -90 down by 112 to 22. One at -120 would need
  // 142, but the limit of 128 leaves it higher, at 8.
  return { svg: `<g transform="${place}">${standing(look)}</g>`, rise: isFierce ? LURE : 126, floats: !isFierce };
}

/** A curled cloud along the lower edge, which carries those who would show their feet. */
export function cloudSeat(width: number, height: number, [light, middle]: readonly string[]): string {
  // The group's scale also acts on the outline, so its width is divided by the size beforehand: 3
  // / 0.72 is about 4.17, which shrinks back to 3. Replacing the empty match at the start of the
  // string puts the opening tag in front.
  const puff = (x: number, y: number, size: number, color: string) =>
    new Sketch(3 / size)
      .fill(
        "M-100,60Q-124,20 -84,6Q-84,-34 -44,-28Q-22,-60 12,-42Q44,-56 60,-22Q104,-24 98,14Q122,30 104,60Z",
        color,
        0.6,
      )
      .line(
        "M-62,22Q-66,-2 -42,-2Q-24,2 -32,18M6,10Q2,-18 30,-16Q50,-10 42,10M70,34Q72,16 88,20",
        mix(color, INK, 0.28),
        3.4,
      )
      .svg("volume")
      .replace(/^/, `<g transform="translate(${x} ${y}) scale(${size})">`)
      .concat("</g>");
  // The clouds are laid from back to front: two darker ones, a large one in the middle, then two
  // pale ones lowest down. Positions are shares of the picture, so the bank stays at the lower
  // edge at other sizes too.
  const pale = mix(light, "#ffffff", 0.45);
  return (
    puff(width * 0.34, height * 0.87, 0.72, mix(middle, light, 0.35)) +
    puff(width * 0.66, height * 0.88, 0.76, mix(middle, light, 0.35)) +
    puff(width * 0.5, height * 0.92, 1.05, mix(light, middle, 0.15)) +
    puff(width * 0.38, height * 0.98, 0.88, pale) +
    puff(width * 0.62, height * 0.99, 0.88, pale)
  );
}
