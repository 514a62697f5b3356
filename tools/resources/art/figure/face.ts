import type { PersonLook } from "../cast";
import { portraitHead } from "../portrait/head";
import { INK, Sketch } from "../sketch";

/** The neck ends in the collar of the small figure's costume, long hair in tips on its shoulders. */
const CUTS =
  '<clipPath id="collar"><path d="M-200,-400H200V-139H21V-120H-27V-139H-200Z"/></clipPath>' +
  `<clipPath id="tips"><path d="M200,-400V-138${"q-9,22 -18,0".repeat(22)}V-400Z"/></clipPath>`;
/** Draws the outline anew where hair was cut. */
const EDGE =
  '<filter id="edge"><feMorphology in="SourceAlpha" operator="erode" radius="1.5"/><feComposite in="SourceAlpha" operator="out" result="rim"/>' +
  `<feFlood flood-color="${INK}"/><feComposite in2="rim" operator="in"/><feMerge><feMergeNode in="SourceGraphic"/><feMergeNode/></feMerge></filter>`;

export function face(look: PersonLook): Sketch {
  const { back, face: front, hair } = portraitHead(look);
  const cut = (layer: string) => `<g filter="url(#edge)"><g clip-path="url(#tips)">${layer}</g></g>`;
  return new Sketch().raw(`${CUTS}${EDGE}${cut(back)}<g clip-path="url(#collar)">${front}</g>${cut(hair)}`);
}
