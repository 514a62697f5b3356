/*
 * Checks how a `DragonBones` player loads, plays and goes away, with the loader replaced by a
 * table of files. A request whose files are all in `files` is answered at once; any other waits
 * until the test calls `arrive`, so a test decides when a late answer comes.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Group, type SkeletonJson, Texture } from "#engine";
import { createTestStage, type TestStage } from "#engine/testing/index";
import * as Load from "../loading/load";
import { Config } from "../util/config";
import { DragonBones } from "./dragon-bones";

let stage: TestStage;
/** Loaded files by name. */
let files: Record<string, unknown>;
/**
 * Answers the oldest waiting request, with null.
 */
let arrive: () => void;

/**
 * One animation of 24 frames, which at the frame rate of 24 set in `addFiles` lasts one second.
 */
const armature = (name: string): SkeletonJson["armature"][0] => ({
  name,
  bone: [{ name: "root" }],
  slot: [{ name: "face", parent: "root" }],
  skin: [{ slot: [{ name: "face", display: [{ name: "face" }] }] }],
  animation: [{ name: "normal", duration: 24, playTimes: 1, frame: [{ duration: 24 }] }],
});

function addFiles(name: string, armatures = [name]): void {
  files[`assets/db/${name}_ske.json`] = { name, frameRate: 24, armature: armatures.map(armature) };
  files[`assets/db/${name}_tex.png`] = Texture.WHITE;
  files[`assets/db/${name}_tex.json`] = { name, imagePath: "", SubTexture: [] };
}

beforeEach(() => {
  Config.IsDebug = false;
  stage = createTestStage();
  DragonBones.clearAll();
  files = {};
  const loads: (() => void)[] = [];
  arrive = () => loads.shift()?.();
  vi.spyOn(Load.Ins(), "getRes").mockImplementation((name) => (files[name] as never) ?? null);
  vi.spyOn(Load.Ins(), "load").mockImplementation((names, callback) => {
    if ((names as string[]).every((name) => name in files)) callback([]);
    else loads.push(() => callback(null));
    return 0;
  });
});

function loaded(name: string): DragonBones {
  const player = new DragonBones();
  player.Load(name);
  stage.addChild(player);
  return player;
}

test("plays at once when all files are there, and prefers the armature Sprite", () => {
  addFiles("fox", ["MovieClip", "Sprite"]);
  const player = loaded("fox");
  const ended = vi.fn();
  player.addLoopCompleteEvent(ended);
  expect(player.play()).toBe(true);
  // "MovieClip" comes first in the file, so the choice goes by name, not by position.
  expect(player.armatureDisplay?.name).toBe("Sprite");
  // 500 ms are 12 of the 24 frames. `stop()` holds there through the next 2000 ms and
  // `stop(false)` goes on: 400 ms more make 900, short of the full second, and 200 more pass it.
  stage.step(500);
  player.stop();
  stage.step(2000);
  expect(player.getFrameIndex()).toBe(12);
  player.stop(false);
  stage.step(400);
  expect(ended).not.toHaveBeenCalled();
  stage.step(200);
  expect(ended).toHaveBeenCalledTimes(1);
});

test("an animation whose file is missing still comes to its end", () => {
  const player = new DragonBones();
  const ended = vi.fn();
  player.addLoopCompleteEvent(ended);
  player.Load("nobody", 1, () => player.play("hit", 1));
  // No file was added, so the answer is null; the callback must run all the same, and what it
  // plays must end within 700 ms.
  arrive();
  stage.step(700);
  expect(ended).toHaveBeenCalledTimes(1);
});

test("a load that was given up builds nothing, also when another follows", () => {
  const player = new DragonBones();
  const [first, second] = [vi.fn(), vi.fn()];
  player.Load("fox", 1, first);
  expect(player.Load("owl")).toBeUndefined();
  player.Release();
  player.Load("owl", 1, second);
  // Answers the fox load that `Release` gave up, so nothing may be built; the next answer is for
  // the owl.
  arrive();
  expect(player.checkState).toBe(false);
  arrive();
  expect(player.armatureDisplay?.skeletonName).toBe("owl");
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1]);
});

test.each([
  { end: "released", act: (player: DragonBones) => player.Release() },
  { end: "destroyed with its panel", act: (player: DragonBones) => player.parent?.destroy() },
])("a player that is $end while it loads another animation is gone", ({ act }) => {
  addFiles("fox");
  const player = loaded("fox");
  // The player gets a panel of its own, so that destroying its parent doesn't take the stage
  // along.
  stage.addChild(new Group()).addChild(player);
  // Taken before `act`, to ask afterwards whether it was destroyed.
  const { armatureDisplay } = player;
  const callback = vi.fn();
  player.Load("owl", 1, callback);
  act(player);
  // The late answer must neither bring the player back nor run the callback.
  arrive();
  expect([player.onStage, armatureDisplay?.destroyed, callback.mock.calls.length]).toEqual([false, true, 0]);
});

test("shows another animation when it is loaded anew", () => {
  addFiles("fox");
  addFiles("owl");
  const player = loaded("fox");
  // No `Release` comes in between: the second load has to replace what the first one built.
  player.Load("owl");
  expect(player.armatureDisplay?.skeletonName).toBe("owl");
});

test("a scene switch ends all players but the kept ones", () => {
  const names = ["fox", "lamp"];
  // Set by name, before this test creates a player of that name.
  DragonBones.keep("lamp");
  for (const name of names) addFiles(name);
  const players = names.map(loaded);
  for (const player of players) player.play("normal", 0);
  // The fox must stop and leave the stage, while the lamp plays on.
  DragonBones.clearAll();
  expect(players.map((player) => [player.isPlaying, player.onStage])).toEqual([
    [false, false],
    [true, true],
  ]);
});
