import { Container } from "pixi.js";
import type { Layout } from "../layout/box";
import { displayable } from "./displayable";

/** Holds other objects, and arranges them if it has a layout. Touches go through where it is empty. */
export class Group extends displayable(Container) {
  constructor() {
    super();
    this.touchThrough = true;
  }

  /**
   * Drawn by itself: to move, scale or fade it as a whole costs next to nothing, whatever it holds. For a map that is
   * dragged or the ground of a fight; not for many small things, since each layer is drawn apart.
   */
  get isLayer(): boolean {
    return this.isRenderGroup;
  }

  set isLayer(value: boolean) {
    this.isRenderGroup = value;
  }

  get layout(): Layout | null {
    return this.box.layout;
  }

  set layout(value: Layout | null) {
    this.box.layout = value;
    this.invalidate();
  }

  /** The room that the children need, whatever size the group was given. */
  get contentWidth(): number {
    this.box.validate();
    return this.box.naturalWidth;
  }

  get contentHeight(): number {
    this.box.validate();
    return this.box.naturalHeight;
  }
}
