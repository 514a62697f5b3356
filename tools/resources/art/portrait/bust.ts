import type { PersonLook } from "../cast";
import { backs, locks, tails, tops } from "../figure/gear";
import { weapons } from "../figure/weapons";
import { Sketch } from "../sketch";
import { type Arm, arm } from "./arms";
import { dressed, EMBLEMS } from "./dress";
import { portraitHead } from "./head";

interface Pose {
  far: Arm;
  near: Arm;
  /** Turn of what the far hand holds. */
  turn: number;
  lean: number;
}

/** By role: how somebody stands says what they do. */
const POSES: Record<string, Pose> = {
  attack: {
    far: { shoulder: [52, -108], elbow: [80, -74], hand: [76, -114] },
    near: { shoulder: [-52, -108], elbow: [-88, -66], hand: [-52, -28] },
    turn: 14,
    lean: -5,
  },
  guard: {
    far: { shoulder: [54, -108], elbow: [86, -60], hand: [66, -34] },
    near: { shoulder: [-54, -108], elbow: [-72, -50], hand: [-6, -62] },
    turn: -3,
    lean: 0,
  },
  swift: {
    far: { shoulder: [50, -108], elbow: [76, -64], hand: [82, -96] },
    near: { shoulder: [-50, -108], elbow: [-84, -76], hand: [-88, -122], palm: true },
    turn: 22,
    lean: 6,
  },
  support: {
    far: { shoulder: [50, -108], elbow: [74, -58], hand: [84, -82] },
    near: { shoulder: [-50, -108], elbow: [-68, -50], hand: [-14, -76], palm: true },
    turn: 6,
    lean: 2,
  },
  control: {
    far: { shoulder: [50, -108], elbow: [78, -78], hand: [68, -116] },
    near: { shoulder: [-50, -108], elbow: [-74, -54], hand: [-34, -34] },
    turn: 10,
    lean: -2,
  },
};

/** Things that float over an open hand, and where a hand takes hold of others. */
const FLOATING = new Set(["orb", "whale", "lotus", "coins"]);
const GRIPS: Record<string, [number, number]> = {
  teapot: [22, 20],
  lantern: [-18, 4],
  coins: [4, -26],
  lotus: [4, -6],
  whale: [0, -6],
  orb: [6, -2],
};

/** How far a headpiece, or what somebody carries on the back, rises above the figure's eyes. */
const TALL: Record<string, number> = {
  horns: 128,
  rabbitears: 155,
  antlers: 139,
  starhat: 155,
  judge: 131,
  phoenix: 129,
  lotus: 108,
  oxhorns: 96,
  hood: 126,
  douli: 111,
  foxears: 116,
  crown: 107,
  dragonhorns: 111,
  scholar: 104,
  flowers: 106,
  drums: 118,
  halo: 126,
  kite: 122,
  shell: 105,
  swords: 127,
};
const BAREHEADED = 93;

/** Beside that of the small figures. */
const HEAD_SIZE = 1.15;

export interface Bust {
  svg: string;
  /** From the eyes to the highest point. */
  rise: number;
  /** Stands in full, so something has to carry it. */
  floats?: boolean;
}

/** Somebody from head to hip, in the figure's coordinates: eyes at (8, -206), hip at about 0. */
export function bust(look: PersonLook, role: string, element: string): Bust {
  const pose = POSES[role] ?? POSES.support;
  const head = portraitHead(look);
  const { sketch: clothes, sleeve } = dressed(look, EMBLEMS[element]);
  const top = look.top ? tops[look.top](look) : {};
  const layer = (sketch: Sketch | undefined, transform = "") =>
    sketch && !sketch.empty ? `<g${transform && ` transform="${transform}"`}>${sketch.svg("volume")}</g>` : "";
  const floats = FLOATING.has(look.weapon ?? "");
  const [gripX, gripY] = GRIPS[look.weapon ?? ""] ?? [0, 0];
  const [x, y] = pose.far.hand;
  const weapon = look.weapon
    ? new Sketch(4).add(
        weapons[look.weapon](look.colors),
        `translate(${x + gripX} ${y + gripY}) rotate(${floats ? 0 : pose.turn}) scale(1.35)`,
      )
    : undefined;
  // around the neck
  const big = (svg: string) =>
    svg && `<g transform="translate(6 -136) scale(${HEAD_SIZE}) translate(-6 136)">${svg}</g>`;
  const body =
    layer(look.back ? backs[look.back](look) : undefined, "translate(0 24) scale(1.16)") +
    layer(look.tail ? tails[look.tail](look) : undefined, "translate(-14 52) scale(1.3)") +
    big(layer(look.locks ? locks[look.locks](look) : undefined)) +
    big(layer(top.behind)) +
    big(head.back) +
    layer(arm(look, { ...pose.far, palm: floats }, sleeve, pose.turn, weapon)) +
    big(head.face) +
    layer(clothes) +
    layer(arm(look, pose.near, sleeve, 20)) +
    big(head.hair) +
    big(layer(top.front));
  const rise = Math.max(...[look.top, look.back].map((part) => TALL[part ?? ""] ?? BAREHEADED));
  return { svg: `<g transform="rotate(${pose.lean} 0 0)">${body}</g>`, rise: rise * HEAD_SIZE };
}
