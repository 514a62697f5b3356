/*
 * Turns a touch into the dragging of one scroller. The scrollers under a touch enlist on the same
 * begin event; the finger then listens on the stage, and the first movement that is long enough
 * decides which of them is grabbed. After that the movement is handed on as differences, until the
 * touch ends or something else takes it and the scroller is let go with a speed.
 */
import { Clock } from "../clock";
import type { Node } from "../display/displayable";
import { UIEvent } from "../events";
import type { Stage } from "../stage";
import type { TouchEvent } from "../touch/touch-event";

/** What follows a finger: a scroller. */
export interface Scrollable extends Node {
  canFollow(distanceX: number, distanceY: number): boolean;
  grab(): void;
  follow(distanceX: number, distanceY: number): void;
  /** Speeds in px per ms. */
  letGo(speedX: number, speedY: number): void;
}

/** Distance after which a touch is a drag. */
const THRESHOLD = 10;
/** The speed of a throw is that of the last moments. */
const SPEED_MS = 100;

const fingers = new Map<number, ScrollFinger>();

/** A finger on one or several nested scrollers. The innermost that can move in its direction gets it. */
export class ScrollFinger {
  private readonly candidates: Scrollable[] = [];
  private owner: Scrollable | null = null;
  private trail: { time: number; x: number; y: number }[] = [];

  /** Called by each scroller under a new touch, from the outermost to the innermost. */
  static watch(scroller: Scrollable, event: TouchEvent, stage: Stage): void {
    let finger = fingers.get(event.touchId);
    // Scrollers that enlist with the same event object share one finger. A finger left over under
    // the same touch id is ended first, which frees its listeners on the stage.
    if (finger?.begin !== event) {
      finger?.end();
      finger = new ScrollFinger(event, stage);
      fingers.set(event.touchId, finger);
    }
    finger.candidates.unshift(scroller);
  }

  private constructor(
    private readonly begin: TouchEvent,
    private readonly stage: Stage,
  ) {
    this.mark(begin);
    stage.capture(UIEvent.TouchMove, this.moved, this);
    stage.capture(UIEvent.TouchEnd, this.lifted, this);
    stage.capture(UIEvent.TouchCancel, this.cancelled, this);
  }

  /** A scroller goes away. */
  static forget(scroller: Scrollable): void {
    for (const finger of fingers.values()) {
      if (finger.candidates.includes(scroller)) finger.end();
    }
  }

  private moved(event: TouchEvent): void {
    if (event.touchId !== this.begin.touchId) return;
    // Something that is no candidate has taken the touch, so the scrollers give it up.
    if (event.owner && !this.candidates.includes(event.owner as Scrollable)) {
      this.end();
    } else if (this.owner) {
      const last = this.trail[this.trail.length - 1];
      this.owner.follow(event.stageX - last.x, event.stageY - last.y);
      this.mark(event);
    } else {
      this.choose(event);
    }
  }

  private choose(event: TouchEvent): void {
    const x = event.stageX - this.begin.stageX;
    const y = event.stageY - this.begin.stageY;
    // The longer side counts, not the diagonal: 9 px across and 9 px down are not yet a drag.
    if (Math.max(Math.abs(x), Math.abs(y)) < THRESHOLD) return;
    this.owner = this.candidates.find((scroller) => scroller.canFollow(x, y)) ?? null;
    if (this.owner) {
      event.takeOver(this.owner);
      this.owner.grab();
      // The way up to here is not scrolled: follow() counts from this point, so the content
      // doesn't jump by the threshold.
      this.mark(event);
    } else {
      this.end();
    }
  }

  private lifted(event: TouchEvent): void {
    if (event.touchId !== this.begin.touchId) return;
    const now = Clock.now();
    // The oldest point of the last 100 ms. 30 px upwards since a point 60 ms old give -0.5 px per
    // ms; a finger that has rested longer finds no point and throws nothing.
    const from = this.trail.find((point) => now - point.time <= SPEED_MS);
    const ms = from ? now - from.time : 0;
    if (from && ms > 0) this.end((event.stageX - from.x) / ms, (event.stageY - from.y) / ms);
    else this.end();
  }

  private cancelled(event: TouchEvent): void {
    if (event.touchId === this.begin.touchId) this.end();
  }

  private mark(event: TouchEvent): void {
    const time = Clock.now();
    this.trail = this.trail.filter((point) => time - point.time <= SPEED_MS);
    // Pushed after the filter, so the trail is never empty and moved() can rely on a last point.
    this.trail.push({ time, x: event.stageX, y: event.stageY });
  }

  private end(speedX = 0, speedY = 0): void {
    // Goes before letGo(), whose listeners may remove the scroller: forget() then no longer meets
    // this finger.
    fingers.delete(this.begin.touchId);
    this.stage.uncapture(UIEvent.TouchMove, this.moved, this);
    this.stage.uncapture(UIEvent.TouchEnd, this.lifted, this);
    this.stage.uncapture(UIEvent.TouchCancel, this.cancelled, this);
    this.owner?.letGo(speedX, speedY);
    this.owner = null;
  }
}
