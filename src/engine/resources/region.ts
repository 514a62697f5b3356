import { Texture, type TextureOptions, type TextureSource } from "pixi.js";

/** A part of a picture that others share. */
export function regionOf(source: TextureSource, place: Omit<TextureOptions<TextureSource>, "source">): Texture {
  const region = new Texture({ source, ...place });
  // the picture never changes its size, and would keep each of its regions as long as it lives
  source.off("resize", region.update, region);
  return region;
}
