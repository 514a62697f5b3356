import { Sprite, Texture } from "pixi.js";
import { displayable, type Node } from "../display/displayable";
import type { Armature } from "./armature";
import type { SlotData } from "./armature-data";

/** One thing that a slot can show: a picture or a nested armature, and how it lies on the bone. */
export interface SlotDisplay {
  texture: Texture;
  /** a, b, c, d, x, y */
  matrix: Float32Array;
  /** The point of the picture that lies on the bone. */
  pivotX: number;
  pivotY: number;
  build?: () => Armature;
}

const ON_BONE: Float32Array = Float32Array.of(1, 0, 0, 1, 0, 0);

function atPivot({ matrix: m, pivotX: x, pivotY: y }: SlotDisplay): Float32Array {
  return Float32Array.of(m[0], m[1], m[2], m[3], m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5]);
}

/** Takes its place from the skeleton alone: x, y, scale and rotation have no effect. */
class SlotSprite extends displayable(Sprite) {
  override updateLocalTransform(): void {}

  override measure(): void {}

  override covers(x: number, y: number): boolean {
    const { width, height } = this.texture.orig;
    return this.texture !== Texture.EMPTY && x >= 0 && y >= 0 && x <= width && y <= height;
  }
}

export class Slot {
  readonly sprite = new SlotSprite(Texture.EMPTY);
  private shown = -1;
  /** Shown in place of the slot's own pictures. */
  private guest: Node | null | undefined = undefined;
  /** From the guest to the bone; what the slot would show by itself moves it no more. */
  private guestMatrix = ON_BONE;
  private bones: Float32Array | null = null;
  private nested: Armature | null = null;
  private alpha = 1;
  private tint = 0xffffff;

  constructor(
    private readonly data: SlotData,
    private readonly displays: SlotDisplay[],
  ) {
    this.sprite.allowChildren = true;
    this.sprite.name = data.name;
    this.sprite.blendMode = data.blendMode === "normal" ? "inherit" : data.blendMode;
    this.reset();
  }

  get name(): string {
    return this.data.name;
  }

  /** What the slot shows; takes touches like any object. */
  get display(): Node | null {
    if (this.guest !== undefined) return this.guest;
    return this.nested ?? this.sprite;
  }

  /**
   * Any object may take the place of the slot's pictures; its own place counts from where their pivot lies. It ends with
   * the armature unless it is taken out before.
   */
  set display(display: Node | null) {
    if (display === this.display) return;
    this.guest?.removeFromParent();
    this.endNested();
    this.guest = display;
    this.sprite.texture = Texture.EMPTY;
    if (!display) return;
    const own = this.displays[this.shown] ?? this.displays[0];
    this.guestMatrix = own ? atPivot(own) : ON_BONE;
    this.sprite.addChild(display);
    if (this.bones) this.place(this.bones);
    this.sprite._onUpdate();
  }

  /** The picture that the skeleton shows here now. */
  get texture(): Texture | null {
    return this.displays[this.shown]?.texture ?? null;
  }

  reset(): void {
    this.show(this.data.displayIndex);
    const [alpha, red, green, blue] = this.data.color;
    this.color(alpha, red, green, blue);
  }

  show(index: number): void {
    if (index === this.shown) return;
    this.shown = index;
    if (this.guest !== undefined) return;
    this.endNested();
    const display = this.displays[index];
    // An empty slot keeps its last picture at size 0: changing the tree costs more than a hidden sprite.
    if (!display) return;
    this.sprite.texture = display.texture;
    if (!display.build) return;
    this.nested = display.build();
    this.sprite.addChild(this.nested);
    this.nested.animation.play();
  }

  private endNested(): void {
    this.nested?.destroy();
    this.nested = null;
  }

  /** Touches the sprite only when the skeleton's own colour changes, so that code may set another meanwhile. */
  color(alpha: number, red: number, green: number, blue: number): void {
    const tint = ((red * 255) << 16) | ((green * 255) << 8) | (blue * 255);
    if (alpha !== this.alpha) this.sprite.alpha = this.alpha = alpha;
    if (tint !== this.tint) this.sprite.tint = this.tint = tint;
  }

  hide(): void {
    this.sprite.localTransform.set(0, 0, 0, 0, 0, 0);
    this.sprite._didContainerChangeTick++;
  }

  /** Puts the sprite onto its bone. */
  place(bones: Float32Array): void {
    this.bones = bones;
    const place = this.sprite.localTransform;
    this.sprite._didContainerChangeTick++;
    const display = this.displays[this.shown];
    if (!display && this.displays.length > 0) {
      place.set(0, 0, 0, 0, 0, 0);
      return;
    }
    const m = this.guest ? this.guestMatrix : display ? display.matrix : ON_BONE;
    const o = this.data.bone * 6;
    const a = bones[o];
    const b = bones[o + 1];
    const c = bones[o + 2];
    const d = bones[o + 3];
    place.a = a * m[0] + c * m[1];
    place.b = b * m[0] + d * m[1];
    place.c = a * m[2] + c * m[3];
    place.d = b * m[2] + d * m[3];
    place.tx = a * m[4] + c * m[5] + bones[o + 4];
    place.ty = b * m[4] + d * m[5] + bones[o + 5];
  }
}
