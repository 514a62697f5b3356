/*
 * Checks icon placement in a rich label and the life of a one-shot animation, with the stage
 * stepped by hand past its delay.
 */
import { beforeEach, expect, test } from "vitest";
import { Group, Image } from "#engine";
import { HTMLParser } from "#framework";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "../testing";
import { ActionArmature } from "./action-armature";
import { GRichLabel } from "./g-rich-label";

let game: TestGame;

beforeEach(() => {
  game = createTestGame();
});

test("icons stand in the place of their marks, and go with the text", () => {
  const label = game.stage.addChild(new GRichLabel());
  const icons = () =>
    (label.children as unknown[]).filter((child) => child instanceof Image).map(({ x, width }) => [x, width]);
  const price = HTMLParser.parse("需要<a href='img'>[CS]</a>50") ?? [];
  // The mark begins at 2 * 20 = 40 and its four blanks of 10 take 40. The icon is 20 + 10 = 30
  // wide, so it is centred at 40 + (40 - 30) / 2 = 45.
  label.labelText.size = 20;
  label.text = price;
  // two characters before it, and five pixels beyond the mark on either side
  expect(icons()).toEqual([[45, 30]]);
  label.text = price;
  expect(icons()).toHaveLength(1);
  // Without the link to "img" the same letters stay plain text.
  label.text = [{ text: "[CS]" }];
  expect([icons(), label.labelText.text]).toEqual([[], "[CS]"]);
});

test("an animation that is missing still ends its action", () => {
  const layer = game.stage.addChild(new Group());
  const action = new ActionArmature();
  action.setDbName("nothing");
  action.setLayer(layer);
  action.setPostion(10, 20);
  action.setDelayTime(200);
  const ends: string[] = [];
  action.AddActionCompletedListener(() => ends.push(action.cancelOrFinish));
  action.Execute();
  // Only half of the delay of 200 is over, so the player isn't on the layer yet.
  game.stage.step(100);
  expect(layer.children).toHaveLength(0);
  game.stage.step(200);
  expect((layer.children as unknown as Group[]).map(({ x, y }) => [x, y])).toEqual([[10, 20]]);
  game.stage.step(1000);
  expect([ends, layer.children.length]).toEqual([["Finish"], 0]);
});
