/*
 * Checks which suit the gallery opens at, which pieces it greys, and that the chosen piece
 * outlives a change of suit.
 */
import { expect, test } from "vitest";
import { openPanel } from "../testing";
import { IncanterSuitReview } from "./incanter-suit-review";
import { createIncanterGame, ownIncanters } from "./testing";

test("the gallery opens at the first suit of which the player has four different pieces", () => {
  const game = createIncanterGame();
  const shown = () => openPanel(game, IncanterSuitReview).incanterName.text;
  expect(shown()).toBe("dew 1");
  // The second 101 adds nothing, so the first suit counts three pieces and the second four.
  ownIncanters(
    game,
    { tid: 101 },
    { tid: 101 },
    { tid: 102 },
    { tid: 103 },
    ...[1, 2, 3, 5].map((n) => ({ tid: 200 + n })),
  );
  expect(shown()).toBe("moon 1");
  const panel = openPanel(game, IncanterSuitReview);
  expect([panel.type4.icon.grey, panel.type5.icon.grey]).toEqual([false, true]);
  // Cell type4 is piece 5, owned in the second suit but not in the first.
  game.stage.tap(panel.type4);
  game.stage.tap(panel.itemGroup.rows[0]);
  expect([panel.incanterName.text, panel.type4.icon.grey, panel.type1.icon.grey]).toEqual(["dew 5", true, false]);
});
