import { type Container, Texture } from "pixi.js";
import type { Node } from "#engine";

/** A scene twice: with the engine's objects and with PixiJS alone. `step` does what changes from frame to frame. */
export interface Scene {
  name: string;
  /** Largest ratio of the two. */
  limit?: number;
  ours(): Prepared<Node>;
  bare(): Prepared<Container>;
}

export interface Prepared<T> {
  root: T;
  step?(frame: number): void;
}

export const white = Texture.WHITE;
export const WIDTH = 720;
export const HEIGHT = 1440;
