/*
 * Draws a creature from a table of shapes and returns its sketches by bone together with the
 * joints. The table supplies what differs: how body and back are painted, the middle of the face,
 * the limb colour and the arm distance. The creature function adds eyes, blush, mouth, arms and
 * legs, all placed from those few numbers. The ground is y 0 and up is negative, as in the joints.
 * Moving a face or an arm distance therefore moves both the drawing and its joint.
 */
import type { CreatureLook } from "../cast";
import { ellipse, INK, mix, Sketch } from "../sketch";
import { blush, eyes } from "./animal";
import type { Figure } from "./figure";

type Colors = CreatureLook["colors"];

/**
 * The three colours have no fixed roles beyond the first, which is the main one. Each shape names
 * them for itself when it unpacks the tuple.
 */
interface Shape {
  /**
   * Paints into the sketch it is given; what the chain of calls returns is ignored.
   */
  body(s: Sketch, c: Colors): void;
  /**
   * Goes on the tail bone and is pushed before everything else, so it is for a tail or fin that
   * moves apart from the body.
   */
  back?(s: Sketch, c: Colors): void;
  /** Middle of the face. */
  face: [number, number];
  /**
   * One colour for both arms and legs.
   */
  limbs(c: Colors): string;
  /** Where the arms sit, left and right of the middle. */
  arms: number;
  /**
   * A path around the middle of the face, unlike the body paths, which use figure coordinates.
   * Without it a plain smile is drawn.
   */
  mouth?: string;
}

/**
 * Keyed by look.shape and read without a check, so each shape a look can name needs an entry here.
 */
const shapes: Record<string, Shape> = {
  umbrella: {
    body: (s, [main, second, dark]) =>
      s
        .cord("M0,-212L0,-236", dark, 8)
        .fill(
          "M0,-222Q-104,-176 -100,-62Q-78,-76 -62,-60Q-40,-74 -20,-58Q0,-72 22,-58Q44,-74 64,-60Q82,-76 100,-62Q104,-176 0,-222Z",
          main,
        )
        .inside("M0,-222Q-44,-160 -40,-66Q-30,-70 -20,-58Q0,-72 22,-58Q32,-70 42,-66Q46,-160 0,-222Z", second)
        .line("M0,-220Q-44,-160 -42,-66M0,-220Q46,-160 43,-66", dark, 3),
    face: [4, -118],
    limbs: ([, , dark]) => dark,
    arms: 74,
    mouth: "M-10,22Q2,34 16,22M2,28Q2,46 12,44Q20,40 14,24",
  },
  stone: {
    body: (s, [main, moss]) =>
      s
        .fill("M-84,-34Q-102,-108 -62,-158Q-10,-198 50,-168Q104,-124 88,-34Q0,-12 -84,-34Z", main)
        .fill(
          "M-76,-136Q-66,-178 0,-186Q66,-186 82,-134Q64,-142 56,-126Q40,-148 22,-134Q4,-152 -14,-134Q-34,-150 -46,-128Q-62,-144 -76,-136Z",
          moss,
        )
        .cord("M-20,-182Q-24,-208 -12,-216", moss, 5)
        .fill(
          `${ellipse(-20, -220, 8)}${ellipse(-4, -222, 8)}${ellipse(-12, -232, 8)}${ellipse(-12, -212, 7)}`,
          "#ffd2dc",
        )
        .inside(ellipse(-12, -221, 4), "#f0b84a")
        .line("M-66,-60L-52,-72L-58,-84M62,-54L50,-64", mix(main, INK, 0.45), 3),
    face: [8, -96],
    limbs: ([main]) => mix(main, INK, 0.12),
    arms: 86,
  },
  mushroom: {
    // The stem comes first so that the cap covers its top: the stem reaches up to y -118 and the
    // cap's rim hangs to about -100. The face at y -70 sits on the stem, clear of the rim.
    body: (s, [main, second]) =>
      s
        .fill("M-44,-118Q-52,-44 -38,-28Q0,-14 40,-28Q54,-44 46,-118Z", second)
        .fill("M-104,-112Q-104,-214 0,-222Q106,-214 106,-112Q90,-92 0,-100Q-88,-92 -104,-112Z", main)
        .inside(
          `${ellipse(-54, -158, 18, 15)}${ellipse(6, -186, 20, 14)}${ellipse(62, -152, 17, 15)}${ellipse(4, -136, 11, 8)}`,
          "#fff4e0",
        ),
    face: [6, -70],
    limbs: ([, second]) => second,
    arms: 46,
  },
  frog: {
    // The two bumps at x -36 and 44 carry the eyes, which creature places by offsets from the
    // face. Move the bumps and the face together.
    body: (s, [main, belly, robe]) =>
      s
        .fill(`${ellipse(-36, -186, 27)}${ellipse(44, -186, 26)}`, main)
        .fill("M-84,-128Q-84,-186 4,-186Q92,-186 92,-128Q92,-96 60,-88L-54,-88Q-84,-96 -84,-128Z", main)
        .fill("M-62,-92Q0,-78 66,-92Q84,-50 74,-20Q0,-6 -70,-20Q-80,-50 -62,-92Z", robe)
        .inside("M-20,-88L24,-88L14,-14L-10,-14Z", belly)
        .line("M-22,-88L-10,-14M26,-88L14,-14", "#f0b84a", 4)
        .fill("M-22,-188Q-18,-216 4,-222Q28,-216 30,-188Q4,-198 -22,-188Z", robe),
    face: [4, -136],
    limbs: ([main]) => main,
    arms: 64,
    mouth: "M-44,6Q4,26 54,4",
  },
  teapot: {
    // Handle and spout are drawn before the pot, which then covers their inner ends.
    body: (s, [main, second, accent]) =>
      s
        .cord("M-70,-126Q-126,-128 -112,-78Q-100,-48 -66,-58", accent, 12)
        .fill("M64,-72Q98,-88 100,-138L122,-146Q130,-68 66,-36Z", main)
        .fill("M-80,-76Q-82,-150 0,-154Q84,-150 82,-76Q76,-24 0,-22Q-74,-24 -80,-76Z", main)
        .inside("M-78,-60Q0,-44 80,-60Q70,-24 0,-22Q-70,-24 -78,-60Z", second)
        .fill("M-46,-148Q-40,-176 0,-178Q42,-176 48,-148Q0,-136 -46,-148Z", second)
        .fill(ellipse(0, -186, 12), accent)
        .line("M108,-160Q98,-176 110,-190M122,-162Q114,-178 126,-194", "#ffffff", 5),
    face: [6, -104],
    limbs: ([, , accent]) => accent,
    arms: 66,
  },
  melon: {
    body: (s, [main, light, accent]) =>
      s
        .fill("M-62,-92Q-62,-200 4,-202Q72,-200 70,-92Q70,-20 4,-18Q-62,-20 -62,-92Z", main)
        .line("M-36,-182Q-50,-110 -38,-34M4,-200L4,-20M44,-182Q58,-110 48,-34", light, 5)
        .fill("M-62,-146Q-64,-206 4,-214Q74,-206 72,-146Q4,-168 -62,-146Z", accent)
        .fill("M-6,-210Q-8,-242 4,-256Q18,-242 16,-210Z", "#f0b84a")
        .line("M-60,-150Q4,-172 70,-150", "#f0b84a", 7)
        .fill("M-70,-60Q4,-38 78,-60L74,-42Q4,-20 -66,-42Z", accent),
    face: [8, -108],
    limbs: ([main]) => mix(main, INK, 0.15),
    arms: 64,
  },
  yeti: {
    body: (s, [main, shade, accent]) =>
      s
        .fill(
          "M-88,-38L-76,-60L-96,-74L-78,-94L-94,-116L-72,-130L-80,-156L-54,-162L-50,-190L-24,-184L-8,-210L14,-188L38,-204L46,-178L72,-178L70,-152L92,-142L80,-118L100,-98L82,-80L98,-56L82,-38Q0,-10 -88,-38Z",
          main,
        )
        .inside("M-46,-104Q-44,-146 6,-148Q58,-146 58,-104Q56,-72 6,-70Q-42,-72 -46,-104Z", shade)
        .cord("M-62,-56Q4,-34 72,-56M44,-50L54,-14", accent, 13),
    face: [8, -110],
    limbs: ([main]) => main,
    arms: 82,
  },
  tanuki: {
    back: (s, [main, light]) =>
      s
        .fill("M-50,-40Q-120,-30 -122,-90Q-116,-130 -84,-122Q-56,-92 -44,-64Z", main)
        .line("M-118,-76L-84,-68M-112,-104L-80,-92", mix(light, INK, 0.4), 9),
    body: (s, [main, light, gourd]) =>
      s
        .fill(`${ellipse(-48, -186, 19)}${ellipse(56, -186, 18)}`, main)
        .fill("M-66,-84Q-84,-20 4,-16Q92,-20 74,-84Z", main)
        .fill("M-78,-128Q-74,-190 4,-192Q84,-190 86,-128Q80,-80 4,-78Q-74,-80 -78,-128Z", main)
        .inside(ellipse(4, -48, 42, 30), light)
        .inside(
          "M-60,-138Q-26,-156 0,-136Q-6,-108 -36,-110Q-60,-114 -60,-138ZM70,-138Q40,-156 16,-136Q22,-108 48,-110Q70,-114 70,-138Z",
          mix(main, INK, 0.55),
        )
        .fill("M-52,-190Q4,-236 62,-190Q4,-206 -52,-190Z", "#7fae4f")
        .fill(`${ellipse(76, -40, 21)}${ellipse(76, -70, 14)}`, gourd)
        .line("M64,-58L88,-58", "#e8604c", 4),
    face: [6, -126],
    limbs: ([main]) => mix(main, INK, 0.2),
    arms: 62,
  },
  fishlamp: {
    back: (s, [main, second]) =>
      s
        .fill("M-66,-110Q-110,-180 -140,-164Q-124,-134 -134,-112Q-122,-86 -136,-56Q-96,-48 -66,-110Z", second)
        .line("M-78,-112L-124,-140M-78,-108L-122,-78", main, 4),
    // The glow is written as raw SVG to give it an opacity. It tints the body below it, while the
    // stripes drawn afterwards stay at full strength. The cords at the bottom hang where other
    // creatures have legs.
    body: (s, [main, second, light]) =>
      s
        .cord("M0,-180L0,-226L40,-236", "#8a5a34", 6)
        .fill("M-40,-160Q-10,-204 44,-180Q30,-164 36,-150Z", second)
        .fill("M-80,-106Q-60,-168 10,-170Q88,-166 92,-106Q84,-46 10,-44Q-60,-46 -80,-106Z", main)
        .raw(`<path d="${ellipse(8, -100, 54, 42)}" fill="#ffe9a8" opacity="0.55"/>`)
        .line("M-56,-126Q-44,-108 -56,-88M-36,-134Q-22,-108 -36,-80M-14,-138Q0,-108 -14,-76", light, 4)
        .cord("M-10,-40L-10,-14M10,-40L10,-8M30,-42L30,-16", second, 5),
    face: [34, -106],
    limbs: ([, second]) => second,
    arms: 34,
  },
};

export function creature(look: CreatureLook): Figure {
  const shape = shapes[look.shape];
  const colors = look.colors;
  const limb = shape.limbs(colors);
  const [fx, fy] = shape.face;
  const body = new Sketch();
  shape.body(body, colors);
  const face = new Sketch();
  // With the frog's face at [4, -136] the eyes land at x -36 and 44 and y -188, on the bumps of
  // its body. Other shapes have their eyes level with the middle of the face.
  if (look.shape === "frog") eyes(face, fx - 40, fx + 40, fy - 52, 12, "#e8b83c", look.mien);
  else eyes(face, fx - 20, fx + 22, fy, look.shape === "umbrella" ? 13 : 11, "#5f86d8", look.mien);
  blush(face, fx - 36, fx + 38, fy + 16);
  // A set mien wins over the shape's own mouth and bends the line downwards at the ends. The group
  // is moved to the face's middle, so the mouth paths stay small numbers around zero.
  face.raw(
    `<g transform="translate(${fx} ${fy})"><path d="${look.mien ? "M-9,23Q2,12 13,23" : (shape.mouth ?? "M-8,16Q2,27 12,16")}" fill="none" stroke="${INK}" stroke-width="3.4" stroke-linecap="round"/></g>`,
  );
  // This shape has no arms or legs drawn, but its arm distance still places the arm joints.
  const floats = look.shape === "fishlamp";
  // The foot reaches further right than left, from x - 10 to x + 22, so both feet point the same
  // way. The top at -34 lies just above the leg joint at -32.
  const leg = (x: number) =>
    new Sketch().fill(`M${x - 10},-34L${x + 10},-34L${x + 9},-12Q${x + 22},-10 ${x + 19},0L${x - 10},0Z`, limb);
  // The sign of out chooses the side. For the stone, arm(86, 20) runs from (86,-74) to (106,-50),
  // with the hand centred at (110,-46). Those are the farArm, farHand and weapon joints, so the 20
  // and -18 passed below must agree with the joints. The hand is part of the arm sketch, so no
  // part is tied to a hand bone.
  const arm = (x: number, out: number) =>
    new Sketch().cord(`M${x},-74L${x + out},-50`, limb, 14).fill(ellipse(x + out * 1.2, -46, 10), limb);
  // The order runs from back to front: tail, far arm, both legs, torso, face, near arm. The torso
  // thus covers the tops of the legs, and the near arm lies over the body.
  const parts: Figure["parts"] = [];
  if (shape.back) {
    const back = new Sketch();
    shape.back(back, colors);
    parts.push({ bone: "tail", sketch: back });
  }
  if (!floats)
    parts.push(
      { bone: "farArm", sketch: arm(shape.arms, 20) },
      { bone: "farLeg", sketch: leg(22) },
      { bone: "nearLeg", sketch: leg(-22) },
    );
  // The face is a sketch of its own on the head bone, whose joint is the middle of the face, so a
  // head turn tilts the features in place while the body keeps still.
  parts.push({ bone: "torso", sketch: body }, { bone: "head", sketch: face });
  if (!floats) parts.push({ bone: "nearArm", sketch: arm(-shape.arms, -18) });
  return {
    joints: {
      root: [0, 0],
      hips: [0, -30],
      torso: [0, -32],
      head: [fx, fy],
      locks: [0, -150],
      back: [0, -100],
      tail: [-50, -90],
      skirt: [0, -40],
      nearArm: [-shape.arms, -74],
      nearHand: [-shape.arms - 18, -50],
      farArm: [shape.arms, -74],
      farHand: [shape.arms + 20, -50],
      weapon: [shape.arms + 24, -46],
      nearLeg: [-22, -32],
      farLeg: [22, -32],
    },
    parts,
    face: [fx, fy - 8, 88],
  };
}
