/*
 * Holds the drawings a person can wear or grow, in four tables keyed by name: headgear, things on
 * the back, tails and hanging hair. `person` looks up a name and calls the entry with the look,
 * which supplies the colours. Each call builds new sketches, so the caller may add to the result
 * without touching another figure. Coordinates are those of the standing figure, so an entry fits
 * only while the head and body keep their places. Within a sketch, later shapes cover earlier
 * ones, and many entries depend on that order.
 */
import type { PersonLook } from "../cast";
import { ellipse, INK, mix, polygon, Sketch, star } from "../sketch";

/**
 * Fixed, so ornaments stay gold whatever colours the look has. The tunic's buckle in `person`
 * spells out the same value and has to be changed along with it.
 */
const GOLD = "#f0b84a";

/**
 * Two layers around the face: `person` adds `behind` before the face and `front` after it, all in
 * the head's one sketch. Either may be left out.
 */
interface Worn {
  behind?: Sketch;
  front?: Sketch;
}

/**
 * Works in two steps: the four outlines are fixed when the table is built, and the function it
 * returns takes the look later. This lets each kind of ear be a single table entry.
 */
const ears = (left: string, right: string, innerLeft: string, innerRight: string) => (look: PersonLook) => ({
  behind: new Sketch()
    .fill(left, look.hairColor)
    .fill(right, look.hairColor)
    .inside(innerLeft, mix(look.hairColor, "#ffd9d0", 0.7))
    .inside(innerRight, mix(look.hairColor, "#ffd9d0", 0.7)),
});

/**
 * Draws into the sketch it is given and returns the same one, so several blossoms can share a
 * sketch. Petal centres lie 0.62 of `size` out with a radius of 0.52, so a blossom reaches 1.14
 * times `size`: about 21.7 for size 19.
 */
function blossom(sketch: Sketch, x: number, y: number, size: number, color: string): Sketch {
  for (let i = 0; i < 5; i++) {
    // Five petals, 72 degrees apart. Since y grows downwards, -90 degrees points straight up, so
    // the first petal stands above the middle at (x, y - 0.62 * size).
    const a = (i * 72 - 90) * (Math.PI / 180);
    sketch.fill(ellipse(x + Math.cos(a) * size * 0.62, y + Math.sin(a) * size * 0.62, size * 0.52), color);
  }
  // Must follow the petals: their inner edges stop at 0.1 of `size` from the middle, and this disc
  // of 0.34 covers the place where they meet.
  return sketch.inside(ellipse(x, y, size * 0.34), GOLD);
}

/** What is worn on the head, in the figure's coordinates. */
export const tops: Record<string, (look: PersonLook) => Worn> = {
  foxears: ears(
    "M-46,-232Q-64,-284 -50,-304Q-22,-286 -6,-256Z",
    "M20,-258Q36,-290 62,-304Q76,-276 62,-230Z",
    "M-40,-240Q-50,-276 -46,-288Q-28,-276 -18,-254Z",
    "M32,-256Q44,-280 58,-290Q64,-268 56,-240Z",
  ),
  catears: ears(
    "M-46,-228L-46,-284Q-20,-276 -4,-254Z",
    "M18,-256Q36,-278 62,-284L62,-228Z",
    "M-38,-238L-38,-272Q-22,-266 -14,-254Z",
    "M30,-254Q42,-268 54,-272L54,-240Z",
  ),
  lionears: ears(ellipse(-40, -250, 20), ellipse(56, -250, 20), ellipse(-40, -250, 10), ellipse(56, -250, 10)),
  // The ears are a pale form of the hair colour, not a fixed white, so they still match the hair.
  // The right one folds over, its tip hanging at (96, -296).
  rabbitears: (look) => {
    const white = mix(look.hairColor, "#ffffff", 0.5);
    return {
      behind: new Sketch()
        .fill("M-30,-244Q-58,-330 -36,-346Q-8,-340 -6,-250Z", white)
        .inside("M-24,-256Q-42,-320 -32,-332Q-16,-326 -14,-258Z", "#f2a0b4")
        .fill("M20,-250Q26,-330 52,-344Q92,-330 96,-296Q70,-312 60,-306Q58,-270 44,-244Z", white)
        .inside("M28,-256Q34,-316 52,-326Q52,-290 38,-252Z", "#f2a0b4"),
    };
  },
  // Lies behind the face, so that the drawing of the head can cover the roots of the horns.
  horns: (look) => ({
    behind: new Sketch()
      .fill("M-36,-240Q-66,-270 -50,-318Q-38,-288 -4,-260Z", look.colors[1])
      .fill("M26,-260Q58,-286 66,-318Q84,-272 56,-238Z", look.colors[1])
      .line("M-46,-268L-34,-276M-50,-284L-42,-290M58,-276L72,-268M62,-290L74,-284", INK, 2),
  }),
  // Lies in front, unlike the other horns, because these grow out of the forehead and their roots
  // have to be seen.
  oni: () => ({
    front: new Sketch()
      .fill("M-22,-246Q-22,-280 -14,-292Q-2,-276 2,-250Q-10,-256 -22,-246Z", GOLD)
      .fill("M24,-250Q32,-280 44,-290Q50,-270 46,-242Q36,-252 24,-250Z", GOLD),
  }),
  oxhorns: () => ({
    behind: new Sketch()
      .fill("M-34,-226Q-100,-226 -92,-288Q-74,-252 -26,-254Z", "#f0e2c4")
      .fill("M46,-254Q96,-252 112,-288Q120,-228 52,-224Z", "#f0e2c4")
      .inside("M-92,-288Q-96,-262 -84,-246L-74,-260Q-86,-270 -92,-288Z", "#6a5040")
      .inside("M112,-288Q118,-262 104,-246L94,-260Q106,-270 112,-288Z", "#6a5040"),
  }),
  antlers: () => ({
    behind: new Sketch()
      .cord("M-24,-248Q-50,-280 -44,-322M-42,-286L-70,-306M-46,-302L-28,-326", "#b98148", 8)
      .cord("M36,-248Q62,-280 58,-322M54,-286L84,-306M60,-302L42,-326", "#b98148", 8),
  }),
  dragonhorns: (look) => ({
    behind: new Sketch()
      .cord("M-26,-246Q-46,-274 -66,-282M-44,-270L-42,-296", look.colors[2], 9)
      .cord("M38,-246Q60,-274 82,-282M58,-270L58,-296", look.colors[2], 9),
  }),
  // The knot comes last to hide the inner ends of the two loops.
  ribbon: (look) => ({
    front: new Sketch()
      .fill("M-8,-262Q-50,-296 -54,-262Q-50,-234 -8,-256Z", look.colors[0])
      .fill("M0,-262Q40,-298 46,-264Q42,-236 0,-256Z", look.colors[0])
      .fill(ellipse(-4, -259, 9), look.colors[1]),
  }),
  flowers: (look) => {
    // The largest blossom goes first and the smaller ones overlap it. The first two are about 31
    // apart while their reaches add up to about 39, so moving one far opens a gap in the bunch.
    const sketch = new Sketch(4);
    blossom(sketch, -38, -236, 19, mix(look.colors[0], "#ffffff", 0.35));
    blossom(sketch, -14, -256, 15, mix(look.colors[1], "#ffffff", 0.2));
    blossom(sketch, -50, -212, 12, look.colors[1]);
    return { front: sketch };
  },
  // Petals go from the widest to the narrowest, each layer paler than the one before, and share
  // the foot (4, -252). Reversing the order would bury the bright middle petal.
  lotus: (look) => ({
    front: new Sketch()
      .fill("M4,-252Q-52,-252 -50,-282Q-22,-284 4,-252Q26,-284 58,-282Q60,-252 4,-252Z", look.colors[0])
      .fill(
        "M4,-252Q-30,-280 -16,-300Q4,-288 4,-252Q4,-288 26,-300Q38,-280 4,-252Z",
        mix(look.colors[0], "#ffffff", 0.4),
      )
      .fill("M4,-252Q-12,-284 4,-310Q20,-284 4,-252Z", mix(look.colors[0], "#ffffff", 0.65)),
  }),
  // The loose ends start at the band's left end, (-46, -222). As the figure looks to the right,
  // they trail behind it.
  band: (look) => ({
    front: new Sketch()
      .cord("M-46,-222Q6,-252 62,-226", look.colors[2], 8)
      .cord("M-46,-222Q-74,-220 -88,-198M-46,-220Q-66,-206 -72,-182", look.colors[2], 6),
  }),
  goggles: (look) => ({
    front: new Sketch()
      .cord("M-48,-228Q6,-262 64,-230", "#5a4030", 9)
      .fill(ellipse(0, -250, 18), GOLD)
      .fill(ellipse(38, -246, 16), GOLD)
      .inside(ellipse(0, -250, 11), look.colors[2])
      .inside(ellipse(38, -246, 10), look.colors[2]),
  }),
  // The darker underside comes first; the cone then covers its upper part and leaves a strip
  // showing as the rim.
  douli: () => ({
    front: new Sketch()
      .fill("M-92,-218Q0,-262 104,-220Q110,-212 96,-212Q4,-236 -84,-210Q-98,-210 -92,-218Z", "#a87a3c")
      .fill("M-92,-218Q-40,-262 2,-302Q10,-306 16,-300Q56,-260 104,-220Q4,-252 -92,-218Z", "#d9b066")
      .line("M6,-300L-40,-234M8,-300L6,-242M10,-300L56,-234", "#a87a3c", 2)
      .line("M-62,-238Q4,-268 76,-240M-30,-264Q8,-280 44,-264", "#a87a3c", 2),
  }),
  // The side flaps come before the cap, which covers their inner ends at x = -36 and x = 50.
  scholar: (look) => ({
    front: new Sketch()
      .fill("M-104,-262Q-70,-276 -36,-256L-36,-246Q-70,-256 -104,-250Z", "#2a2540")
      .fill("M124,-260Q86,-274 50,-254L50,-244Q86,-254 124,-248Z", "#2a2540")
      .fill("M-44,-230Q-46,-272 -26,-290Q8,-302 40,-290Q62,-272 60,-230Q8,-254 -44,-230Z", "#352f52")
      .line("M-42,-240Q8,-262 58,-240", look.colors[1], 5)
      .fill(ellipse(8, -264, 7), GOLD),
  }),
  judge: (look) => ({
    front: new Sketch()
      .fill("M-40,-232L-34,-316Q8,-330 50,-316L58,-232Q8,-256 -40,-232Z", look.colors[0])
      .inside("M-12,-244L-10,-320L26,-320L30,-244Q8,-252 -12,-244Z", "#1f1b2e")
      .line("M0,-306L18,-306M9,-306L9,-276M-2,-290L20,-290M0,-274L18,-274", GOLD, 4)
      .line("M-38,-240Q8,-262 56,-240", GOLD, 5),
  }),
  crown: (look) => ({
    front: new Sketch()
      .fill("M-26,-246L-36,-284L-12,-268L8,-300L28,-268L54,-284L44,-244Q8,-260 -26,-246Z", GOLD)
      .fill(ellipse(8, -268, 6, 8), look.colors[0])
      .inside(ellipse(-16, -260, 3.5), "#fff4d0")
      .inside(ellipse(32, -260, 3.5), "#fff4d0"),
  }),
  pearls: (look) => {
    // The thread goes down first so that the pearls sit on it. Their radii grow from 5 at the
    // sides to 9 at (18, -243), right of the middle, which suits a head turned to the right.
    const sketch = new Sketch(4).line("M-44,-222Q6,-256 62,-226", GOLD, 3);
    for (const [x, y, r] of [
      [-36, -228, 5],
      [-20, -237, 6],
      [-2, -242, 7],
      [18, -243, 9],
      [37, -238, 7],
      [52, -231, 5],
    ] as const)
      sketch.fill(ellipse(x, y, r), "#f7f1ff", 0.6);
    return { front: sketch.fill("M-2,-262Q18,-292 38,-262Q18,-252 -2,-262Z", look.colors[2]) };
  },
  shellpin: (look) => ({
    front: new Sketch()
      .fill("M-34,-226Q-74,-236 -66,-272Q-44,-286 -20,-272Q-12,-240 -34,-226Z", look.colors[2])
      .line("M-36,-232L-56,-268M-36,-232L-42,-276M-34,-232L-26,-270", mix(look.colors[2], INK, 0.35), 2)
      .fill(star(-10, -260, 13, 6, 5), GOLD),
  }),
  // Sits at the left side of the head, clear of the face. The cord is drawn last and runs from the
  // mask across the forehead.
  mask: (look) => ({
    front: new Sketch()
      .fill("M-72,-262L-56,-246L-34,-252L-20,-272Q-8,-226 -36,-206Q-66,-210 -72,-262Z", "#f8f2ea")
      .line("M-58,-236Q-52,-242 -46,-234M-36,-238Q-28,-246 -22,-240", look.colors[0], 4)
      .line("M-42,-216L-36,-222L-32,-216", look.colors[0], 3)
      .cord("M-20,-244Q20,-262 60,-228", look.colors[2], 4),
  }),
  // Needs both layers: the front outline runs round the outside and back along the inner edge,
  // leaving an opening for the face, while the darker shape behind fills the inside of the hood.
  // Change the two outlines together, or the background may show between them.
  hood: (look) => ({
    behind: new Sketch().fill("M-70,-140Q-96,-290 4,-304Q100,-296 84,-140Z", mix(look.colors[0], INK, 0.35)),
    front: new Sketch()
      .fill(
        "M-72,-138Q-92,-280 -8,-304Q-2,-318 12,-318Q10,-308 14,-304Q100,-290 82,-146L62,-168Q76,-244 10,-258Q-50,-250 -42,-150Z",
        look.colors[0],
      )
      .line("M-42,-152Q-50,-250 10,-258Q74,-246 62,-170", look.colors[2], 4),
  }),
  // The brim comes before the cone so that the cone stands on it, and the ball at the tip comes
  // last to cover the point.
  starhat: (look) => ({
    front: new Sketch()
      .fill("M-64,-226Q0,-268 82,-232Q88,-220 74,-218Q2,-244 -58,-214Q-72,-216 -64,-226Z", look.colors[1])
      .fill("M-44,-236Q-28,-318 -64,-342Q18,-346 60,-240Q4,-262 -44,-236Z", look.colors[0])
      .inside(star(6, -272, 13, 6, 5), look.colors[2])
      .inside(star(-18, -312, 7, 3, 5), look.colors[2])
      .fill(ellipse(-66, -342, 8), look.colors[2]),
  }),
  phoenix: (look) => ({
    behind: new Sketch()
      .fill("M-6,-250Q-60,-290 -78,-270Q-70,-244 -20,-236Z", look.colors[1])
      .fill("M-6,-254Q-40,-320 -58,-316Q-60,-286 -22,-244Z", look.colors[0])
      .fill("M22,-254Q56,-320 74,-316Q78,-286 40,-244Z", look.colors[0])
      .fill("M24,-250Q76,-290 96,-270Q88,-244 38,-236Z", look.colors[1]),
    front: new Sketch()
      .fill("M-24,-248Q-14,-276 8,-292Q30,-276 42,-246Q8,-264 -24,-248Z", GOLD)
      .fill(ellipse(8, -268, 7), look.colors[0]),
  }),
};

/**
 * Makes a pair from one wing drawn to the left of its root at (0, 0). `size` scales about that
 * root, so the wings stay fixed to the shoulders at any size.
 */
function wings(color: string, tip: string, size: number): Sketch {
  const wing = new Sketch()
    .fill(
      "M0,0Q-34,-74 -112,-78Q-104,-64 -118,-52Q-104,-46 -112,-30Q-94,-28 -98,-10Q-78,-10 -78,8Q-56,6 -52,20Q-24,20 0,0Z",
      color,
    )
    .inside("M-112,-78Q-104,-64 -118,-52Q-104,-46 -112,-30Q-94,-28 -98,-10Q-84,-26 -86,-46Q-92,-62 -112,-78Z", tip)
    .line("M-10,-8Q-44,-40 -94,-54M-12,-2Q-48,-22 -90,-26M-10,4Q-42,2 -74,0", mix(color, INK, 0.35), 2);
  // The negative x scale mirrors the far wing, and the factor 0.9 makes it narrower than the near
  // one. For size 1.1 the scales are (-0.99, 1.1) and 1.1, which puts the outermost points at
  // about x = 139 and x = -148.
  return new Sketch()
    .add(wing, `translate(22 -116) scale(${-size * 0.9} ${size})`)
    .add(wing, `translate(-18 -116) scale(${size})`);
}

/**
 * The cloth's corners are multiples of `lean`, so its sign turns pole and cloth together. With x =
 * -22 and lean = -34 the pole's top is at x = -56 and the far corner at about -110; a lean of 34
 * gives the mirrored flag.
 */
const flag = (x: number, lean: number, color: string) =>
  new Sketch()
    .cord(`M${x},-90L${x + lean},-250`, "#8a5a34", 5)
    .fill(
      `M${x + lean},-248L${x + lean * 2.6},-236L${x + lean * 2.2},-214L${x + lean * 2.5},-186L${x + lean * 0.75},-180Z`,
      color,
    );

/** What hangs on the back, behind everything else. */
export const backs: Record<string, (look: PersonLook) => Sketch> = {
  cape: ({ colors }) =>
    new Sketch()
      .fill(
        "M-30,-136Q-74,-76 -84,-14Q-58,-22 -44,-6Q-14,-16 6,-4Q30,-16 52,-6Q60,-20 76,-16Q66,-84 30,-136Z",
        colors[2],
      )
      .line("M-34,-112Q-56,-60 -58,-24M30,-110Q50,-60 52,-20M0,-60L4,-16", mix(colors[2], INK, 0.35), 2),
  // The second streamer is darker and lies over the first, which keeps the two apart where they
  // overlap.
  scarf: ({ colors }) =>
    new Sketch()
      .fill("M-14,-142Q-70,-160 -124,-124L-116,-108Q-70,-132 -14,-122Z", colors[2])
      .fill("M-14,-132Q-60,-126 -100,-78L-84,-72Q-58,-104 -12,-116Z", mix(colors[2], INK, 0.18)),
  ribbonback: ({ colors }) =>
    new Sketch()
      .cord("M-30,-110Q-100,-150 -92,-210Q-84,-262 -110,-290", mix(colors[1], "#ffffff", 0.2), 10)
      .cord("M30,-110Q104,-140 96,-196Q88,-250 116,-276", mix(colors[1], "#ffffff", 0.2), 10)
      .cord("M-34,-100Q-88,-80 -96,-20M34,-100Q84,-80 92,-20", mix(colors[1], "#ffffff", 0.2), 9),
  feather: ({ colors }) => wings(mix(colors[1], "#ffffff", 0.2), colors[0], 0.95),
  crow: ({ colors }) => wings("#3a3a5c", colors[1], 1.1),
  phoenix: ({ colors }) => wings("#ee6a2c", colors[1], 1.25),
  butterfly: ({ colors }) => {
    // Drawn from a root at (0, 0) like the feathered wing, so that it can be mirrored and moved to
    // either shoulder. The mirrored copy goes first and ends up beneath.
    const wing = new Sketch()
      .fill("M0,0Q-30,-96 -104,-92Q-128,-50 -78,-14Q-98,20 -62,44Q-24,44 0,0Z", colors[0])
      .inside("M-20,-20Q-46,-74 -94,-78Q-104,-48 -66,-24Z", colors[1])
      .inside(ellipse(-56, 16, 15), colors[2])
      .inside(ellipse(-84, -62, 9), colors[2]);
    return new Sketch().add(wing, "translate(20 -112) scale(-0.95 1)").add(wing, "translate(-14 -112)");
  },
  halo: ({ colors }) => {
    const gold = mix(colors[2], GOLD, 0.5);
    const sketch = new Sketch().cord(ellipse(8, -206, 88), gold, 6);
    // Twelve beads, 30 degrees apart, at radius 104, which is 16 outside the ring of 88. Steps 0,
    // 3, 6 and 9 give the larger beads in the second colour, at the right, bottom, left and top;
    // step 3, for instance, lands at (8, -102).
    for (let i = 0; i < 12; i++) {
      const a = (i * Math.PI) / 6;
      sketch.fill(ellipse(8 + Math.cos(a) * 104, -206 + Math.sin(a) * 104, i % 3 ? 4 : 8), i % 3 ? gold : colors[1]);
    }
    return sketch;
  },
  shell: ({ colors }) => {
    const sketch = new Sketch().fill(
      "M8,-96Q-96,-120 -102,-214Q-86,-228 -78,-250Q-52,-258 -40,-282Q-14,-280 8,-298Q30,-280 56,-282Q68,-258 94,-250Q102,-228 118,-214Q112,-120 8,-96Z",
      mix(colors[2], "#ffffff", 0.25),
    );
    // Ends of the ribs, in pairs mirrored about x = 8: -84 goes with 100, -60 with 76, -28 with
    // 44. They stop short of the scalloped edge, so move them along with the outline.
    for (const [x, y] of [
      [-84, -216],
      [-60, -254],
      [-28, -280],
      [8, -290],
      [44, -280],
      [76, -254],
      [100, -216],
    ])
      sketch.line(`M8,-100L${x},${y}`, mix(colors[2], INK, 0.25), 2.4);
    return sketch;
  },
  cloud: () =>
    new Sketch()
      .fill(
        "M-96,-20Q-128,-30 -112,-58Q-112,-90 -78,-84Q-60,-112 -30,-92L40,-92Q66,-112 84,-84Q118,-88 116,-56Q132,-28 98,-20Q60,-2 40,-16Q0,4 -36,-16Q-64,0 -96,-20Z",
        "#eaf4ff",
        0.7,
      )
      .line("M-92,-48Q-74,-66 -62,-48M78,-48Q94,-66 104,-46", "#a9c8ea", 3),
  drums: ({ colors }) => {
    // The hoop comes first, so that the drums cover it where they hang.
    const sketch = new Sketch().cord("M-84,-130Q-112,-290 8,-308Q126,-290 100,-130", colors[1], 6);
    for (const [x, y] of [
      [-90, -150],
      [-82, -226],
      [-36, -286],
      [52, -286],
      [98, -226],
      [104, -150],
    ]) {
      sketch.fill(ellipse(x, y, 21), colors[0]).inside(ellipse(x, y, 14), "#fff2d8");
      // A small arch inside the drum's skin. For the drum at (-90, -150) it runs from (-96, -146)
      // to (-84, -146), with its control point at (-90, -159).
      sketch.line(`M${x - 6},${y + 4}Q${x},${y - 9} ${x + 6},${y + 4}`, colors[0], 3);
    }
    return sketch;
  },
  // The whole diamond is filled in one colour, then two opposite quarters are laid over it in the
  // other, meeting at (-22, -196). The spars come last and cover the seams, so a moved corner has
  // to be changed in the diamond, its quarter and the spars.
  kite: ({ colors }) =>
    new Sketch()
      .cord("M-40,-70Q-90,-60 -80,-20Q-72,0 -100,6", colors[2], 5)
      .fill(
        polygon([
          [-112, -196],
          [-20, -314],
          [86, -190],
          [-30, -78],
        ]),
        colors[1],
      )
      .inside(
        polygon([
          [-112, -196],
          [-20, -314],
          [-22, -196],
        ]),
        colors[0],
      )
      .inside(
        polygon([
          [-22, -196],
          [86, -190],
          [-30, -78],
        ]),
        colors[0],
      )
      .line("M-20,-312L-30,-80M-110,-196L84,-190", INK, 2.4),
  banner: ({ colors }) => new Sketch().add(flag(-22, -34, colors[2])).add(flag(26, 34, colors[2])),
  // Shafts and feathers come before the case, whose top edge hides the lower ends of the shafts.
  quiver: ({ colors }) =>
    new Sketch()
      .cord("M-54,-158L-72,-206M-46,-162L-54,-214M-38,-164L-38,-208", "#b98148", 4)
      .fill("M-80,-208L-66,-204L-72,-182ZM-60,-216L-46,-214L-54,-192ZM-44,-210L-30,-210L-38,-188Z", colors[1])
      .fill("M-62,-162L-30,-172L-6,-92L-32,-82Z", mix(colors[2], "#8a5a34", 0.5))
      .line("M-56,-146L-28,-154", colors[1], 4),
  strings: ({ colors }) =>
    new Sketch()
      .line("M-80,-318L-44,-84M-44,-326L-30,-130M60,-326L34,-130M96,-318L60,-90", "#f4e6f0", 2)
      .cord("M-92,-318L108,-318M8,-340L8,-296", mix(colors[2], "#8a5a34", 0.7), 9),
  // A ten-pointed star whose inner radius of 42 is close to the outer 54 gives short teeth, so it
  // reads as a cogwheel.
  gear: ({ colors }) =>
    new Sketch()
      .fill(star(-46, -120, 54, 42, 10), colors[2])
      .inside(ellipse(-46, -120, 26), mix(colors[2], INK, 0.4))
      .cord("M-46,-120L-100,-150", GOLD, 8)
      .fill(ellipse(-108, -168, 15), GOLD)
      .fill(ellipse(-122, -142, 15), GOLD),
  swords: ({ colors }) => {
    // One upright sword above (0, 0), the tip at y = -142 and the grip ending at y = -14, so that
    // turning it about the origin fans out the blade.
    const sword = new Sketch()
      .fill("M-6,-40L-6,-128L0,-142L6,-128L6,-40Z", mix(colors[1], "#f4f8ff", 0.65))
      .fill("M-14,-42L14,-42L10,-34L-10,-34Z", colors[2])
      .cord("M0,-30L0,-14", colors[1], 5);
    const sketch = new Sketch();
    // SVG applies the transforms from right to left: lift the sword by 30, turn it, then carry it
    // to (4, -150). The lift keeps the grips off the centre. At 74 degrees the tip lands near
    // (169, -197). The steepest pair is last and lies on top.
    for (const angle of [-74, -44, 44, 74, -15, 15])
      sketch.add(sword, `translate(4 -150) rotate(${angle}) translate(0 -30)`);
    return sketch;
  },
};

/**
 * Drawn up and to the left from a root at (0, 0), so copies can be turned and scaled without
 * coming loose from the body.
 */
const puffTail = (color: string, tip: string) =>
  new Sketch()
    .fill("M0,0Q-30,10 -62,-14Q-100,-50 -70,-104Q-58,-74 -38,-66Q-6,-50 0,0Z", color)
    .inside("M-70,-104Q-96,-70 -80,-38Q-66,-52 -52,-48Q-54,-72 -70,-104Z", tip);

export const tails: Record<string, (look: PersonLook) => Sketch> = {
  // Three copies fan out from nearly the same root, close to the `tail` joint. A positive angle
  // lifts a tail, so the highest is drawn first and the lowest covers the others.
  fox3: (look) => {
    const one = puffTail(look.hairColor, "#fff4e2");
    return new Sketch()
      .add(one, "translate(-8 -66) rotate(34) scale(1.15)")
      .add(one, "translate(-8 -64) rotate(4) scale(1.2)")
      .add(one, "translate(-8 -60) rotate(-28) scale(1.1)");
  },
  bob: () => new Sketch().fill(ellipse(-36, -62, 17), "#fff6f4"),
  // The pale tip retraces the end of the tail at the same width of 12; both have to end at (-64,
  // -128).
  cat: (look) =>
    new Sketch()
      .cord("M-16,-66Q-66,-50 -78,-84Q-84,-118 -64,-128", look.hairColor, 12)
      .line("M-68,-124L-64,-128", "#fff4e2", 12),
  // Only the tuft follows the hair colour, to match the mane; the rest of the tail is fixed.
  lion: (look) =>
    new Sketch()
      .cord("M-16,-66Q-60,-44 -84,-74", "#e0b060", 9)
      .fill("M-78,-66Q-110,-70 -110,-104Q-84,-100 -78,-66Z", look.hairColor),
  dragon: (look) =>
    new Sketch()
      .fill("M-10,-78Q-56,-70 -74,-38Q-90,-14 -116,-26Q-104,6 -66,-4Q-30,-14 -8,-52Z", look.colors[0])
      .fill("M-112,-28L-136,-40L-122,-8Z", look.colors[2]),
};

/** Hair that swings behind the head. */
export const locks: Record<string, (look: PersonLook) => Sketch> = {
  // Darker than the hair itself, so that it recedes behind the head and shoulders.
  long: (look) =>
    new Sketch()
      .fill(
        "M-44,-226Q-78,-150 -70,-66Q-52,-76 -44,-58Q-24,-72 -8,-60Q10,-74 28,-60Q40,-76 54,-66Q74,-150 62,-216Z",
        mix(look.hairColor, INK, 0.15),
      )
      .line("M-48,-180Q-60,-120 -54,-80M44,-170Q54,-120 46,-80", mix(look.hairColor, INK, 0.4), 2.4),
  pony: (look) =>
    new Sketch()
      .fill("M-30,-252Q-100,-266 -108,-186Q-108,-136 -128,-104Q-82,-108 -72,-156Q-66,-206 -28,-220Z", look.hairColor)
      .line("M-50,-238Q-90,-226 -90,-170", mix(look.hairColor, INK, 0.4), 2.4)
      .fill("M-44,-252L-26,-258L-18,-224L-36,-220Z", look.colors[2]),
  braids: (look) => {
    const sketch = new Sketch();
    // Mirrors the braid about x = 4: the first bead is at x = -54 on one side and x = 62 on the
    // other.
    for (const side of [-1, 1]) {
      // Beads are 20 apart and 26 high, so neighbours overlap by 6 and leave no gap. Their half
      // width shrinks from 13 to 9 towards the tie, and the sine adds a slight sway.
      for (let i = 0; i < 5; i++)
        sketch.fill(ellipse(4 + side * (58 + Math.sin(i) * 4), -176 + i * 20, 13 - i, 13), look.hairColor);
      sketch.fill(ellipse(4 + side * 56, -78, 6), look.colors[2]);
    }
    return sketch;
  },
};
