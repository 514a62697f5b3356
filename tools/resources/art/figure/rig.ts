import type { Clip, Rig } from "../skeleton";
import { type BoneName, type Figure, PARENTS } from "./figure";

/** Names under which the home screen looks for the places that answer a touch. */
const SLOT_NAMES: Partial<Record<BoneName, string>> = {
  head: "lian",
  torso: "shenti",
  nearArm: "dabiyou",
  nearHand: "xiaobiyou",
  farArm: "dabizuo",
  farHand: "xiaobizuo",
};

export function figureRig(name: string, figure: Figure, clips: Record<string, Clip>, scale: number): Rig {
  const bones = (Object.keys(PARENTS) as BoneName[]).map((bone) => ({
    name: bone,
    parent: PARENTS[bone],
    x: figure.joints[bone][0],
    y: figure.joints[bone][1],
  }));
  const slots: Rig["slots"] = figure.parts.map(({ bone }) => ({ name: SLOT_NAMES[bone] ?? bone, bone, piece: bone }));
  for (const [bone, slot] of Object.entries(SLOT_NAMES))
    if (!slots.some((s) => s.name === slot)) slots.push({ name: slot, bone });
  const pieces: Rig["pieces"] = {};
  for (const { bone, sketch } of figure.parts) {
    const [x, y] = figure.joints[bone];
    pieces[bone] = {
      x: -200 - x,
      y: -370 - y,
      width: 400,
      height: 400,
      svg: `<g transform="translate(${-x} ${-y})">${sketch.svg()}</g>`,
    };
  }
  return { name, bones, slots, pieces, clips, scale };
}
