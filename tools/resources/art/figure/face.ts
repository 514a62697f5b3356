import type { PersonLook } from "../cast";
import { portraitHead } from "../portrait/head";
import { Sketch } from "../sketch";

/** The neck ends in the collar of the small figure's costume. */
const COLLAR = '<clipPath id="collar"><path d="M-200,-400H200V-139H21V-120H-27V-139H-200Z"/></clipPath>';

export function face(look: PersonLook): Sketch {
  const { back, face: front, hair } = portraitHead(look);
  return new Sketch().raw(`${COLLAR}<g clip-path="url(#collar)">${back}${front}${hair}</g>`);
}
