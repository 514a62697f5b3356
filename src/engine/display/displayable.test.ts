/*
 * Checks groups and images on a test stage: stage events, late writes, inherited grey, child
 * order, loading and sizes. Before each test the stage is made anew and the asset adapter is set
 * to null; tests that load by name set an adapter of their own, which records or holds back the
 * requests.
 */
import { Texture, TextureSource } from "pixi.js";
import { beforeEach, expect, test, vi } from "vitest";
import { UIEvent } from "../events";
import { setAssetAdapter } from "../resources/asset-adapter";
import { Resources } from "../resources/resources";
import { createTestStage, type TestStage } from "../testing";
import { Group } from "./group";
import { Image } from "./image";

let stage: TestStage;

beforeEach(() => {
  stage = createTestStage();
  setAssetAdapter(null);
});

const picture = (width = 40, height = 30) => new Texture({ source: new TextureSource({ width, height }) });

test("reaching the stage is told once per addition, also when an ancestor arrives", () => {
  const heard: string[] = [];
  const [outer, inner] = [new Group(), new Group()];
  outer.addChild(inner);
  for (const type of [UIEvent.AddedToStage, UIEvent.RemovedFromStage]) inner.on(type, () => heard.push(type));
  // Adds the child again before the walk down from `outer` has reached it. As it already has this
  // parent it merely moves, and the walk still tells it once.
  outer.on(UIEvent.AddedToStage, () => outer.addChild(inner));
  stage.addChild(outer);
  // A move within the same parent, so no event follows.
  stage.addChildAt(outer, 0);
  stage.removeChild(outer);
  stage.addChild(outer);
  expect(heard).toEqual(["addedToStage", "removedFromStage", "addedToStage"]);
});

test("an object that ended takes late writes without harm", () => {
  const group = new Group();
  stage.addChild(group);
  group.destroy();
  Object.assign(group, { x: 5, scaleX: 2, rotation: 1, alpha: 0, width: 10, clip: null, grey: true });
  expect(stage.children).toHaveLength(0);
});

test("grey reaches children, also later ones, and leaves with the parent", () => {
  const panel = new Group();
  const [early, late] = [new Image(), new Image()];
  panel.addChild(early);
  panel.grey = true;
  panel.addChild(late);
  expect([early.greyed, late.greyed]).toEqual([true, true]);
  // The new parent isn't grey, so `late` loses its grey here, before the panel does.
  stage.addChild(late);
  panel.grey = false;
  expect([early.greyed, late.greyed]).toEqual([false, false]);
});

test("an index past the end appends, and order follows moves within the parent", () => {
  const [a, b, c] = ["a", "b", "c"].map((name) => Object.assign(new Group(), { name }));
  // The order goes a, then a b, then a c b; moving a to the end leaves c b a.
  stage.addChildAt(a, 7);
  stage.addChildAt(b, 99);
  stage.addChildAt(c, 1);
  stage.setChildIndex(a, 99);
  expect(stage.children.map((child) => (child as unknown as Group).name)).toEqual(["c", "b", "a"]);
  expect([stage.getChildByName("b"), stage.getChildIndex(a)]).toEqual([b, 2]);
});

test("a picture that was there at once, or still is, tells a listener set afterwards", async () => {
  const texture = picture();
  const image = new Image(texture);
  const loaded = vi.fn();
  // Still in time, because the event is sent in a microtask.
  image.on(UIEvent.Loaded, loaded);
  expect(loaded).not.toHaveBeenCalled();
  await stage.wait();
  expect(loaded).toHaveBeenCalledOnce();
  // The same texture is not loaded again, but Loaded is sent once more.
  image.source = texture;
  await stage.wait();
  expect(loaded).toHaveBeenCalledTimes(2);
  expect([image.width, image.height]).toEqual([40, 30]);
});

test("the last source wins, whichever arrives last", () => {
  const waiting = new Map<string, (texture: unknown) => void>();
  // Keeps each callback by source name, so the test chooses the order of arrival.
  setAssetAdapter({ getAsset: (source, done) => waiting.set(source, (texture) => done(texture, source)) });
  const image = new Image("first");
  image.source = "second";
  const [first, second] = [picture(), picture()];
  waiting.get("second")?.(second);
  // This answer belongs to an older request number and is dropped.
  waiting.get("first")?.(first);
  expect(image.texture).toBe(second);
  image.source = "first";
  // Clearing counts as a request too, so the answer to "first" comes too late.
  image.source = null;
  waiting.get("first")?.(first);
  expect([image.texture, image.width]).toEqual([Texture.EMPTY, 0]);
});

test("a small image takes the small copy of its picture, where there is one", () => {
  const asked: string[] = [];
  setAssetAdapter({ getAsset: (source) => asked.push(source) });
  Resources.index.add({ name: "small/half.png", url: "small/half.png", type: "image" });
  const image = Object.assign(new Image(), { isSmall: true });
  for (const source of ["half.png", "other.png"]) image.source = source;
  // The flag is read when a source is set; changing it alone asks for nothing.
  image.isSmall = false;
  image.source = "half.png";
  expect(asked).toEqual(["small/half.png", "other.png", "half.png"]);
  // The index outlives a test, and the setup before each one doesn't empty it.
  Resources.clear();
});

test("a size set by code goes before a share of the parent's", () => {
  const track = stage.addChild(Object.assign(new Group(), { width: 320, height: 28 }));
  const bar = track.addChild(Object.assign(new Image(picture()), { percentWidth: 100, percentHeight: 100 }));
  expect([bar.width, bar.height]).toEqual([320, 28]);
  // Setting a width clears `percentWidth` only, so the height still follows the track.
  bar.width = 80;
  expect([bar.width, bar.height]).toEqual([80, 28]);
  // The later share wins over the 80 set before: half of 320 is 160.
  bar.percentWidth = 50;
  expect(bar.width).toBe(160);
});
