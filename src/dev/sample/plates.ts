/*
 * Draws rounded plates on canvases, turns each into a data URL, decodes it and stores it in
 * Resources under its key. The promise resolves when all of them are stored, so a skin that names
 * one should be shown after that.
 */
import { decodePicture, Resources } from "#engine";

/**
 * A radius of half the size gives a circle, as for knob and dot.
 */
interface Plate {
  size: number;
  radius: number;
  fill: string;
  border: string;
}

/** Rounded plates drawn on the spot, under the names that the sample's skins use as pictures. */
const plates: Record<string, Plate> = {
  panel: { size: 64, radius: 20, fill: "#2f2759", border: "#4c4189" },
  gold: { size: 64, radius: 18, fill: "#f0b84a", border: "#ffdf8f" },
  pressed: { size: 64, radius: 18, fill: "#c98f2b", border: "#f0b84a" },
  dark: { size: 64, radius: 18, fill: "#3b3268", border: "#6a5ea8" },
  paper: { size: 64, radius: 14, fill: "#f7ecd6", border: "#d9c59a" },
  coral: { size: 64, radius: 14, fill: "#e8604c", border: "#ffb09f" },
  track: { size: 64, radius: 32, fill: "#201a40", border: "#6a5ea8" },
  trackOn: { size: 64, radius: 32, fill: "#5aa469", border: "#b9e2c0" },
  knob: { size: 48, radius: 24, fill: "#f7ecd6", border: "#ffffff" },
  dot: { size: 28, radius: 14, fill: "#e8604c", border: "#ffb09f" },
};

export async function drawPlates(): Promise<void> {
  await Promise.all(
    Object.entries(plates).map(async ([name, plate]) => Resources.store(name, await decodePicture(draw(plate)))),
  );
}

/** A PNG in Base64. */
function draw({ size, radius, fill, border }: Plate): string {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = size;
  const context = canvas.getContext("2d") as CanvasRenderingContext2D;
  // The border's colour covers the whole square first, then the fill leaves 3 of it showing all
  // round. For knob that is a circle of 42 on one of 48; the smaller radius, 21 for 24, keeps the
  // rim even.
  for (const [color, inset] of [[border, 0] as const, [fill, 3] as const]) {
    context.fillStyle = color;
    context.beginPath();
    context.roundRect(inset, inset, size - 2 * inset, size - 2 * inset, radius - inset);
    context.fill();
  }
  return canvas.toDataURL();
}
