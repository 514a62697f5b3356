/*
 * Turns a look into a rig: `figure` supplies joints and parts, which become bones, slots and
 * pieces. If there is a `gethit` clip, a second head with a hurt face is added, and the clips fade
 * between the two.
 */
import type { Look } from "../cast";
import type { Clip, Rig } from "../skeleton";
import type { Sketch } from "../sketch";
import { type BoneName, PARENTS } from "./figure";
import { figure } from "./index";

/** Names under which the home screen looks for the places that answer a touch. */
const SLOT_NAMES: Partial<Record<BoneName, string>> = {
  head: "lian",
  torso: "shenti",
  nearArm: "dabiyou",
  nearHand: "xiaobiyou",
  farArm: "dabizuo",
  farHand: "xiaobizuo",
};

/** When the face shows pain, by clip: first how well the calm one is seen, then the other. */
const PAIN: Record<string, [calm: Record<number, number>, hurt: Record<number, number>]> = {
  gethit: [
    { 0: 100, 1: 0, 10: 0, 11: 100 },
    { 0: 0, 1: 100, 10: 100, 11: 0 },
  ],
  dizzy: [{ 0: 0 }, { 0: 100 }],
  dead: [
    { 0: 100, 2: 0 },
    { 0: 0, 2: 100, 16: 100, 30: 0 },
  ],
};

interface Build {
  /** Texture pixels per unit. */
  scale: number;
  /** Beside everybody else. */
  size?: number;
}

export function figureRig(name: string, look: Look, clips: Record<string, Clip>, { scale, size }: Build): Rig {
  const { joints, parts } = figure(look);
  const bones: Rig["bones"] = (Object.keys(PARENTS) as BoneName[]).map((bone) => ({
    name: bone,
    parent: PARENTS[bone],
    x: joints[bone][0],
    y: joints[bone][1],
  }));
  // Relies on `root` being the first key of `PARENTS`.
  bones[0].size = size;
  const slots: Rig["slots"] = [];
  const pieces: Rig["pieces"] = {};
  const show = (piece: string, bone: BoneName, sketch: Sketch) => {
    const [x, y] = joints[bone];
    const svg = `<g transform="translate(${-x} ${-y})">${sketch.svg()}</g>`;
    // The same window for each piece, x from -200 to 200 and y from -370 to 30 in figure
    // coordinates, given relative to the joint: the head's y is -370 + 138 = -232.
    pieces[piece] = { x: -200 - x, y: -370 - y, width: 400, height: 400, svg };
  };
  for (const { bone, sketch } of parts) {
    slots.push({ name: SLOT_NAMES[bone] ?? bone, bone, piece: bone });
    show(bone, bone, sketch);
  }
  // Touch places without a drawing still get a slot, but no piece.
  for (const [bone, slot] of Object.entries(SLOT_NAMES))
    if (!slots.some((s) => s.name === slot)) slots.push({ name: slot, bone });
  if (!clips.gethit) return { name, bones, slots, pieces, clips, scale };

  // The whole figure is drawn again, but only its head is kept.
  const hurt = figure({ ...look, mien: "hurt" }).parts.find(({ bone }) => bone === "head");
  const face = slots.findIndex(({ bone }) => bone === "head");
  if (!hurt) throw new Error(`${name} has no head`);
  show("hurt", "head", hurt.sketch);
  const [x, y] = joints.head;
  bones.push({ name: "calm", parent: "head", x, y }, { name: "hurt", parent: "head", x, y });
  // The hurt head takes the place right above the calm one, so both keep the head's depth.
  slots.splice(face, 1, { ...slots[face], bone: "calm" }, { name: "hurt", bone: "hurt", piece: "hurt" });
  const felt = Object.entries(clips).map(([clip, content]): [string, Clip] => {
    // Clips not listed in `PAIN` still need a track that hides the hurt head; the calm one is left
    // alone.
    const [calm, pain] = PAIN[clip] ?? [undefined, { 0: 0 }];
    const tracks = { ...content.tracks, ...(calm && { calm: { alpha: calm } }), hurt: { alpha: pain } };
    return [clip, { ...content, tracks }];
  });
  return { name, bones, slots, pieces, clips: Object.fromEntries(felt), scale };
}
