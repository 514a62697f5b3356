/*
 * Builds the SVG markup that drawings are joined from, as plain strings: filled and stroked paths,
 * a shadow on the ground, a glow and shifted colours.
 */
import type { Mood } from "../moods";
import { INK, mix } from "../sketch";

/**
 * What stands beside a road, about 100 high with its foot at (0, 0). `seed` lets two of a kind differ.
 */
export type Prop = (mood: Mood, seed: number) => string;

export const paint = (d: string, color: string, more = "") => `<path d="${d}" fill="${color}"${more}/>`;

export const line = (d: string, color: string, width: number) =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round"/>`;

export const light = (color: string, by = 0.3) => mix(color, "#ffffff", by);

export const dark = (color: string, by = 0.35) => mix(color, INK, by);

export const shadow = (width: number) =>
  `<ellipse cy="1" rx="${width}" ry="${width * 0.24}" fill="${INK}" opacity="0.28"/>`;

/**
 * Two circles share one centre, the inner at 0.62 of the radius, and the group's opacity dims both
 * together.
 */
export const glow = (x: number, y: number, r: number, color = "#ffc46a") =>
  `<g opacity="0.5"><circle cx="${x}" cy="${y}" r="${r}" fill="${color}" opacity="0.28"/><circle cx="${x}" cy="${y}" r="${r * 0.62}" fill="${color}" opacity="0.45"/></g>`;
