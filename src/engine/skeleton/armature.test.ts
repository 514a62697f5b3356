/*
 * Runs armatures on a test stage, from skeleton JSON and an atlas to the places, events and
 * lifetimes that can be seen from outside. A fresh stage, factory and hero are made before each
 * test, while the JSON above them is shared and must stay unchanged. Tests either jump to a frame
 * and look at the pose, or step the stage by milliseconds and compare what the listeners heard.
 * The expected coordinates follow from the bones: body at (10, 20), and arm 50 further right,
 * pointing down.
 */
import type { Texture } from "pixi.js";
import { beforeEach, expect, test, vi } from "vitest";
import { Group } from "../display/group";
import { UIEvent } from "../events";
import { emptyTexture } from "../resources/picture";
import { Textures } from "../resources/textures";
import { createTestStage, type TestStage } from "../testing";
import type { SkeletonEventData } from "./animation";
import type { Armature } from "./armature";
import type { AnimationJson, SkeletonJson } from "./format";
import { SkeletonFactory } from "./skeleton-factory";

/**
 * Milliseconds per frame at the skeleton's 20 frames a second, so 50; it must change together with
 * frameRate below.
 */
const FRAME = 1000 / 20;

/**
 * The clip "swing" slides the body by 100 with an ease of 0, while the arm's turn has no ease and
 * holds until frame 10. Its event, the hiding of the hand and the new order all begin at frame 5.
 * The clip "still" has no keys and leaves playTimes out, so it plays once.
 */
const animations: AnimationJson[] = [
  {
    name: "swing",
    duration: 10,
    playTimes: 0,
    frame: [{ duration: 5 }, { duration: 5, event: "hit" }],
    bone: [
      {
        name: "body",
        translateFrame: [
          { duration: 10, tweenEasing: 0, x: 0 },
          { duration: 0, x: 100 },
        ],
      },
      {
        name: "arm",
        rotateFrame: [
          { duration: 10, rotate: 0 },
          { duration: 0, rotate: 90 },
        ],
      },
    ],
    slot: [
      { name: "hand", displayFrame: [{ duration: 5 }, { duration: 5, value: -1 }] },
      {
        name: "face",
        colorFrame: [
          { duration: 10, tweenEasing: 0 },
          { duration: 0, value: { aM: 0 } },
        ],
      },
    ],
    zOrder: { frame: [{ duration: 5 }, { duration: 5, zOrder: [0, 1] }] },
  },
  { name: "still", duration: 4, bone: [] },
];

/**
 * The arm is listed before the body it hangs on, so loading has to sort the bones. The hand lies
 * 10 along the arm, which puts its corner at (60, 30).
 */
const skeleton: SkeletonJson = {
  name: "hero",
  frameRate: 20,
  armature: [
    {
      name: "Sprite",
      bone: [
        { name: "root" },
        { name: "arm", parent: "body", transform: { x: 50, skX: 90, skY: 90 } },
        { name: "body", parent: "root", transform: { x: 10, y: 20 } },
      ],
      slot: [
        { name: "face", parent: "body" },
        { name: "hand", parent: "arm" },
      ],
      skin: [
        {
          slot: [
            { name: "face", display: [{ name: "face" }] },
            { name: "hand", display: [{ name: "hand", transform: { x: 10 }, pivot: { x: 0, y: 0 } }] },
          ],
        },
      ],
      animation: animations,
    },
  ],
};

let stage: TestStage;
let factory: SkeletonFactory;
let hero: Armature;
let picture: Texture;

beforeEach(() => {
  stage = createTestStage();
  picture = emptyTexture(64, 64);
  // A play of a missing animation is expected to tell this event too, though no clip supplies it.
  factory = new SkeletonFactory(["hit"]);
  factory.parseSkeleton(skeleton);
  // The face is a trimmed picture: 10 by 10 pixels, set 5 in from each side of a 20 by 20 box. Its
  // middle is therefore (10, 10), the point that the tests follow.
  const parts = [
    { name: "face", x: 0, y: 0, width: 10, height: 10, frameX: -5, frameY: -5, frameWidth: 20, frameHeight: 20 },
    { name: "hand", x: 10, y: 0, width: 8, height: 4 },
  ];
  factory.parseAtlas({ name: "hero", imagePath: "hero_tex.png", SubTexture: parts }, picture);
  hero = factory.build("Sprite", "hero");
  stage.addChild(hero);
});

function placeOf(slot: string, x = 0, y = 0): number[] {
  // Rounding to tenths hides the tiny errors that turned bones leave in coordinates. Without a
  // slot or display the result is an empty array.
  const point = hero.getSlot(slot)?.display?.localToGlobal(x, y);
  return point ? [point.x, point.y].map((value) => Math.round(value * 10) / 10) : [];
}

test("slots lie on their bones, pictures around their pivots", () => {
  // the middle of the untrimmed picture
  expect(placeOf("face", 10, 10)).toEqual([10, 20]);
  // the arm points down: 10 along it
  expect(placeOf("hand")).toEqual([60, 30]);
  // A quarter turn maps (8, 4) to (-4, 8), and added to (60, 30) that gives (56, 38).
  expect(placeOf("hand", 8, 4)).toEqual([56, 38]);
});

test("keys move bones and what hangs on them; keys without an ease hold", () => {
  // Halfway through the slide the body is at 10 + 50 = 60, and the face has faded from 1 to 0.5.
  hero.animation.gotoAndStopByFrame("swing", 5);
  expect(placeOf("face", 10, 10)).toEqual([60, 20]);
  expect(hero.getSlot("face")?.display?.alpha).toBeCloseTo(0.5);
  // hidden by its display key, and drawn behind the face since the same frame
  expect(placeOf("hand", 8, 4)).toEqual(placeOf("hand"));
  // The list of children shows the drawing order only once it has been sorted.
  hero.sortChildren();
  expect(hero.children.map((child) => (child as unknown as Group).name)).toEqual(["hand", "face"]);

  hero.animation.gotoAndStopByFrame("swing", 10);
  expect(placeOf("face", 10, 10)).toEqual([110, 20]);
  // The clip has no keys of its own, so these places prove that starting it clears what "swing"
  // left behind.
  hero.animation.play("still");
  expect(placeOf("face", 10, 10)).toEqual([10, 20]);
  expect(placeOf("hand", 8, 4)).toEqual([56, 38]);
  expect(hero.getSlot("face")?.display?.alpha).toBe(1);
});

function listen(): string[] {
  const heard: string[] = [];
  for (const type of ["loopComplete", "complete", "frameEvent"]) {
    // Frame events are noted by their label and the others by their type, so one list shows the
    // order of both.
    hero.on(type, (event: SkeletonEventData) => heard.push(event.frameLabel || type));
  }
  return heard;
}

test.each([
  ["each pass tells its events and its end", "swing", 2, ["hit", "loopComplete", "hit", "loopComplete", "complete"]],
  ["no number means the animation's own", "still", undefined, ["loopComplete", "complete"]],
  ["a missing animation ends all the same", "nowhere", undefined, ["hit", "loopComplete", "complete"]],
])("%s", (_, name, times, events) => {
  const heard = listen();
  hero.animation.play(name, times);
  // Longer than the longest case, two passes of ten frames, so each play has ended by then.
  stage.step(25 * FRAME);
  expect(heard).toEqual(events);
  expect(hero.animation.isPlaying).toBe(false);
  // A finished armature has to leave the clock, or it would be stepped for ever.
  expect(factory.clock.running).toEqual([]);
});

test("an endless animation goes on off the stage, without moving its sprites", () => {
  const heard = listen();
  hero.animation.play("swing");
  hero.removeFromParent();
  const before = placeOf("face");
  // Two whole passes and four frames: the event falls at frames 5 and 15, and the third pass has
  // not reached it yet.
  stage.step(24 * FRAME);
  expect(heard).toEqual(["hit", "loopComplete", "hit", "loopComplete"]);
  expect(placeOf("face")).toEqual(before);
  stage.addChild(hero);
  // At frame 4 the body has moved by 40, so back on the stage the sprite has to catch up by more
  // than 30.
  expect(placeOf("face")[0]).toBeGreaterThan(before[0] + 30);
});

test("a listener may play on from a frame, or end the armature", () => {
  hero.animation.play("swing", 1);
  let ends = 0;
  hero.on("loopComplete", () => {
    ends++;
    // The new command is given in the middle of a step. The player must notice it and neither tell
    // "complete" nor spend the rest of the step on the new play.
    if (ends === 1) hero.animation.gotoAndPlayByFrame("swing", 8, 1);
    else hero.destroy();
  });
  // The extra millisecond carries the step past the end of the pass.
  stage.step(10 * FRAME + 1);
  expect(hero.animation.currentFrame).toBe(8);
  // From frame 8 two frames are left, so three reach the second end, where the listener destroys
  // the armature that is telling the event.
  stage.step(3 * FRAME);
  expect([ends, hero.destroyed]).toEqual([2, true]);
});

test("stop and gotoAndPlay resume where it stood", () => {
  hero.animation.timeScale = 2;
  hero.animation.play("swing");
  // At double speed 100 ms of stage time count as about 0.2 seconds of the animation.
  stage.step(2 * FRAME + 1);
  const { currentTime } = hero.animation;
  expect(currentTime).toBeCloseTo(0.2, 1);
  hero.animation.stop();
  stage.step(200);
  // The time is turned into frames and back, and must come out unchanged; 0 times keeps it playing
  // without end.
  hero.animation.gotoAndPlayByTime("swing", currentTime, 0);
  expect(hero.animation.currentTime).toBe(currentTime);
  expect(hero.animation.isPlaying).toBe(true);
});

test("a slot takes touches where its picture is, and shows any other object in its place", () => {
  const taps: string[] = [];
  const slot = hero.getSlot("hand");
  if (!slot?.display) throw new Error("no hand");
  slot.display.touchEnabled = true;
  slot.display.on(UIEvent.Tap, () => taps.push("hand"));
  // The turned hand covers x from 56 to 60 and y from 30 to 38, so the first tap hits it and the
  // second passes to its right.
  stage.tap(58, 34);
  stage.tap(70, 34);
  expect(taps).toEqual(["hand"]);

  const card = new Group();
  slot.display = card;
  expect(card.localToGlobal(0, 0)).toMatchObject({ x: 60, y: 30 });
  // The clip has display keys for this slot, yet they must not replace an object that was put
  // there by hand.
  hero.animation.play("swing");
  expect(slot.display).toBe(card);
});

test("an object in a slot keeps its own place, whatever the slot would show", () => {
  const slot = hero.getSlot("hand");
  if (!slot) throw new Error("no hand");
  const badge = Object.assign(new Group(), { x: 3, y: 4 });
  // The second round shows that taking the object out and putting it back doesn't shift it. Its
  // own (3, 4) turns into (-4, 3), and added to (60, 30) that gives (56, 33).
  for (let time = 0; time < 2; time++) {
    slot.display = badge;
    // the arm points down
    expect(badge.localToGlobal(0, 0)).toMatchObject({ x: 56, y: 33 });
    slot.display = null;
  }
});

test("a missing clip shows nothing of a figure that has not played yet, and leaves the pose of one that has", () => {
  hero.animation.play("nowhere");
  stage.step(FRAME);
  // While hidden, even the middle of the face maps to the origin and not to its rest place (10,
  // 20).
  expect(placeOf("face", 10, 10)).toEqual([0, 0]);
  hero.animation.gotoAndStopByFrame("swing", 5);
  hero.animation.play("nowhere");
  stage.step(FRAME);
  expect(placeOf("face", 10, 10)).toEqual([60, 20]);
});

test("nested armatures play while they are shown", () => {
  // A deep copy, because the lines below change nested parts of the JSON that other tests use.
  const outer = structuredClone(skeleton);
  outer.name = "nest";
  outer.armature[0].name = "outer";
  outer.armature[0].skin = [{ slot: [{ name: "face", display: [{ name: "Sprite", type: "armature" }] }] }];
  // The inner armature is looked up by its name, so it goes into the same file as the outer one.
  factory.parseSkeleton({ ...outer, armature: [...outer.armature, ...skeleton.armature] });
  const nest = factory.build("outer", "nest");
  const inner = nest.getSlot("face")?.display as Armature;
  // Nobody has called play on it: being shown starts its default animation, here the first one,
  // "swing".
  expect(inner.animation.isPlaying).toBe(true);
  nest.destroy();
  expect(inner.destroyed).toBe(true);
});

test.each<[what: string, odd: object]>([
  ["a skin without slots", { skin: [{}] }],
  ["a slot without displays", { skin: [{ slot: [{ name: "hand" }, { name: "face", display: [null, {}] }] }] }],
  ["neither slots nor bones", { slot: undefined, bone: undefined }],
  ["a slot on a missing bone", { slot: [{ name: "hand", parent: "tail" }] }],
  ["no animation", { animation: undefined }],
  ["an animation that makes no sense", { animation: [{ name: "swing", bone: 3 }, ...animations.slice(1)] }],
  [
    "an order of slots that don't exist",
    { animation: [{ name: "swing", zOrder: { frame: [{ zOrder: [7, 2, 0, 9] }] } }] },
  ],
])("an armature with %s plays what can be read, and so do the others of its file", (_, odd) => {
  // Parts that can't be read are reported through console.warn, which would clutter the test
  // output.
  vi.spyOn(console, "warn").mockReturnValue();
  const [armature] = skeleton.armature;
  // The name comes after the odd parts, so they can't override it, and an intact armature shares
  // the file to show that it isn't dragged along.
  factory.parseSkeleton({ ...skeleton, armature: [{ ...armature, ...odd, name: "odd" }, armature] });
  for (const name of ["odd", "Sprite"]) {
    // Replaces the shared hero, because listen and placeOf read from that variable.
    hero = stage.addChild(factory.build(name, "hero"));
    const heard = listen();
    hero.animation.play("swing", 1);
    stage.step(15 * FRAME);
    expect(heard.at(-1)).toBe("complete");
  }
  // By now the hero is the intact armature, standing at the last frame with its body at 10 + 100.
  expect(placeOf("face", 10, 10)).toEqual([110, 20]);
});

test("the picture stays until the last armature that shows it is gone", () => {
  const second = factory.build("Sprite", "hero");
  // With two armatures still counted as users this only marks the picture; the last one to leave
  // frees it, and the atlas is gone with it.
  Textures.release(picture);
  hero.destroy();
  expect([Textures.alive(picture), factory.hasAtlas("hero")]).toEqual([true, true]);
  second.destroy();
  expect([Textures.alive(picture), factory.hasAtlas("hero")]).toEqual([false, false]);
});

test("a page doesn't keep the cuts that each change of scene makes of it", () => {
  const page = emptyTexture(64, 64);
  // A texture that stays subscribed to its source is held by it, so the number of listeners shows
  // whether cuts pile up on a page that outlives them.
  const kept = () => page.source.listenerCount("resize");
  const before = kept();
  const SubTexture = [{ name: "face", x: 0, y: 0, width: 8, height: 8 }];
  new SkeletonFactory().parseAtlas({ name: "hero", imagePath: "hero_tex.png", SubTexture }, page);
  expect(kept()).toBe(before);
});
