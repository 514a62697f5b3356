/*
 * Draws the things a figure can hold, as vector sketches looked up by a key such as "sword" or
 * "whale". The function found there takes the three costume colours, builds a fresh Sketch by
 * chained calls and returns it. Shafted things mostly start from a common pole, and two of the
 * blades share one builder. Coordinates follow SVG, so negative y lies above the hand and positive
 * y below it. The table is keyed by plain string, so the compiler does not notice a key without an
 * entry.
 */
import { ellipse, INK, mix, polygon, Sketch, star } from "../sketch";

const WOOD = "#8a5a34";
const STEEL = "#dfe6f2";
const GOLD = "#f0b84a";

/**
 * The shaft runs straight through the hand: pole(44, -84) reaches 44 units down and 84 up. Callers
 * chain the head onto the returned sketch, so a change of the upper end means moving the head as
 * well.
 */
const pole = (from: number, to: number, color = WOOD, width = 6) =>
  new Sketch().cord(`M0,${from}L0,${to}`, color, width);

/**
 * The width is half the breadth, and the shoulders sit 12 below the tip. With 104 and 7 the steel
 * spans x -7 to 7, narrows from y -92 and ends at y -104, and its groove runs from -14 to -90. A
 * length under 28 would turn the groove upside down. The guard, from -12 to -5, overlaps the foot
 * of the steel at -10 and the top of the grip at -6.
 */
function blade(length: number, width: number, guard: string): Sketch {
  return new Sketch()
    .cord("M0,16L0,-6", "#4a2f3a", 7)
    .fill(`M${-width},-10L${-width},${-length + 12}L0,${-length}L${width},${-length + 12}L${width},-10Z`, STEEL)
    .line(`M0,-14L0,${-length + 14}`, "#a9b6cf", 2)
    .fill("M-14,-12L14,-12L11,-5L-11,-5Z", guard)
    .fill(ellipse(0, 17, 5), guard);
}

/** Held upright, the hand at (0, 0). Colours: main, second, accent of the costume. */
export const weapons: Record<string, (colors: [string, string, string]) => Sketch> = {
  // Colours are taken by position, so the empty places skip main and second; dropping a comma
  // would silently pick another colour.
  sword: ([, , accent]) => blade(104, 7, accent),
  dagger: ([, second]) => blade(52, 6, second),
  katana: ([, second]) =>
    new Sketch()
      .cord("M0,22L0,-6", "#33263f", 7)
      .fill("M-5,-8Q-10,-70 10,-112Q10,-60 5,-8Z", STEEL)
      .line("M1,-14Q0,-70 9,-104", "#9fadc8", 2)
      .fill(ellipse(0, -7, 11, 4), second),
  spear: ([, , accent]) =>
    pole(44, -84)
      .fill("M-8,-82Q0,-96 0,-122Q0,-96 8,-82Q0,-74 -8,-82Z", STEEL)
      .fill(ellipse(0, -78, 8, 6), accent),
  trident: ([, , accent]) =>
    pole(44, -70, "#5b86a8")
      .cord("M-18,-104Q-18,-74 0,-72Q18,-74 18,-104M0,-72L0,-112", accent, 6)
      .fill(ellipse(0, -70, 7), "#8fe0e8"),
  // Needs no costume colours, which the type allows: a function may take fewer parameters than it
  // is given.
  scythe: () =>
    pole(46, -96).fill("M-4,-98Q44,-112 78,-66Q44,-88 2,-80Z", STEEL).line("M8,-92Q44,-98 66,-76", "#9fadc8", 2),
  sickle: () => pole(12, -20).fill("M-4,-18Q-22,-66 26,-72Q-2,-56 6,-20Z", STEEL),
  axe: ([, second]) =>
    pole(34, -74)
      .fill("M2,-80Q34,-92 44,-62Q42,-34 2,-46Z", STEEL)
      .fill("M-2,-78Q-24,-84 -28,-64Q-24,-44 -2,-48Z", second),
  hammer: ([, second, accent]) =>
    pole(34, -56)
      .fill("M-30,-84L30,-84Q36,-66 30,-48L-30,-48Q-36,-66 -30,-84Z", second)
      .inside("M-8,-84L8,-84L8,-48L-8,-48Z", accent),
  mace: ([, second]) =>
    pole(28, -44)
      .fill(star(0, -64, 27, 20, 9), second)
      .inside(ellipse(0, -64, 13), mix(second, "#ffffff", 0.3)),
  wrench: ([, , accent]) =>
    new Sketch()
      .cord("M0,22L0,-44", accent, 9)
      .fill("M-16,-78L-16,-52Q0,-34 16,-52L16,-78L7,-72L7,-60L-7,-60L-7,-72Z", accent),
  staff: ([, second, accent]) =>
    pole(46, -84, "#6a5a8c")
      .fill(star(0, -100, 24, 11, 6), second)
      .inside(ellipse(0, -100, 8), accent),
  wand: ([, second, accent]) => pole(12, -38, accent, 5).fill(star(0, -54, 18, 8, 5), second),
  brush: ([, , accent]) =>
    pole(34, -62, "#a8713f", 7)
      .fill("M-10,-58L10,-58Q14,-82 0,-104Q-14,-82 -10,-58Z", "#2b2540")
      .fill("M-9,-64L9,-64L8,-54L-8,-54Z", accent),
  // The leaf is a sector of radius 66 about the hand, 62 degrees to either side, drawn down to a
  // point at (0, 6).
  fan: ([, second, accent]) => {
    // Angles count from straight up, positive to the right, hence the 90 taken off. For 62 and 66
    // the angle becomes -28 degrees and the result "58.3,-31.0".
    const rib = (angle: number, radius: number) => {
      const a = ((angle - 90) * Math.PI) / 180;
      return `${(Math.cos(a) * radius).toFixed(1)},${(Math.sin(a) * radius).toFixed(1)}`;
    };
    const sketch = new Sketch().fill(`M0,6L${rib(-62, 66)}A66,66 0 0,1 ${rib(62, 66)}Z`, second);
    // The rim lies between radius 66 and 50. The inner arc runs back the other way, so its sweep
    // flag is 0 where the outer one has 1.
    sketch.inside(`M${rib(-62, 66)}A66,66 0 0,1 ${rib(62, 66)}L${rib(62, 50)}A50,50 0 0,0 ${rib(-62, 50)}Z`, accent);
    // Gives six ribs, at -45, -27, -9, 9, 27 and 45 degrees. They end at 62, short of the edge at
    // 66.
    for (let angle = -45; angle <= 45; angle += 18) sketch.line(`M0,4L${rib(angle, 62)}`, INK, 1.4);
    return sketch;
  },
  // The three dashes follow the slant of the tube, so they must move with its two end points.
  flute: ([, , accent]) =>
    new Sketch()
      .cord("M-6,24L10,-58", "#d8c08a", 8)
      .line("M-2,2L0,-8M2,-16L3,-24M5,-32L6,-40", INK, 3)
      .cord("M-6,24L-14,44", accent, 3),
  drumsticks: ([, , accent]) => pole(14, -44, WOOD, 5).fill(ellipse(0, -50, 9), accent),
  bow: ([, , accent]) =>
    new Sketch()
      .cord("M-6,58Q40,30 20,0Q40,-30 -6,-58", accent, 7)
      .line("M-6,58L-6,-58", "#fff3da", 2)
      .line("M-14,0L46,0", "#f4e6c4", 3)
      .fill("M44,-6L58,0L44,6Z", STEEL),
  // The light is written as raw markup because it carries an opacity of its own.
  lantern: ([main, , accent]) =>
    new Sketch()
      .cord("M-6,6L28,-34L28,-20", WOOD, 5)
      .fill("M8,-14Q28,-24 48,-14Q58,10 48,32Q28,40 8,32Q-2,10 8,-14Z", mix(main, "#ffb040", 0.35))
      .raw(`<path d="${ellipse(28, 10, 15, 19)}" fill="#fff0b0" opacity="0.85"/>`)
      .line("M18,-16Q10,10 18,34M38,-16Q46,10 38,34", mix(main, INK, 0.3), 2)
      .fill("M14,-18L42,-18L40,-11L16,-11Z", GOLD)
      .fill("M16,33L40,33L38,39L18,39Z", GOLD)
      .cord("M28,41L28,56", accent, 4),
  bell: ([, second]) =>
    new Sketch()
      .cord("M0,8L0,-18", second, 4)
      .fill("M-16,8Q-18,-20 0,-24Q18,-20 16,8Q22,16 24,18L-24,18Q-22,16 -16,8Z", GOLD)
      .fill(ellipse(0, 21, 5), "#b5782a"),
  orb: ([, second, accent]) =>
    new Sketch()
      .fill(ellipse(6, -34, 22), mix(second, "#6fd0e8", 0.35))
      .raw(`<path d="${ellipse(-1, -43, 7, 5)}" fill="#fff" opacity="0.9"/>`)
      .line("M-18,-18Q6,4 30,-18", accent, 4),
  lotus: ([main]) =>
    pole(10, -22, "#4f9a5c", 5)
      .fill("M0,-18Q-44,-22 -36,-50Q-14,-44 0,-18Q14,-44 36,-50Q44,-22 0,-18Z", main)
      .fill("M0,-18Q-26,-40 0,-72Q26,-40 0,-18Z", mix(main, "#ffffff", 0.45)),
  // The square hole measures 12 and is centred on the coin at (4, -14).
  coins: () =>
    new Sketch()
      .fill(ellipse(4, -14, 19), GOLD)
      .inside(
        polygon([
          [-2, -20],
          [10, -20],
          [10, -8],
          [-2, -8],
        ]),
        "#8a5a1c",
      )
      .cord("M4,6L4,26", "#e8604c", 4),
  lute: ([main, second]) =>
    new Sketch()
      .cord("M4,-40L22,-92", "#5a3424", 8)
      .fill("M4,-50Q40,-30 22,10Q4,36 -18,16Q-34,-14 4,-50Z", mix(main, "#c98a4a", 0.65))
      .line("M0,8L20,-84M8,8L24,-84", second, 1.5)
      .line("M-8,8L16,14", INK, 3),
  teapot: ([, second, accent]) =>
    new Sketch()
      .cord("M-14,-8Q-40,-20 -18,-36", accent, 5)
      .fill("M20,-22Q38,-26 44,-44L50,-40Q46,-10 18,-4Z", second)
      .fill("M-20,-34Q2,-44 24,-34Q34,-8 16,4L-12,4Q-30,-8 -20,-34Z", second)
      .fill("M-10,-38Q2,-50 14,-38Z", accent)
      .line("M42,-52Q36,-62 44,-70M50,-54Q46,-64 54,-72", "#ffffff", 3),
  whale: () =>
    new Sketch()
      .fill(
        "M-26,-30Q-20,-64 22,-60Q48,-54 58,-76Q70,-66 62,-52Q72,-44 70,-34Q52,-36 44,-24Q20,0 -8,-4Q-26,-8 -26,-30Z",
        "#4a86d0",
      )
      .inside("M-24,-22Q4,-12 36,-22Q14,-2 -8,-6Q-22,-8 -24,-22Z", "#eaf6ff")
      .fill(ellipse(-8, -34, 3.5), INK, 0)
      .line("M4,-66Q-2,-80 -12,-80M4,-66Q8,-82 18,-82", "#bfe6ff", 4),
  // Hangs below the hand, unlike the shafted things: the strings start at the cross bar and lead
  // down to the head around y 24 and the body from y 36 to 62.
  puppet: ([main, second]) =>
    new Sketch()
      .line("M0,-2L-14,18M0,-2L14,18M0,-2L0,12", "#f4e6f0", 1.5)
      .fill("M-10,36L10,36L16,62L-16,62Z", main)
      .fill(ellipse(0, 24, 14), second)
      .line("M-6,22L-2,26M-2,22L-6,26M3,22L7,26M7,22L3,26", INK, 2)
      .cord("M-20,-4L20,-4M0,-14L0,6", WOOD, 5),
};
