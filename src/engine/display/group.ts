import { Container } from "pixi.js";
import type { Layout } from "../layout/box";
import { displayable } from "./displayable";

/** Holds other objects, and arranges them if it has a layout. Touches go through where it is empty. */
export class Group extends displayable(Container) {
  constructor() {
    super();
    this.touchThrough = true;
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
