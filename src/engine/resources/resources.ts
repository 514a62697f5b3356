import { Texture } from "pixi.js";
import { BitmapFont } from "../text/bitmap-font";
import { ResourceIndex } from "./resource-index";
import { SpriteSheet } from "./sprite-sheet";
import { Textures } from "./textures";

const loaded = new Map<string, unknown>();
const index = new ResourceIndex();

/** The index and what is loaded of it: textures, sheets, fonts, parsed JSON, texts and bytes. */
export const Resources = {
  index,

  store(name: string, object: unknown): void {
    loaded.set(name, object);
  },

  /** Takes a name, an address, "sheet#frame" or the plain name of a frame. */
  get<T = unknown>(name: string): T | undefined {
    const own = alive(name) ?? alive(index.source(name)?.name);
    if (!(own instanceof SpriteSheet) || isOwnName(name)) return own as T | undefined;
    return own.getTexture(name.slice(name.indexOf("#") + 1)) as T | undefined;
  },

  getTexture(name: string): Texture | null {
    const object = Resources.get(name);
    return object instanceof Texture ? object : null;
  },

  /** The name of a picture's small copy, else its own. */
  smallCopy(name: string): string {
    const small = `small/${name}`;
    return index.has(small) ? small : name;
  },

  /** Forgets the object. A picture that is still shown lives until its last user leaves; unless forced, it stays to be had. */
  release(name: string, force = false): boolean {
    const key = loaded.has(name) ? name : (index.entry(name)?.name ?? name);
    const object = alive(key);
    if (object === undefined) return false;
    const picture = pictureOf(object);
    if (picture) Textures.release(picture);
    if (force || !picture || !Textures.alive(picture)) loaded.delete(key);
    return true;
  },

  clear(): void {
    for (const name of [...loaded.keys()]) Resources.release(name, true);
    index.clear();
  },
};

const isOwnName = (name: string): boolean => loaded.has(name) || index.entry(name) !== undefined;

/** The picture that an object is, or is cut from. */
function pictureOf(object: unknown): Texture | undefined {
  if (object instanceof Texture) return object;
  return object instanceof SpriteSheet || object instanceof BitmapFont ? object.texture : undefined;
}

/** Pictures may have been freed by their last user since. */
function alive(name: string | undefined): unknown {
  if (name === undefined) return undefined;
  const object = loaded.get(name);
  const picture = pictureOf(object);
  if (!picture || Textures.alive(picture)) return object;
  loaded.delete(name);
  return undefined;
}
