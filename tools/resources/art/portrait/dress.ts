/*
 * Draws the clothes of a portrait and hands them over together with the kind of sleeve the arms
 * need. The costume named in the look supplies an outline and a draw function; dressed lets it
 * paint on a sketch of its own, adds a shadow under the chin and clips the result to the outline.
 * Painting order is depth throughout: cloth first, then folds, bands, belts and ornaments.
 * Coordinates are those of the bust, with the neck near y -143 and the hem at 100, and the
 * costumes paint in three colours, main, second and accent.
 */
import type { PersonLook } from "../cast";
import { ellipse, INK, mix, Sketch, star } from "../sketch";
import type { Sleeve } from "./arms";

type Colors = PersonLook["colors"];

const GOLD = "#f0b84a";
/**
 * The waist is at y -40, from -37 to 39, so the middle of the body lies near x 1 rather than 0.
 * Belts and waistbands below are drawn to these numbers and have to follow when the outline
 * changes.
 */
const SLIM =
  "M-17,-143Q-36,-134 -52,-123Q-62,-110 -54,-82Q-44,-58 -37,-40Q-42,-8 -56,30L-66,100L66,100L58,30Q44,-8 39,-40Q46,-58 55,-82Q62,-110 52,-123Q36,-134 18,-143Z";
const BROAD =
  "M-18,-143Q-40,-136 -60,-124Q-70,-108 -60,-78Q-50,-54 -44,-38Q-46,-8 -54,30L-58,100L58,100L56,30Q48,-8 46,-38Q52,-54 61,-78Q70,-108 60,-124Q40,-136 19,-143Z";

/**
 * Two separate panels that leave the front open, 30 wide at the neck and 64 at the hem. They run
 * the same way round as SLIM, so that joined to it in one path they add up under SVG's nonzero
 * rule; a panel turned the other way would cut a hole where it overlaps.
 */
const CLOAK =
  "M-18,-146Q-50,-136 -66,-116Q-82,-50 -86,100L-30,100Q-36,0 -14,-112ZM16,-112Q40,0 34,100L86,100Q82,-50 66,-116Q50,-136 20,-146Z";

interface Costume {
  sleeve: Sleeve;
  /** Outline of the clothes; all that is drawn stays within. */
  shape: string;
  /**
   * Paints onto the given sketch and returns nothing. It may go over the edge of shape, since
   * dressed cuts that off.
   */
  draw(s: Sketch, colors: Colors, emblem: Emblem): void;
}

/** The sign of the element, stitched or worked into metal; drawn in a box of 20 around (0, 0). */
export type Emblem = string;
/**
 * Plain path data without colour, so that clothes, belts and sparks can fill and scale the same
 * sign. The inner diamond of earth runs against the outer one, which leaves it open under the
 * nonzero rule.
 */
export const EMBLEMS: Record<string, Emblem> = {
  fire: "M0,-11Q9,-3 6,4Q4,10 0,10Q-7,9 -6,2Q-5,-1 -3,-2Q-4,-7 0,-11Z",
  water: "M0,-11Q9,0 7,5Q5,10 0,10Q-6,10 -7,5Q-8,0 0,-11Z",
  wind: "M-10,-3Q0,-12 8,-5Q10,2 3,2Q-1,1 1,-2Q-4,-4 -10,-3ZM-8,5Q0,0 8,5Q4,11 0,7Q-4,5 -8,5Z",
  earth: "M0,-10L10,0L0,10L-10,0ZM0,-4L-4,0L0,4L4,0Z",
  thunder: "M3,-11L-7,2L-1,2L-4,11L7,-3L1,-3Z",
  shadow: "M4,-10Q-8,-9 -8,1Q-7,10 4,10Q-2,5 -2,0Q-2,-6 4,-10Z",
};

/**
 * Each spot is x, y and size. The scale works before the translation, so size never moves the
 * sign: 0.9 makes it 18 wide around the same point.
 */
const stitched = (s: Sketch, emblem: Emblem, spots: [number, number, number][], color: string) =>
  s.raw(
    spots
      .map(([x, y, size]) => `<path transform="translate(${x} ${y}) scale(${size})" d="${emblem}" fill="${color}"/>`)
      .join(""),
  );

/** Broad bands that cross over the chest, with a seam and small stitches. */
function lapels(s: Sketch, band: string, seam: string, under: string): void {
  s.inside("M-17,-143Q0,-128 18,-143L8,-98L-2,-88Z", "#fff6ea");
  // The lower band comes before the upper one, which has to cross over it. Each is a wide ink line
  // with a narrower one on top: 17 under 13 leaves an edge of 2 on both sides.
  s.line("M17,-142Q12,-116 -8,-94", INK, 17).line("M17,-142Q12,-116 -8,-94", mix(under, INK, 0.08), 13);
  s.line("M-18,-142Q-6,-104 26,-56", INK, 18).line("M-18,-142Q-6,-104 26,-56", band, 14);
  // Dashes of 0.1 are next to nothing, but their round caps make them dots as wide as the stroke,
  // one every 7.1 units.
  s.line("M-13,-141Q-1,-106 30,-60", seam, 2.4).raw(
    `<path d="M-20,-136Q-9,-102 22,-56" fill="none" stroke="${seam}" stroke-width="2.6" stroke-dasharray="0.1 7" stroke-linecap="round"/>`,
  );
}

/** A wide sash with cords, a jade ring and tassels. */
function sash(s: Sketch, color: string, trim: string, gem: string): void {
  s.inside("M-40,-50Q0,-36 42,-50L44,-18Q0,-4 -44,-18Z", color)
    .line("M-40,-50Q0,-36 42,-50M-44,-18Q0,-4 44,-18", INK, 2.4)
    .line("M-40,-45Q0,-31 42,-45M-43,-23Q0,-9 43,-23", trim, 2.4)
    .line("M-42,-34Q0,-20 43,-34", mix(trim, "#ffffff", 0.3), 4)
    .line("M12,-22Q2,16 6,52M16,-22Q26,10 22,44", INK, 8)
    .line("M12,-22Q2,16 6,52M16,-22Q26,10 22,44", trim, 4.5);
  // These are the ends of the two cords above; whoever moves one has to move the other, or the
  // tassel hangs loose.
  for (const [x, y] of [
    [6, 52],
    [22, 44],
  ])
    s.inside(`M${x - 5},${y}L${x + 5},${y}L${x + 7},${y + 24}L${x - 7},${y + 24}Z`, gem).line(
      `M${x - 2},${y + 4}L${x - 3},${y + 22}M${x + 2},${y + 4}L${x + 3},${y + 22}`,
      mix(gem, INK, 0.4),
      1.3,
    );
  // The ring is made of discs, not of a stroke: ink, jade, then a darkened sash colour in the
  // middle that passes for the hole. It comes last to cover the point where the cords begin.
  s.raw(
    `<path d="${ellipse(14, -24, 12)}" fill="${INK}"/><path d="${ellipse(14, -24, 9.6)}" fill="#8fe0b8"/><path d="${ellipse(14, -24, 4)}" fill="${mix(color, INK, 0.3)}"/><path d="${ellipse(11, -28, 3, 2)}" fill="#fff"/>`,
  );
}

const pleats = (s: Sketch, color: string) =>
  s.line(
    "M-34,-10Q-44,30 -50,96M-14,-6Q-18,40 -20,96M34,-10Q44,30 48,96M-26,-8Q-30,20 -34,70",
    mix(color, INK, 0.42),
    2.4,
  );

export const costumes: Record<string, Costume> = {
  robe: {
    sleeve: "wide",
    shape: SLIM,
    draw(s, [main, second, accent], emblem) {
      s.inside(SLIM, main);
      pleats(s, main);
      // The front panel widens from 32 at the waist to 62 at the hem and covers the inner pleats,
      // so it has to come after them. The signs on the skirt are placed to the left and right of
      // it.
      s.inside("M-6,-14Q16,-8 26,-14L40,100L-22,100Z", second).line("M-6,-14L-22,100M26,-14L40,100", accent, 3);
      lapels(s, second, accent, mix(main, second, 0.45));
      stitched(
        s,
        emblem,
        [
          [-38, -92, 0.9],
          [44, -88, 0.9],
          [-40, 40, 1],
          [-34, 72, 0.8],
          [46, 52, 1],
        ],
        mix(accent, main, 0.2),
      );
      // The sash goes on last and hides the upper edge of the front panel.
      sash(s, mix(accent, main, 0.12), mix(second, "#ffffff", 0.35), accent);
    },
  },
  scholar: {
    sleeve: "wide",
    shape: BROAD,
    draw(s, [main, second, accent], emblem) {
      s.inside(BROAD, main);
      s.inside("M-15,-143Q0,-130 16,-143L22,100L-22,100Z", second);
      s.line("M-12,-142Q-2,-126 2,-112L14,-142", mix(second, INK, 0.35), 3);
      // Ink and accent follow the same path, 12 and 8 wide, which leaves a border of 2; the dashes
      // after them run down the middle of it.
      s.line("M-17,-143Q-20,-60 -24,100M18,-143Q22,-60 26,100", INK, 12).line(
        "M-17,-143Q-20,-60 -24,100M18,-143Q22,-60 26,100",
        accent,
        8,
      );
      s.raw(
        `<path d="M-17,-143Q-20,-60 -24,100M18,-143Q22,-60 26,100" fill="none" stroke="${mix(accent, INK, 0.45)}" stroke-width="2.4" stroke-dasharray="5 6"/>`,
      );
      stitched(
        s,
        emblem,
        [
          [0, -86, 1.1],
          [-42, -70, 1],
          [44, -70, 1],
          [0, 24, 1.2],
          [0, 60, 1],
        ],
        mix(accent, main, 0.25),
      );
      s.inside("M-45,-48Q0,-36 47,-48L47,-26Q0,-14 -46,-26Z", mix(main, INK, 0.5)).line(
        "M-45,-48Q0,-36 47,-48M-46,-26Q0,-14 47,-26",
        accent,
        2.4,
      );
      // The jade plates are centred around x 1 like the belt, hence the odd spacing of 20, 22 and
      // 20.
      for (const x of [-30, -10, 12, 32]) s.inside(`M${x - 6},-41L${x + 6},-41L${x + 6},-26L${x - 6},-26Z`, "#a8e0c4");
      s.line("M-34,-24Q-38,10 -34,34", accent, 3.5)
        .inside(ellipse(-34, 38, 7), "#8fe0b8")
        .line("M-36,46L-38,68M-33,46L-33,70M-30,46L-28,68", "#e8604c", 2.6);
    },
  },
  dress: {
    sleeve: "puff",
    shape: SLIM,
    draw(s, [main, second, accent], emblem) {
      s.inside(SLIM, main);
      // The skirt is wider than the outline, -66 against about -57 at y 40, and the clip in
      // dressed trims it. That way its colour reaches the edge without a gap.
      s.inside("M-37,-40Q0,-28 39,-40Q52,-6 66,40L70,100L-70,100L-66,40Q-52,-6 -37,-40Z", second);
      s.inside(
        "M-37,-36Q0,-24 39,-36Q50,-6 58,26Q40,44 28,30Q12,50 0,34Q-14,50 -28,30Q-42,44 -58,26Q-50,-6 -37,-36Z",
        main,
      );
      // The scalloped hem of the overskirt once more, without its sides, so that the trim follows
      // the hem alone. Both paths have to change together.
      s.line("M58,26Q40,44 28,30Q12,50 0,34Q-14,50 -28,30Q-42,44 -58,26", accent, 4);
      // The upper folds end above the scallops and the outer ones begin below, so none runs across
      // the trim.
      s.line(
        "M-18,-26Q-26,0 -28,26M18,-26Q26,0 28,26M0,-26L0,30M-46,44Q-52,70 -54,98M-16,48L-18,98M18,48L20,98M46,44Q52,70 54,98",
        mix(main, INK, 0.4),
        2,
      );
      s.inside(
        "M-20,-142Q-32,-128 -46,-124Q-36,-98 -16,-96Q0,-86 16,-96Q38,-98 48,-124Q34,-128 20,-142Q0,-122 -20,-142Z",
        second,
      )
        .line("M-46,-124Q-36,-98 -16,-96Q0,-86 16,-96Q38,-98 48,-124", INK, 2.4)
        .line("M-41,-120Q-32,-102 -14,-101Q0,-92 14,-101Q34,-102 43,-120", accent, 2.6);
      s.line("M-12,-84L12,-74M12,-84L-12,-74M-12,-70L12,-60M12,-70L-12,-60", accent, 2.6);
      s.inside("M-39,-52Q0,-38 41,-52L41,-34Q0,-20 -39,-34Z", mix(accent, main, 0.15)).line(
        "M-39,-52Q0,-38 41,-52M-39,-34Q0,-20 41,-34",
        INK,
        2.4,
      );
      stitched(
        s,
        emblem,
        [
          [-34, 4, 0.8],
          [36, 4, 0.8],
          [0, 12, 0.9],
          [-40, 72, 0.9],
          [0, 74, 0.9],
          [40, 72, 0.9],
        ],
        mix(accent, second, 0.2),
      );
      s.raw(
        `<path d="M0,-100Q-30,-122 -32,-100Q-30,-80 0,-96Q30,-80 32,-100Q30,-122 0,-100Z" fill="${accent}" stroke="${INK}" stroke-width="2.6" stroke-linejoin="round"/><path d="M-2,-94L-12,-66L-4,-68L2,-94M2,-94L12,-66L5,-68" fill="${accent}" stroke="${INK}" stroke-width="2.2" stroke-linejoin="round"/><path d="${ellipse(0, -98, 8)}" fill="${INK}"/><path d="${ellipse(0, -98, 6)}" fill="${mix(main, "#ffffff", 0.2)}"/><path d="${ellipse(-2, -100, 2.2)}" fill="#fff"/>`,
      );
    },
  },
  tunic: {
    sleeve: "tight",
    shape: BROAD,
    draw(s, [main, second, accent], emblem) {
      s.inside(BROAD, main);
      s.inside("M-46,-10Q0,4 48,-10L58,60L30,48L20,70L0,44L-24,68L-34,46L-58,58Z", mix(main, second, 0.25)).line(
        "M58,60L30,48L20,70L0,44L-24,68L-34,46L-58,58",
        second,
        4,
      );
      // Each point of this zigzag lies 4 below its partner in the hem above. The trim, 4 wide,
      // thus stays whole, with a strip of the main colour under it.
      s.inside("M-58,62L-34,50L-24,72L0,48L20,74L30,52L58,64L58,100L-58,100Z", mix(accent, INK, 0.25));
      lapels(s, second, mix(accent, second, 0.2), mix(main, second, 0.5));
      s.line("M50,-120Q12,-84 -42,-44", INK, 13)
        .line("M50,-120Q12,-84 -42,-44", "#8a5a3a", 9)
        .raw(
          `<path d="M50,-120Q12,-84 -42,-44" fill="none" stroke="#c8935a" stroke-width="1.6" stroke-dasharray="4 4"/>`,
        );
      // Turned by -38 degrees to lie along the strap, which falls 76 over a run of 92 to the left.
      s.raw(
        `<g transform="translate(-6 -70) rotate(-38)"><path d="M-9,-8H9V8H-9Z" fill="none" stroke="${INK}" stroke-width="7"/><path d="M-9,-8H9V8H-9Z" fill="none" stroke="${GOLD}" stroke-width="4"/></g>`,
      );
      s.inside("M-45,-46Q0,-34 47,-46L49,-18Q0,-6 -47,-18Z", mix(accent, "#6a4030", 0.4)).line(
        "M-45,-46Q0,-34 47,-46M-47,-18Q0,-6 49,-18",
        INK,
        2.4,
      );
      s.raw(`<path d="M-12,-40L12,-40L12,-14L-12,-14Z" fill="${GOLD}" stroke="${INK}" stroke-width="2.6"/>`);
      // The plate reaches from y -40 to -14, so -27 is its middle, and at 0.9 the sign is 18 wide
      // within its 24.
      stitched(s, emblem, [[0, -27, 0.9]], "#7a4a1c");
      s.raw(
        `<path d="M28,-24L50,-28L52,4Q40,12 28,4Z" fill="#a8713f" stroke="${INK}" stroke-width="2.6"/><path d="M28,-24L50,-28L50,-12Q38,-4 28,-10Z" fill="#8a5a34" stroke="${INK}" stroke-width="2"/><circle cx="39" cy="-10" r="3" fill="${GOLD}"/>`,
      );
      stitched(s, emblem, [[-44, -94, 0.9]], mix(second, main, 0.2));
    },
  },
  armor: {
    sleeve: "plate",
    shape: BROAD,
    draw(s, [main, second, accent], emblem) {
      s.inside(BROAD, mix(main, INK, 0.25));
      for (let row = 0; row < 4; row++)
        for (let i = -3; i <= 3; i++) {
          // Odd rows shift by 8, about half a scale, so that the joints alternate. Row 1 with i -3
          // gives x -43 and y 25. Scales are 18 wide on a step of 17, so neighbours overlap by 1;
          // between the rows the dark ground shows.
          const [x, y] = [i * 17 + (row % 2) * 8, 2 + row * 23];
          s.raw(
            `<path d="M${x - 9},${y}H${x + 9}V${y + 14}Q${x},${y + 27} ${x - 9},${y + 14}Z" fill="${row % 2 ? main : mix(main, second, 0.2)}" stroke="${INK}" stroke-width="2"/><path d="M${x - 5},${y + 13}Q${x},${y + 20} ${x + 5},${y + 13}" fill="none" stroke="${second}" stroke-width="1.6"/>`,
          );
        }
      s.inside(
        "M-50,-126Q-24,-112 0,-118Q24,-112 52,-126Q56,-90 46,-58Q24,-38 0,-34Q-24,-38 -46,-58Q-56,-90 -50,-126Z",
        main,
      ).line(
        "M-50,-126Q-24,-112 0,-118Q24,-112 52,-126Q56,-90 46,-58Q24,-38 0,-34Q-24,-38 -46,-58Q-56,-90 -50,-126Z",
        INK,
        2.6,
      );
      s.line(
        "M-45,-119Q-24,-107 0,-112Q24,-107 47,-119Q50,-90 41,-61Q22,-44 0,-40Q-22,-44 -41,-61Q-50,-90 -45,-119Z",
        second,
        3.4,
      ).line("M0,-112L0,-40M-40,-66Q-18,-70 -12,-80M40,-66Q18,-70 12,-80", second, 2.6);
      s.raw(
        `<path d="${star(0, -82, 22, 15, 8)}" fill="${second}" stroke="${INK}" stroke-width="2.6"/><path d="${ellipse(0, -82, 12)}" fill="${accent}" stroke="${INK}" stroke-width="2"/><path d="${ellipse(-4, -87, 3.4, 2.4)}" fill="#fff"/>`,
      );
      stitched(s, emblem, [[0, -81, 0.75]], "#fff3d0");
      s.inside("M-47,-38Q0,-24 49,-38L50,-10Q0,4 -48,-10Z", "#6a4030").line(
        "M-47,-38Q0,-24 49,-38M-48,-10Q0,4 50,-10",
        second,
        3,
      );
      s.raw(
        `<path d="M-15,-30Q0,-38 15,-30L17,-6Q0,8 -17,-6Z" fill="${second}" stroke="${INK}" stroke-width="2.6"/><path d="M-8,-20Q0,-12 8,-20M-8,-10Q0,-4 8,-10" fill="none" stroke="${INK}" stroke-width="2"/>`,
      );
      // The collar comes after the breastplate, whose upper edge it covers. It starts at -146, a
      // little above the outline, and is cut off there.
      s.raw(
        `<path d="M-24,-146Q0,-124 24,-146L32,-122Q0,-104 -32,-122Z" fill="${accent}" stroke="${INK}" stroke-width="2.6"/><path d="M-26,-128Q0,-112 26,-128" fill="none" stroke="${second}" stroke-width="2.6"/>`,
      );
    },
  },
  cloak: {
    sleeve: "wide",
    shape: SLIM + CLOAK,
    draw(s, [main, second, accent], emblem) {
      // Whatever is worn beneath is finished first, belt and signs included. The panels then cover
      // the ends of the belt, and only the strip between them stays visible.
      s.inside(SLIM, second);
      s.line("M0,-126L0,96M-20,-10L-24,96M20,-10L24,96", mix(second, INK, 0.35), 2.2);
      s.inside("M-38,-46Q0,-34 40,-46L42,-22Q0,-10 -40,-22Z", mix(main, INK, 0.3)).line(
        "M-38,-46Q0,-34 40,-46M-40,-22Q0,-10 42,-22",
        accent,
        2.4,
      );
      stitched(
        s,
        emblem,
        [
          [0, -28, 0.9],
          [0, 30, 1.2],
          [0, 66, 1],
        ],
        accent,
      );
      s.inside(CLOAK, main);
      // The accent line retraces the inner edges of CLOAK, so it has to change with them.
      s.line("M-14,-112Q-36,0 -30,98M16,-112Q40,0 34,98", accent, 4).line(
        "M-52,-100Q-62,-20 -62,96M54,-100Q62,-20 62,96M-40,-60Q-46,10 -46,96M42,-60Q48,10 48,96",
        mix(main, INK, 0.45),
        2.2,
      );
      stitched(
        s,
        emblem,
        [
          [-58, 60, 1.1],
          [-54, 20, 0.9],
          [60, 60, 1.1],
          [56, 20, 0.9],
        ],
        mix(accent, main, 0.35),
      );
      s.raw(
        `<path d="M-34,-142L-22,-112L-12,-122L0,-106L12,-122L24,-112L36,-142Q0,-116 -34,-142Z" fill="${mix(second, "#ffffff", 0.3)}" stroke="${INK}" stroke-width="2.6" stroke-linejoin="round"/><path d="M-14,-104Q0,-92 16,-104" fill="none" stroke="${GOLD}" stroke-width="3.4"/><path d="${ellipse(-16, -106, 7)}${ellipse(18, -106, 7)}" fill="${GOLD}" stroke="${INK}" stroke-width="2.2"/><path d="${ellipse(-16, -106, 3)}${ellipse(18, -106, 3)}" fill="${accent}"/>`,
      );
    },
  },
  mermaid: {
    sleeve: "bare",
    shape: SLIM,
    draw(s, [main, second, accent], emblem) {
      // Skin over the whole outline first, because this costume leaves shoulders and waist bare;
      // everything after it is laid on top.
      s.inside(SLIM, "#ffe6d3");
      s.inside("M-39,-32Q0,-20 41,-32Q52,0 60,40L66,100L-66,100L-60,40Q-52,0 -39,-32Z", main);
      for (let row = 0; row < 5; row++)
        s.line(
          Array.from({ length: 9 }, (_, i) => {
            // An arc is 17 wide like the step, so the arcs of a row join into one line. Nine of
            // them, from -68 to 85 in the even rows, reach past both sides, and the clip trims
            // them.
            const x = -68 + i * 17 + (row % 2) * 8;
            return `M${x},${-6 + row * 22}q8,13 17,0`;
          }).join(""),
          mix(second, main, 0.25),
          2.6,
        );
      const bodice = "M-58,-100Q-40,-88 -26,-110Q-12,-106 0,-90Q12,-106 26,-110Q40,-88 59,-100L44,-28Q0,-12 -42,-28Z";
      s.inside(bodice, mix(second, main, 0.35)).line(bodice, INK, 2.4);
      s.inside(
        "M-54,-98Q-40,-86 -26,-108Q-12,-104 -1,-88Q-6,-62 -28,-60Q-52,-64 -54,-98ZM55,-98Q40,-86 26,-108Q12,-104 1,-88Q6,-62 28,-60Q52,-64 55,-98Z",
        accent,
      );
      s.line(
        "M-28,-62L-44,-88M-28,-62L-28,-102M-28,-62L-12,-90M28,-62L44,-88M28,-62L28,-102M28,-62L12,-90M-24,-50Q0,-40 24,-50M-26,-38Q0,-28 26,-38",
        mix(accent, INK, 0.3),
        2,
      );
      // The string of pearls sags in a parabola. 576 is 24 squared, so the outermost pearls stay
      // at y -118, while the middle one hangs 0.018 times 576, about 10.4, lower.
      s.raw(
        [-24, -16, -8, 0, 8, 16, 24]
          .map(
            (x) =>
              `<circle cx="${x}" cy="${-118 + (576 - x * x) * 0.018}" r="4.4" fill="#f7f1ff" stroke="${INK}" stroke-width="1.8"/>`,
          )
          .join(""),
      );
      // Laid over the line where skin and tail meet, so the bodice seems to run on into the
      // scales.
      s.raw(
        `<path d="M-40,-38Q0,-22 42,-38L40,-24L26,-14L14,-22L0,-8L-14,-22L-26,-14L-40,-24Z" fill="${second}" stroke="${INK}" stroke-width="2.4" stroke-linejoin="round"/>`,
      );
      stitched(s, emblem, [[0, -104, 0.7]], main);
    },
  },
};

export function dressed(look: PersonLook, emblem: Emblem): { sketch: Sketch; sleeve: Sleeve } {
  // The costume has to be a key of costumes, or taking it apart fails. As draw is called on its
  // own here, it can't reach its costume through this.
  const { draw, sleeve, shape } = costumes[look.costume];
  const inner = new Sketch(0);
  draw(inner, look.colors, emblem);
  // The shadow of the head on the collar. It is added after draw and inside the clip, so it
  // darkens any costume without spilling over the outline.
  const neck = `<path d="${ellipse(6, -142, 46, 26)}" fill="#5a1a4c" opacity="0.3"/>`;
  // The first argument is the clipped drawing, the second the bare outline without a fill of its
  // own. Both are built from the same shape, so the edge of the clothes can't drift away from what
  // is painted.
  return {
    sleeve,
    sketch: new Sketch(4).raw(
      `<clipPath id="clothes"><path d="${shape}"/></clipPath><g clip-path="url(#clothes)">${inner.svg()}${neck}</g>`,
      `<path d="${shape}"/>`,
    ),
  };
}
