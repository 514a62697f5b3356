/*
 * Draws the sample's pictures on canvases and stores them by name, so that its skins need no image
 * files. Plates and digits both go from a canvas through a data URL to a decoded picture; the
 * digits share one strip that is cut into the frames of a bitmap font. Await drawPictures before
 * showing a skin that uses these names.
 */
import { BitmapFont, decodePicture, Resources } from "#engine";

/**
 * The radius is that of the outer corner. Keep it at 3 or more: the fill's radius is 3 less, and
 * roundRect throws on a negative one.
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

/** Fills the resources that the sample's skins name. */
export async function drawPictures(): Promise<void> {
  const drawn = Object.entries(plates).map(async ([name, plate]) => {
    Resources.store(name, await decodePicture(drawPlate(plate)));
  });
  // Plates and digits are made side by side; the first failure rejects the whole call.
  await Promise.all([...drawn, drawDigits()]);
}

function canvasOf(width: number, height: number) {
  const canvas = Object.assign(document.createElement("canvas"), { width, height });
  return { canvas, context: canvas.getContext("2d") as CanvasRenderingContext2D };
}

/** A PNG in Base64. */
function drawPlate({ size, radius, fill, border }: Plate): string {
  const { canvas, context } = canvasOf(size, size);
  for (const [color, inset] of [[border, 0] as const, [fill, 3] as const]) {
    context.fillStyle = color;
    context.beginPath();
    context.roundRect(inset, inset, size - 2 * inset, size - 2 * inset, radius - inset);
    context.fill();
  }
  return canvas.toDataURL();
}

async function drawDigits(): Promise<void> {
  const chars = [..."0123456789+"];
  const [w, h] = [26, 50];
  const { canvas, context } = canvasOf(chars.length * w, h);
  Object.assign(context, { font: "bold 40px sans-serif", fillStyle: "#ffd76a" });
  chars.forEach((char, i) => {
    // The 40 is the baseline, which leaves 10 below it in a cell 50 high.
    context.fillText(char, i * w, 40);
  });
  // Must cut in the same order and steps as the drawing above: "+" is character 10, so its frame
  // starts at x 260.
  const frames = Object.fromEntries(chars.map((char, i) => [char, { x: i * w, y: 0, w, h }]));
  Resources.store("digits", new BitmapFont(await decodePicture(canvas.toDataURL()), { frames }));
}
