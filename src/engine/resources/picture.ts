import { ImageSource, Texture, TextureSource } from "pixi.js";

/** Makes a texture of a picture file: its bytes, or Base64 text. */
export async function decodePicture(data: ArrayBuffer | Uint8Array | string): Promise<Texture> {
  const bytes = typeof data === "string" ? bytesOfBase64(data) : new Uint8Array(data as ArrayBuffer);
  if (typeof document === "undefined") return standIn(bytes);
  const blob = new Blob([bytes as Uint8Array<ArrayBuffer>]);
  const resource = typeof createImageBitmap === "function" ? await createImageBitmap(blob) : await imageOf(blob);
  const resolution = pixelsPerUnit(bytes);
  const source = new ImageSource({ resource, resolution, alphaMode: "premultiply-alpha-on-upload" });
  if (resolution > 1) smoothWhenSmall(source);
  return new Texture({ source });
}

/**
 * What is drawn for sharp screens would flicker in a small window. One half-size copy does: smaller ones mix the
 * neighbours in a sheet, and PixiJS would show as many as fit.
 */
function smoothWhenSmall(source: TextureSource): void {
  source.autoGenerateMipmaps = true;
  let levels = 1;
  Object.defineProperty(source, "mipLevelCount", {
    get: () => levels,
    set(most: number) {
      levels = Math.min(2, most);
    },
  });
}

const PNG = 0x89504e47;
const DENSITY = 0x70485973; // "pHYs"
const PIXELS = 0x49444154; // "IDAT"

/** A PNG drawn for sharp screens says so by its density: 144 dpi are two pixels for each unit of the layout. */
function pixelsPerUnit(bytes: Uint8Array): number {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (bytes.length < 8 || view.getUint32(0) !== PNG) return 1;
  for (let at = 8; at + 17 <= bytes.length; at += view.getUint32(at) + 12) {
    const chunk = view.getUint32(at + 4);
    if (chunk === DENSITY) return Math.max(1, Math.round(view.getUint32(at + 8) / 2835));
    if (chunk === PIXELS) break;
  }
  return 1;
}

function bytesOfBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text.replace(/^data:[^,]*,/, "")), (char) => char.charCodeAt(0));
}

async function imageOf(blob: Blob): Promise<HTMLImageElement> {
  const url = URL.createObjectURL(blob);
  try {
    const image = new Image();
    image.src = url;
    await image.decode();
    return image;
  } finally {
    URL.revokeObjectURL(url);
  }
}

/** Without a browser a picture has a size (that of a PNG) and no pixels. */
function standIn(bytes: Uint8Array): Texture {
  const isPng = bytes.length >= 24 && bytes[1] === 0x50 && bytes[2] === 0x4e && bytes[3] === 0x47;
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const scale = pixelsPerUnit(bytes);
  return emptyTexture(isPng ? view.getUint32(16) / scale : 1, isPng ? view.getUint32(20) / scale : 1);
}

/** A texture of a size without pixels. */
export function emptyTexture(width: number, height: number): Texture {
  return new Texture({ source: new TextureSource({ width, height }) });
}
