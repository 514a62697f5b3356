import type { BeastLook } from "../cast";
import { ellipse, INK, mix, Sketch } from "../sketch";
import { blush, eyes, JOINTS } from "./animal";
import type { Figure } from "./figure";

export function fish(look: BeastLook): Figure {
  const [fur, second, accent] = look.colors;
  const fin = (color: string) =>
    new Sketch().fill("M10,-74Q-10,-30 -44,-26Q-36,-40 -44,-50Q-30,-54 -30,-70Q-12,-70 10,-74Z", color);
  const body = new Sketch()
    .fill("M-40,-140Q-20,-184 30,-172Q20,-152 26,-140Z", accent)
    .fill("M-92,-96Q-60,-152 10,-150Q92,-144 96,-94Q88,-46 10,-46Q-60,-48 -92,-96Z", fur)
    .inside("M-60,-70Q10,-62 92,-82Q80,-46 10,-46Q-36,-48 -60,-70Z", second)
    .inside(`${ellipse(-30, -122, 20, 12)}${ellipse(18, -136, 16, 10)}`, second)
    .line("M-62,-104Q-52,-94 -62,-84M-44,-108Q-34,-96 -44,-82M-26,-104Q-16,-94 -26,-80", mix(fur, INK, 0.3), 3);
  const face = new Sketch();
  eyes(face, 34, 74, -104, 10.5, accent);
  blush(face, 24, 82, -84);
  face.line("M52,-80Q60,-72 68,-80", INK, 3).cord("M78,-74Q96,-62 92,-46M44,-72Q36,-58 44,-44", accent, 3.5);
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
