import { createAvatar } from "@dicebear/core";
import * as lorelei from "@dicebear/lorelei";
import type { PersonLook } from "../cast";
import { Sketch } from "../sketch";

/** The collar hides the bare shoulders that the library draws. */
const COLLAR = '<clipPath id="collar"><path d="M-200,-400H200V-139H21V-120H-27V-139H-200Z"/></clipPath>';

/** Places the library's 980 px box so that the neck ends at (0, -134). */
const PLACE = "translate(-95.5 -301) scale(0.21)";

export function face(look: PersonLook): Sketch {
  const soft = ["robe", "dress", "mermaid"].includes(look.costume);
  const svg = createAvatar(lorelei, {
    seed: "face",
    hair: [look.hair],
    eyes: [look.eyes],
    mouth: [look.mouth],
    eyebrows: [soft ? "variant06" : "variant10"],
    nose: ["variant02"],
    head: [soft ? "variant03" : "variant01"],
    hairColor: [look.hairColor.slice(1)],
    skinColor: [look.skin.slice(1)],
    beardProbability: 0,
    glassesProbability: 0,
    frecklesProbability: 0,
    earringsProbability: 0,
    hairAccessoriesProbability: 0,
    // biome-ignore lint/suspicious/noExplicitAny: the style's option names are wider than its published type
  } as any).toString();
  const drawing = svg
    .slice(svg.indexOf("</mask>") + 7, svg.lastIndexOf("</svg>"))
    .replace('mask="url(#viewboxMask)"', "");
  const silhouette = drawing.replace(/ fill="[^"]*"/g, "");
  const blush = [
    [452, 560],
    [640, 566],
  ]
    .map(([x, y]) => `<ellipse cx="${x}" cy="${y}" rx="34" ry="20" fill="#f2706a" opacity="0.32"/>`)
    .join("");
  return new Sketch().raw(
    `${COLLAR}<g clip-path="url(#collar)"><g transform="${PLACE}">${drawing}${blush}</g></g>`,
    `${COLLAR}<g clip-path="url(#collar)"><g transform="${PLACE}" stroke-width="23">${silhouette}</g></g>`,
  );
}
