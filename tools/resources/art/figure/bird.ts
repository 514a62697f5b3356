/*
 * Draws a bird as sketches tied to bones and returns them with the joints those bones turn about.
 * A crane gets its own legs, tail, neck and beak, while any other kind gets a crest and three tail
 * feathers. Far parts are pushed before near ones. Shapes and joints use the same coordinates, so
 * a shape and its joint must be moved together.
 */
import type { BeastLook } from "../cast";
import { ellipse, INK, mix, Sketch } from "../sketch";
import { blush, eyes, JOINTS } from "./animal";
import type { Figure } from "./figure";

export function bird(look: BeastLook): Figure {
  const [fur, second, accent] = look.colors;
  const crane = look.kind === "crane";
  const parts: Figure["parts"] = [];
  // Starts at y -50, the height of both leg joints. The x passed in must equal the joint's x (16
  // far, -8 near), or the leg swings about a point beside it.
  const leg = (x: number, dark: number) =>
    new Sketch().cord(
      `M${x},-50L${x},-4M${x},-4L${x + 14},0M${x},-4L${x - 8},0`,
      mix(crane ? "#3b3550" : accent, INK, dark),
      6,
    );
  const wing = (tone: number) =>
    new Sketch()
      .fill(
        "M14,-112Q-50,-168 -128,-150Q-112,-138 -124,-124Q-104,-118 -112,-100Q-88,-98 -90,-80Q-62,-80 -58,-64Q-20,-60 14,-82Z",
        mix(fur, INK, tone),
      )
      .inside("M-128,-150Q-112,-138 -124,-124Q-104,-118 -112,-100Q-88,-98 -90,-80Q-78,-104 -128,-150Z", second)
      .line("M0,-100Q-50,-126 -92,-124M2,-92Q-46,-104 -82,-98", mix(fur, INK, 0.35), 2.4);
  parts.push({ bone: "back", sketch: wing(0.22) });
  const tail = new Sketch();
  // The crane's tail is drawn in place. The other feathers are drawn from 0,0 and moved to the
  // tail joint, so they fan out from the point they swing about. They point left, so a negative
  // angle lowers the tip: at -34 the point (-112,0) lands near (-137,-9).
  if (crane) tail.fill("M-40,-74Q-92,-70 -104,-38Q-74,-44 -66,-34Q-44,-40 -30,-52Z", second);
  else
    for (const [angle, color] of [
      [-34, second],
      [-10, accent],
      [14, fur],
    ] as const)
      tail.add(
        new Sketch()
          .fill("M0,0Q-50,20 -112,0Q-134,-8 -140,12Q-120,36 -92,24Q-40,30 0,0Z", color)
          .inside(ellipse(-116, 12, 9), "#4fb0c8"),
        `translate(-44 -72) rotate(${angle})`,
      );
  parts.push({ bone: "tail", sketch: tail });
  parts.push({ bone: "farLeg", sketch: leg(16, 0.25) }, { bone: "nearLeg", sketch: leg(-8, 0) });
  const body = new Sketch().fill("M-58,-76Q-50,-120 4,-122Q48,-118 44,-80Q36,-42 -8,-42Q-48,-44 -58,-76Z", fur);
  body.inside("M6,-116Q46,-112 42,-78Q34,-48 4,-44Q30,-78 6,-116Z", crane ? "#ffffff" : second);
  parts.push({ bone: "torso", sketch: body });
  const head = new Sketch();
  // The neck belongs to the head bone and starts near its joint at [18,-112], so its foot hardly
  // shifts when the head turns.
  if (crane) head.cord("M20,-100Q44,-130 34,-166", fur, 24);
  const face = new Sketch();
  if (!crane)
    face.fill(
      "M-6,-44Q-34,-76 -60,-70Q-44,-58 -40,-40ZM0,-44Q-10,-84 -34,-96Q-28,-68 -18,-40ZM8,-44Q14,-88 0,-106Q-10,-72 -8,-40Z",
      accent,
    );
  face.fill(ellipse(0, 0, crane ? 36 : 46, crane ? 34 : 44), fur, 0.8);
  if (crane)
    face.inside("M-22,-27Q0,-44 22,-27Q0,-14 -22,-27Z", accent).inside("M-35,4Q-10,14 -10,34Q-32,26 -35,4Z", second);
  else face.inside("M-20,-36Q4,-22 26,-38Q4,-50 -20,-36Z", second);
  face.fill(crane ? "M22,-4L74,8L24,14Z" : "M24,-2Q52,0 54,20Q40,16 24,18Z", crane ? "#8a8f78" : "#f0b84a");
  eyes(face, -6, 20, -4, crane ? 7 : 9.5, "#f0b84a", look.mien);
  blush(face, -20, 26, 16);
  head.add(face, crane ? "translate(34 -176)" : "translate(24 -152)");
  parts.push({ bone: "head", sketch: head }, { bone: "nearArm", sketch: wing(0) });
  return {
    joints: {
      ...JOINTS,
      head: [18, -112],
      nearArm: [6, -96],
      back: [6, -96],
      tail: [-44, -72],
      nearLeg: [-8, -50],
      farLeg: [16, -50],
    },
    parts,
    face: crane ? [40, -176, 62] : [22, -160, 74],
  };
}
