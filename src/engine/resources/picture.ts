import {
  DOMAdapter,
  ExtensionType,
  extensions,
  type GLTextureUploader,
  type GlTexture,
  glUploadImageResource,
  ImageSource,
  Texture,
  TextureSource,
} from "pixi.js";
import { awaitPicture } from "../display/changes";
import { uploadPicture } from "../display/renderer";

/** Makes a texture of a picture file: its bytes, or Base64 text. */
export async function decodePicture(data: ArrayBuffer | Uint8Array | string): Promise<Texture> {
  const bytes = typeof data === "string" ? bytesOfBase64(data) : new Uint8Array(data as ArrayBuffer);
  const resolution = pixelsPerUnit(bytes);
  const source = await sourceOf(bytes, resolution);
  if (resolution > 1) smoothWhenSmall(source);
  const texture = new Texture({ source });
  uploadPicture(texture);
  return texture;
}

async function sourceOf(bytes: Uint8Array, resolution: number): Promise<ImageSource> {
  if (typeof createImageBitmap !== "function") return new ImageSource({ resource: await imageOf(bytes), resolution });
  return new PackedSource(bytes, await unpacked(bytes), resolution);
}

const unpacked = (bytes: Uint8Array) => createImageBitmap(new Blob([bytes as Uint8Array<ArrayBuffer>]));

/** Until another try to unpack a picture for which there was no memory. */
const PAUSE = 1000;

/** In pixels. Lists change such small ones while they are scrolled, and can't wait for them. */
const ICON = 2 ** 16;

/**
 * Only the graphics card keeps the pixels, and of large pictures only while they are seen: PixiJS takes back what it
 * hasn't drawn for a minute. The file is some thirty times smaller, and is unpacked again for the next look.
 */
class PackedSource extends ImageSource {
  private isComing = false;

  constructor(
    private readonly bytes: Uint8Array,
    resource: ImageBitmap,
    resolution: number,
  ) {
    super({ resource, resolution });
    // PixiJS would keep them in there
    this.options.resource = undefined;
    this.uploadMethodId = fromFile.id;
    this.autoGarbageCollect = resource.width * resource.height > ICON;
  }

  unpack(): void {
    if (this.isComing) return;
    this.isComing = true;
    const arrival = unpacked(this.bytes).then(
      (pixels) => {
        this.isComing = false;
        if (this.destroyed) return pixels.close();
        this.resource = pixels;
        this.update();
      },
      () => {
        this.isComing = false;
        setTimeout(() => this.unload(), PAUSE);
      },
    );
    awaitPicture(arrival);
  }
}

const fromFile: GLTextureUploader & { extension: object } = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: "packed" },
  id: "packed",
  upload(source, texture, gl, version) {
    const pixels = source.resource as ImageBitmap | null;
    if (!pixels) {
      const { target, internalFormat, format, type } = texture;
      gl.texImage2D(target, 0, internalFormat, 1, 1, 0, format, type, null);
      (source as PackedSource).unpack();
      return;
    }
    if (version === 1) glUploadImageResource.upload(source, texture, gl, version);
    else uploadInStrips(pixels, texture, gl as WebGL2RenderingContext);
    source.resource = null;
    pixels.close();
  },
};
extensions.add(fromFile);

/** In pixels. */
const STRIP = 2 ** 17;

/**
 * The browser copies a picture on its way to the graphics card. For a large one it takes fresh memory each time, which
 * costs far more than the copying; for strips the same piece serves again.
 */
function uploadInStrips(picture: ImageBitmap, texture: GlTexture, gl: WebGL2RenderingContext): void {
  const { target, internalFormat, format, type } = texture;
  const { width, height } = picture;
  const rows = Math.max(1, Math.floor(STRIP / width));
  gl.texImage2D(target, 0, internalFormat, width, height, 0, format, type, null);
  for (let y = 0; y < height; y += rows) {
    gl.pixelStorei(gl.UNPACK_SKIP_ROWS, y);
    gl.texSubImage2D(target, 0, 0, y, width, Math.min(rows, height - y), format, type, picture);
  }
  gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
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

/** A PNG drawn for sharp screens says so by its density: 144 dpi are two pixels for each unit of the layout, 108 one and a half. */
function pixelsPerUnit(bytes: Uint8Array): number {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  if (bytes.length < 8 || view.getUint32(0) !== PNG) return 1;
  for (let at = 8; at + 17 <= bytes.length; at += view.getUint32(at) + 12) {
    const chunk = view.getUint32(at + 4);
    if (chunk === DENSITY) return Math.max(1, Math.round((2 * view.getUint32(at + 8)) / 2835) / 2);
    if (chunk === PIXELS) break;
  }
  return 1;
}

function bytesOfBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text.replace(/^data:[^,]*,/, "")), (char) => char.charCodeAt(0));
}

async function imageOf(bytes: Uint8Array): Promise<HTMLImageElement> {
  const image = DOMAdapter.get().createImage() as HTMLImageElement;
  await new Promise((resolve, reject) => {
    Object.assign(image, { onload: resolve, onerror: reject });
    image.src = `data:image/${bytes[0] === 0xff ? "jpeg" : "png"};base64,${base64Of(bytes)}`;
  });
  return image;
}

function base64Of(bytes: Uint8Array): string {
  let text = "";
  for (let at = 0; at < bytes.length; at += 8192) text += String.fromCharCode(...bytes.subarray(at, at + 8192));
  return btoa(text);
}

/** A texture of a size without pixels. */
export function emptyTexture(width: number, height: number): Texture {
  return new Texture({ source: new TextureSource({ width, height }) });
}
