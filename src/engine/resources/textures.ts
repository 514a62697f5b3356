import type { Texture, TextureSource } from "pixi.js";

interface Users {
  count: number;
  /** Let go by its owner; the last user to leave frees it. */
  released: boolean;
}

const users = new WeakMap<TextureSource, Users>();

function usersOf(texture: Texture): Users {
  let entry = users.get(texture.source);
  if (!entry) {
    entry = { count: 0, released: false };
    users.set(texture.source, entry);
  }
  return entry;
}

function free(source: TextureSource): void {
  const picture = source.resource as { close?(): void } | null;
  source.destroy();
  // Decoded pictures lie outside the heap: the browser's own collection comes late.
  picture?.close?.();
}

/**
 * Whoever shows a texture counts itself as a user, so that a release elsewhere never blanks it.
 * Frames of one sheet share its picture and its count.
 */
export const Textures = {
  use(texture: Texture): void {
    const entry = usersOf(texture);
    entry.count++;
    entry.released = false;
  },

  drop(texture: Texture): void {
    if (!Textures.alive(texture)) return;
    const entry = usersOf(texture);
    if (entry.count > 0) entry.count--;
    if (entry.released && entry.count === 0) free(texture.source);
  },

  /** Frees the picture as soon as nobody shows it. */
  release(texture: Texture): void {
    if (!Textures.alive(texture)) return;
    const entry = usersOf(texture);
    entry.released = true;
    if (entry.count === 0) free(texture.source);
  },

  alive(texture: Texture): boolean {
    return !texture.destroyed && !!texture.source && !texture.source.destroyed;
  },
};
