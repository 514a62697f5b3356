import {
  Bounds,
  type Container,
  getLocalBounds,
  Matrix,
  type Rectangle,
  type Renderer,
  RenderTexture,
  type Texture,
} from "pixi.js";
import { Resources } from "../resources/resources";
import { Textures } from "../resources/textures";

// What is asked of the renderer between two pictures of the stage.

let renderer: Renderer | undefined;

export function setRenderer(value: Renderer | undefined): void {
  renderer = value;
}

/** Draws an object into a texture of its own. Without a renderer the texture has only its size. */
export function takeSnapshot(target: Container, area?: Rectangle, scale = 1): Texture {
  const { x, y, width, height } = area ?? getLocalBounds(target, new Bounds()).rectangle;
  const texture = RenderTexture.create({
    width: Math.max(1, Math.ceil(width * scale)),
    height: Math.max(1, Math.ceil(height * scale)),
  });
  renderer?.render({
    container: target,
    target: texture,
    transform: new Matrix(scale, 0, 0, scale, -x * scale, -y * scale),
    clearColor: [0, 0, 0, 0],
  });
  return texture;
}

/**
 * Brings a loaded picture to the GPU, which may have given it up meanwhile: then the next frame waits for it. Frames of
 * one sheet go together.
 */
export function uploadPicture(texture: Texture): void {
  if (Textures.alive(texture)) renderer?.texture.initSource(texture.source);
}

/** For what nobody may have to wait for: a loaded picture stays on the GPU until it's released, seen or not. */
export function keepPicture(name: string): void {
  const texture = Resources.getTexture(name);
  if (!texture) return;
  texture.source.autoGarbageCollect = false;
  uploadPicture(texture);
}
