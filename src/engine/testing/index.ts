import { vi } from "vitest";
import { Clock, TICK } from "../clock";
import type { Node } from "../display/displayable";
import { classNameOf } from "../registry";
import { Stage } from "../stage";
import { findTarget } from "../touch/hit-test";

/**
 * A stage without a browser. Fingers go the whole way from coordinates to listeners; time stands still until `step`.
 *
 *     const stage = createTestStage();
 *     stage.addChild(panel);
 *     stage.tap(panel.btnClose);
 *     stage.step(300);
 */
export class TestStage extends Stage {
  /** Lets time pass: timers, ticks, frames and layout, in the order in which they are due. */
  step(ms = TICK): void {
    for (let left = ms; left > 0.001; left -= TICK) {
      vi.advanceTimersByTime(Math.min(TICK, left));
      this.update();
    }
  }

  /** As `step`, and lets promises settle on the way: downloads, and pictures that report that they are in. */
  async wait(ms = TICK): Promise<void> {
    for (let left = ms; left > 0.001; left -= TICK) {
      await vi.advanceTimersByTimeAsync(Math.min(TICK, left));
      this.update();
    }
  }

  /** What a finger would touch there. */
  touchedAt(x: number, y: number): Node {
    this.validateNow();
    return findTarget(this, x, y) ?? this;
  }

  down(x: number, y: number, finger = 1): void {
    this.validateNow();
    this.touches.down(finger, x, y);
  }

  move(x: number, y: number, finger = 1): void {
    this.validateNow();
    this.touches.move(finger, x, y);
  }

  up(x: number, y: number, finger = 1): void {
    this.validateNow();
    this.touches.up(finger, x, y);
  }

  /** The system takes the finger away. */
  cancel(finger = 1): void {
    this.touches.cancel(finger);
  }

  /** The mouse wheel turns, or two fingers move on a trackpad. */
  wheel(x: number, y: number, distanceY: number, distanceX = 0): void {
    this.validateNow();
    this.touches.wheel(x, y, distanceX, distanceY);
  }

  /** A short touch at a place, or in the middle of an object, which must be reachable there. */
  tap(target: Node): void;
  tap(x: number, y: number): void;
  tap(target: Node | number, y = 0): void {
    if (typeof target === "number") {
      this.down(target, y);
      this.up(target, y);
      return;
    }
    const point = this.middleOf(target);
    const touched = this.touchedAt(point.x, point.y);
    if (!touched.contains(target) && !target.contains(touched)) {
      throw new Error(`A tap on ${describe(target)} lands on ${describe(touched)}.`);
    }
    this.tap(point.x, point.y);
  }

  /** Down, along a line in steps of a frame each, and up. */
  drag(from: { x: number; y: number }, to: { x: number; y: number }, steps = 5): void {
    this.down(from.x, from.y);
    for (let i = 1; i <= steps; i++) {
      this.move(from.x + ((to.x - from.x) * i) / steps, from.y + ((to.y - from.y) * i) / steps);
      this.step();
    }
    this.up(to.x, to.y);
  }

  middleOf(target: Node): { x: number; y: number } {
    this.validateNow();
    if (!target.onStage) throw new Error(`${describe(target)} is not on the stage.`);
    return target.localToGlobal(target.width / 2, target.height / 2);
  }
}

function describe(node: Node): string {
  return node.name ? `${classNameOf(node)} "${node.name}"` : classNameOf(node);
}

/** A fresh stage with the engine's time at 0. Timers are Vitest's fake ones until the test ends. */
export function createTestStage(height = 1440): TestStage {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "setInterval", "clearInterval", "Date", "performance"] });
  Clock.reset();
  return new TestStage(height);
}
