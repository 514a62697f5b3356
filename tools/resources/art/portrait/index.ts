/*
 * Composes the picture of one sitter as SVG content for a given frame. portrait chooses the bust
 * of a person or an animal, placed fits it into the frame, and around that go first the rim light,
 * then the mask that fades the lower edge. The ids are fixed, so two portraits in one document
 * would share them.
 */
import type { Look } from "../cast";
import { animalBust, cloudSeat } from "./animal";
import { type Bust, bust } from "./bust";
import { ELEMENTS, rimLight, VOLUME } from "./light";

export { backdrop, cloudBanks, sparks } from "./backdrop";
export { ELEMENTS } from "./light";

export interface Sitter {
  look: Look;
  role?: string;
  element?: string;
}

function placed({ svg, rise, floats }: Bust, width: number, height: number, element: string): string {
  const unit = height / 460;
  const eyes = Math.max(140, Math.min(175, rise * 1.3));
  // Leaves 6 units free above the rise. In a frame 460 high, a rise of 150 gives eyes 175 and size
  // 169 / 150, about 1.13.
  const size = Math.min(1.32, (eyes - 6) / rise) * unit;
  // Puts the figure's point (8, -206) at half the width and at the height of eyes.
  return (
    `<g transform="translate(${(width / 2 - 8 * size).toFixed(1)} ${(eyes * unit + 206 * size).toFixed(1)}) scale(${size.toFixed(3)})">${svg}</g>` +
    (floats ? cloudSeat(width, height, ELEMENTS[element]) : "")
  );
}

/**
 * Somebody from head to hip, lit from behind in the colour of the element; the lower edge fades out. What is taller than
 * the picture shows only with so much room `above` it.
 */
export function portrait(
  { look, role = "attack", element = "fire" }: Sitter,
  width: number,
  height: number,
  above = 0,
): string {
  const room = above ? `<rect y="${-above}" width="${width}" height="${above + 1}" fill="#fff"/>` : "";
  const subject = look.body === "person" ? bust(look, role, element) : animalBust(look, element);
  return (
    `<defs>${VOLUME}${rimLight(ELEMENTS[element][0])}<linearGradient id="fade" x2="0" y2="1"><stop offset="0.9" stop-color="#fff"/><stop offset="1" stop-color="#000"/></linearGradient>` +
    `<mask id="edge" maskUnits="userSpaceOnUse" x="0" y="${0 - above}" width="${width}" height="${height + above}">${room}<rect width="${width}" height="${height}" fill="url(#fade)"/></mask></defs>` +
    `<g mask="url(#edge)"><g filter="url(#rim)">${placed(subject, width, height, element)}</g></g>`
  );
}
