/*
 * Draws a beast with a fish's body as a Figure from one look. The calm and the fierce form share
 * body, tail, fins and the waves at the foot; `fish` then either gives the body a spiny back and
 * takes the face from `maw`, or draws eyes, blush and whiskers on an empty sketch. Drawing calls
 * change a sketch in place, so the branches can add to what is already there.
 */
import type { BeastLook } from "../cast";
import { ellipse, INK, mix, Sketch } from "../sketch";
import { blush, eyes, JOINTS } from "./animal";
import type { Figure } from "./figure";

/** Half head, half jaws, with a lamp that lures. */
function maw(look: BeastLook): Sketch {
  const [fur, , accent] = look.colors;
  const dark = mix(fur, INK, 0.6);
  // Any non-empty `mien` swaps the glaring eyes for bent strokes; the rig's hurt face gets here
  // with `mien: "hurt"`.
  const eye = look.mien
    ? `<path d="M24,-132L50,-122L26,-112M92,-128L72,-120L90,-110" fill="none" stroke="${accent}" stroke-width="5" stroke-linecap="round"/>`
    : `<path d="M18,-136Q44,-134 60,-114Q36,-106 22,-116ZM100,-132Q82,-130 70,-114Q86,-106 98,-114Z" fill="${accent}" stroke="#fff6d0" stroke-width="2.4"/><path d="M40,-130L43,-112M86,-127L83,-112" stroke="${INK}" stroke-width="4.4" stroke-linecap="round"/>`;
  // Order is depth here: the lamp's cord goes under the head, the open mouth over the edges of
  // both jaws, and the dark brows come last to cut across the tops of the eyes.
  return new Sketch()
    .cord("M34,-160Q60,-226 108,-206", dark, 7)
    .fill(ellipse(112, -200, 13), accent)
    .fill("M6,-150Q60,-176 106,-140Q124,-112 122,-92L10,-84Q-8,-118 6,-150Z", fur)
    .fill("M8,-66Q60,-30 116,-62Q124,-36 92,-24Q40,-10 4,-42Z", fur)
    .raw(
      `<path d="M8,-92Q70,-108 124,-92Q126,-70 114,-54Q60,-28 8,-58Z" fill="#4c0f22" stroke="${INK}" stroke-width="4"/><path d="M16,-92L25,-64L35,-95L43,-76L52,-97L61,-66L71,-98L80,-76L88,-97L98,-66L107,-94L113,-78L121,-92ZM18,-55L27,-74L36,-47L48,-66L58,-43L70,-64L80,-44L92,-68L102,-50Z" fill="#fffaf0"/>${eye}`,
    )
    .fill("M8,-146Q40,-150 64,-118Q36,-128 12,-128ZM108,-144Q86,-142 68,-118Q88,-128 106,-128Z", dark);
}

export function fish(look: BeastLook): Figure {
  const [fur, second, accent] = look.colors;
  // The outline starts at (10, -74), which is also the `nearArm` joint, so the near fin swings
  // about its root. The far fin reuses the outline, darker and moved by (34, 4).
  const fin = (color: string) =>
    new Sketch().fill("M10,-74Q-10,-30 -44,-26Q-36,-40 -44,-50Q-30,-54 -30,-70Q-12,-70 10,-74Z", color);
  const body = new Sketch()
    .fill("M-40,-140Q-20,-184 30,-172Q20,-152 26,-140Z", accent)
    .fill("M-92,-96Q-60,-152 10,-150Q92,-144 96,-94Q88,-46 10,-46Q-60,-48 -92,-96Z", fur)
    .inside("M-60,-70Q10,-62 92,-82Q80,-46 10,-46Q-36,-48 -60,-70Z", second)
    .inside(`${ellipse(-30, -122, 20, 12)}${ellipse(18, -136, 16, 10)}`, second)
    .line("M-62,-104Q-52,-94 -62,-84M-44,-108Q-34,-96 -44,-82M-26,-104Q-16,-94 -26,-80", mix(fur, INK, 0.3), 3);
  const face = look.fierce ? maw(look) : new Sketch();
  if (look.fierce)
    body
      .fill("M-84,-112L-96,-164L-62,-138L-58,-194L-26,-152L-6,-204L18,-154Q-30,-150 -84,-112Z", accent)
      .line("M-90,-152L-74,-122M-56,-180L-44,-136M-8,-190L-4,-148", mix(accent, INK, 0.35), 3);
  else {
    eyes(face, 34, 74, -104, 10.5, accent, look.mien);
    blush(face, 24, 82, -84);
    face.line("M52,-80Q60,-72 68,-80", INK, 3).cord("M78,-74Q96,-62 92,-46M44,-72Q36,-58 44,-44", accent, 3.5);
  }
  // The fish's own joints must come after the spread, because later keys win. Bones with no
  // drawing here, such as the legs, keep the shared points.
  return {
    joints: {
      ...JOINTS,
      torso: [0, -96],
      hips: [0, -96],
      head: [50, -96],
      tail: [-84, -96],
      nearArm: [10, -74],
      farArm: [30, -70],
    },
    parts: [
      {
        bone: "tail",
        sketch: new Sketch()
          .fill("M-80,-96Q-120,-160 -160,-146Q-140,-120 -152,-98Q-136,-76 -154,-46Q-112,-40 -80,-96Z", accent)
          .line("M-92,-98L-140,-126M-92,-94L-138,-68", mix(accent, INK, 0.3), 3),
      },
      { bone: "farArm", sketch: new Sketch().add(fin(mix(accent, INK, 0.2)), "translate(34 4)") },
      { bone: "torso", sketch: body },
      { bone: "head", sketch: face },
      { bone: "nearArm", sketch: fin(accent) },
      {
        bone: "skirt",
        sketch: new Sketch()
          .fill("M-90,-8Q-70,-36 -44,-18Q-20,-44 6,-18Q34,-42 58,-18Q84,-34 96,-8Q0,8 -90,-8Z", "#bfe6ff", 0.6)
          .line("M-60,-12Q-44,-24 -30,-12M14,-12Q30,-26 46,-12", "#ffffff", 3),
      },
    ],
    face: [50, -100, 70],
  };
}
