/*
 * Checks a fighter through load, release, change of show and its action queue. Loading is replaced
 * by a call that answers at once, so a test can look at the result right after Load.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { Group } from "#engine";
import { createTestStage, type TestStage } from "#engine/testing/index";
import * as Load from "../loading/load";
import { Config } from "../util/config";
import { SpriteAction } from "./actions/sprite-action";
import { curBattleOneUnit, Sprite, type SpriteShowEvent } from "./sprite";

let stage: TestStage;
let layer: Group;

beforeEach(() => {
  // Keeps the origin mark out of the skeletal players, which add it in their constructor.
  Config.IsDebug = false;
  stage = createTestStage();
  layer = stage.addChild(new Group());
  vi.spyOn(Load.Ins(), "load").mockImplementation((_names, callback) => {
    callback([]);
    return 0;
  });
});

function fighter(): Sprite {
  const sprite = new Sprite(layer);
  sprite.Template = { mode: { SpiritsModel: "fox", TextureCounts: 1 } };
  return sprite;
}

test("a fighter that is released and loaded again is whole again", () => {
  const sprite = fighter();
  for (let round = 0; round < 2; round++) {
    // Set anew in each round, because Release removes all children, the shadow included.
    sprite.setShowShadow(true);
    sprite.Load();
    expect(layer.children).toEqual([sprite]);
    // The shadow comes first and so lies behind the player, whose name is empty.
    expect(sprite.children.map((child) => (child as Group).name)).toEqual(["showShadow", ""]);
    expect(sprite.db.isPlaying).toBe(true);
    sprite.Release();
    expect([layer.children.length, sprite.children.length, sprite.db.checkState]).toEqual([0, 0, false]);
  }
});

test("a stunned fighter reels instead of standing by", () => {
  const sprite = fighter();
  sprite.Load();
  const shown: string[] = [];
  sprite.on("ShowEnd", ({ Show, ShowOld }: SpriteShowEvent) => shown.push(`${ShowOld}>${Show}`));
  sprite.Show = "hit";
  // An effect of type 101 turns the standby asked for below into dizzy.
  sprite.SetValue(curBattleOneUnit, { effectlist: [{ type: 101 }] });
  sprite.Show = "standby";
  expect(shown).toEqual(["standby>hit", "hit>dizzy"]);
  expect(sprite.db.animationName).toBe("dizzy");
});

test("a fighter's own queue runs its actions one after the other", () => {
  const sprite = fighter();
  sprite.Load();
  const actions = [new SpriteAction(), new SpriteAction()];
  for (const action of actions) sprite.AddAction(action);
  sprite.OnUpdate(0);
  sprite.Show = "hit";
  actions[0].Finish();
  // Finishing the first action brings back standby but doesn't start the second; that takes
  // another OnUpdate.
  expect([sprite.Show, actions[1].State]).toEqual(["standby", 0]);
  sprite.OnUpdate(0);
  expect(actions[1].State).toBe(2);
});
