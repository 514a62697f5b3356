/*
 * Drives scrollers on a test stage with simulated touches, wheel moves and clock steps, and checks
 * positions and events. Most cases use a window of 200 x 300 over content 2000 high, so the
 * furthest vertical position is 1700. Time passes through stage.step(), which is why a flight or
 * glide is checked only after a step.
 */
import { describe, expect, it, vi } from "vitest";
import { Group } from "../display/group";
import { UIEvent } from "../events";
import { createTestStage } from "../testing";
import { Button } from "./button";
import { Scroller } from "./scroller";

/** A scroller of 200 x 300 over content of the given size. */
function scrollerOver(width: number, height: number) {
  const scroller = new Scroller();
  scroller.width = 200;
  scroller.height = 300;
  const content = new Group();
  content.width = width;
  content.height = height;
  scroller.viewport = content;
  return { scroller, content };
}

/**
 * Only the outer scroller is put on the stage here; tests with nested ones add the inner scroller
 * to `content` themselves.
 */
function show(width: number, height: number) {
  const stage = createTestStage();
  const made = scrollerOver(width, height);
  stage.addChild(made.scroller);
  return { stage, ...made };
}

const middle = { x: 100, y: 150 };

describe("a scroller", () => {
  it("follows the finger and flies on, up to its edge", () => {
    const { stage, scroller, content } = show(200, 2000);
    const log: string[] = [];
    for (const type of [UIEvent.ScrollStart, UIEvent.ScrollEnd]) scroller.on(type, () => log.push(type));
    stage.drag(middle, { x: 100, y: 50 });
    const released = scroller.scrollV;
    // Less than the 100 px of the drag, because the movement up to the threshold is not scrolled.
    expect(released).toBeGreaterThan(60);
    stage.step(300);
    expect(scroller.scrollV).toBeGreaterThan(released + 100);
    expect(content.y).toBe(-Math.round(scroller.scrollV));
    for (let i = 0; i < 12; i++) stage.drag(middle, { x: 100, y: -200 });
    stage.step(5000);
    // 2000 of content less 300 of window: the flight ends exactly at the edge.
    expect(scroller.scrollV).toBe(1700);
    expect(log.at(-1)).toBe(UIEvent.ScrollEnd);
    // Half of the log are starts, so each start has its end, even where a new drag interrupts a
    // flight.
    expect(log.filter((type) => type === UIEvent.ScrollStart).length).toBe(log.length / 2);
  });

  it("follows no finger but its own", () => {
    const { stage, scroller } = show(200, 2000);
    stage.down(100, 150);
    // 20 px pass the threshold and grab the scroller; only the next move scrolls.
    stage.move(100, 130);
    stage.move(100, 100);
    const { scrollV } = scroller;
    stage.down(600, 900, 2);
    stage.move(600, 500, 2);
    // Touch 2 has its own id, so the first finger's listeners ignore it.
    expect(scroller.scrollV).toBe(scrollV);
    stage.up(600, 500, 2);
    stage.up(100, 100);
  });

  it("springs back from beyond its edge, or stops there", () => {
    const { stage, scroller } = show(200, 2000);
    stage.down(100, 50);
    stage.move(100, 70);
    stage.move(100, 170);
    // The 100 px after the grab pull the content down past its top, which makes the position
    // negative.
    expect(scroller.scrollV).toBeLessThan(-30);
    stage.up(100, 170);
    stage.step(1000);
    expect(scroller.scrollV).toBe(0);
    scroller.bounces = false;
    stage.drag({ x: 100, y: 50 }, { x: 100, y: 200 });
    expect(scroller.scrollV).toBe(0);
  });

  it("without throw speed stays where it is let go", () => {
    const { stage, scroller } = show(200, 2000);
    scroller.throwSpeed = 0;
    stage.drag(middle, { x: 100, y: 50 });
    const released = scroller.scrollV;
    stage.step(500);
    expect(scroller.scrollV).toBe(released);
  });

  it("takes the tap from a button once it moves, but not before", () => {
    const { stage, content } = show(200, 2000);
    const button = content.addChild(new Button());
    Object.assign(button, { width: 200, height: 200 });
    const tapped = vi.fn();
    button.on(UIEvent.Tap, tapped);
    // 5 px stay below the threshold of 10, so the button keeps its tap; the 30 px of the next drag
    // exceed it.
    stage.drag(middle, { x: 100, y: 145 });
    expect(tapped).toHaveBeenCalledTimes(1);
    stage.drag(middle, { x: 100, y: 120 });
    expect(tapped).toHaveBeenCalledTimes(1);
    // still flying: the touch only stops it
    stage.tap(100, 100);
    expect(tapped).toHaveBeenCalledTimes(1);
    stage.tap(100, 100);
    expect(tapped).toHaveBeenCalledTimes(2);
  });

  it("leaves the other axis to the scroller around it", () => {
    const { stage, scroller: outer, content } = show(200, 2000);
    const { scroller: inner } = scrollerOver(900, 300);
    content.addChild(inner);
    // 80 px sideways against 10 px up: the inner scroller can go sideways and, being innermost, is
    // asked first.
    stage.drag(middle, { x: 20, y: 140 });
    expect([inner.scrollH > 0, outer.scrollV]).toEqual([true, 0]);
    // Lets the throw run out; otherwise the next touch would only stop the inner content.
    stage.step(5000);
    const { scrollH } = inner;
    // Now the movement is mainly vertical, where the inner content of 300 just fits, so the outer
    // scroller gets it.
    stage.drag(middle, { x: 110, y: 40 });
    expect([inner.scrollH, outer.scrollV > 0]).toEqual([scrollH, true]);
  });

  it("follows the mouse wheel, and leaves it to the scroller around it at its edge", () => {
    const { stage, scroller: outer, content } = show(200, 2000);
    const { scroller: inner } = scrollerOver(200, 400);
    content.addChild(inner);
    const ended = vi.fn();
    inner.on(UIEvent.ScrollEnd, ended);
    stage.wheel(100, 150, 60);
    // The second move adds to the goal of the first: 60 + 60 is cut to the inner range of 400 -
    // 300 = 100.
    stage.wheel(100, 150, 60);
    expect([inner.scrollV, outer.scrollV]).toEqual([0, 0]);
    stage.step(200);
    expect([inner.scrollV, outer.scrollV]).toEqual([100, 0]);
    // Both wheel moves belong to one motion, so there is a single end.
    expect(ended).toHaveBeenCalledOnce();
    stage.wheel(100, 150, 60);
    stage.step(200);
    expect([inner.scrollV, outer.scrollV]).toEqual([100, 60]);
  });

  it("takes positions from code within its range, and comes back when the content shrinks", () => {
    const { stage, scroller, content } = show(200, 1000);
    scroller.scrollV = 99999;
    expect([scroller.scrollV, scroller.maxScrollV]).toEqual([700, 700]);
    // The range shrinks from 700 to 100, and the position is pulled along once the stage has
    // stepped.
    content.height = 400;
    stage.step();
    expect(scroller.scrollV).toBe(100);
    scroller.overscroll = 350;
    scroller.scrollV = -200;
    expect(scroller.scrollV).toBe(-200);
    scroller.scrollTo(0, 100, 200);
    stage.step(100);
    expect(scroller.scrollV).toBeLessThan(100);
    // 250 ms in all, more than the 200 ms of the glide.
    stage.step(150);
    expect(scroller.scrollV).toBe(100);
  });

  it("holds no finger and no clock after it was closed in mid-flight", () => {
    const { stage, scroller } = show(200, 2000);
    stage.drag(middle, { x: 100, y: 50 });
    // This touch stops the flight and leaves a finger waiting, so destroy() has the finger's stage
    // listeners to release.
    stage.down(middle.x, middle.y);
    scroller.destroy();
    stage.move(100, 300);
    stage.up(100, 300);
    stage.step(500);
    expect(stage.ownListeners?.count() ?? 0).toBe(0);
  });
});
