import type { Texture } from "pixi.js";
import { Group } from "../display/group";
import { uploadPicture } from "../display/renderer";
import { UIEvent } from "../events";
import { Textures } from "../resources/textures";
import { AnimationPlayer } from "./animation";
import type { AnimationData, ArmatureData } from "./armature-data";
import { Pose } from "./pose";
import type { Runner } from "./runner";
import { Slot, type SlotDisplay } from "./slot";

const read = new Float32Array(4);

interface ArmatureOptions {
  skeleton: ArmatureData;
  /** Name of the skeleton file. */
  skeletonName: string;
  displays: SlotDisplay[][];
  /** Atlas pages, counted as in use while the armature lives. */
  pages: Texture[];
  runner: Runner;
  /** Events told half-way through an animation that is missing. */
  missingEvents: readonly string[];
}

/**
 * A figure made of slots on bones. In the layout it is a point, its origin. Its sprites get their matrices from the
 * pose directly, and PixiJS hears of one changed object a frame, not of each sprite.
 */
export class Armature extends Group {
  readonly skeleton: ArmatureData;
  readonly skeletonName: string;
  readonly runner: Runner;
  readonly animation: AnimationPlayer;
  private readonly slots: Slot[];
  private readonly pose: Pose;
  private readonly pages: Texture[];
  private readonly missingEvents: readonly string[];
  private order: readonly number[] | null = null;

  constructor({ skeleton, skeletonName, displays, pages, runner, missingEvents }: ArmatureOptions) {
    super();
    this.name = skeleton.name;
    this.skeleton = skeleton;
    this.skeletonName = skeletonName;
    this.runner = runner;
    this.missingEvents = missingEvents;
    this.pages = pages;
    for (const page of pages) Textures.use(page);
    this.pose = new Pose(skeleton);
    this.slots = skeleton.slots.map((slot, i) => new Slot(slot, displays[i]));
    for (const slot of this.slots) this.addChild(slot.sprite);
    this.animation = new AnimationPlayer(this);
    this.placeAll();
    this.on(UIEvent.AddedToStage, this.animation.show, this.animation);
  }

  get frameRate(): number {
    return this.skeleton.frameRate;
  }

  getSlot(name: string): Slot | undefined {
    return this.slots.find((slot) => slot.name === name);
  }

  /** Off the stage and while hidden only time and events go on. */
  get isShown(): boolean {
    return this.stage !== null && this.visible;
  }

  override bringPictures(): void {
    for (const page of this.pages) uploadPicture(page);
  }

  /** The pose without animation. */
  rest(): void {
    this.pose.rest();
    for (const slot of this.slots) slot.reset();
    this.arrange(null);
    this.placeAll();
  }

  /** The pose at a frame of an animation. */
  show(animation: AnimationData, frame: number, again: boolean): void {
    this.pose.move(animation, frame, again);
    for (const { slot, display, color } of animation.slots) {
      if (display) {
        display.read(frame, again, read);
        this.slots[slot].show(read[0]);
      }
      if (color) {
        color.read(frame, again, read);
        this.slots[slot].color(read[0], read[1], read[2], read[3]);
      }
    }
    const { moving, orders } = animation;
    for (let i = 0; i < moving.length; i++) this.slots[moving[i]].place(this.pose.matrices);
    if (orders.length > 0) {
      let i = orders.length - 1;
      while (i > 0 && orders[i].frame > frame) i--;
      this.arrange(orders[i].slots);
    }
    this._onUpdate();
  }

  /** Stands in for an animation that the skeleton lacks. */
  missingAnimation(): AnimationData {
    const duration = 0.6 * this.frameRate;
    const events = this.missingEvents.map((label) => ({ frame: duration / 2, label }));
    return { name: "", duration, playTimes: 1, events, bones: [], slots: [], moving: [], orders: [] };
  }

  hide(): void {
    for (const slot of this.slots) slot.hide();
    this._onUpdate();
  }

  private placeAll(): void {
    for (const slot of this.slots) slot.place(this.pose.matrices);
    this._onUpdate();
  }

  /** Slots from back to front; null is their own order. What code adds to the armature stays in front of them. */
  private arrange(order: readonly number[] | null): void {
    if (order === this.order) return;
    this.order = order;
    const count = this.slots.length;
    for (let place = 0; place < count; place++) this.slots[order ? order[place] : place].sprite.zIndex = place - count;
  }

  override measure(): void {}

  override destroy(options?: Parameters<Group["destroy"]>[0]): void {
    if (this.destroyed) return;
    this.animation.stop();
    for (const page of this.pages.splice(0)) Textures.drop(page);
    super.destroy(options);
  }
}
