/*
 * Checks the player's panel with its two views, the profile and the wardrobe, mostly by which
 * suits can be seen on the screen and in what order. Three suits are set up: the first is worn,
 * the second owned, the third neither. Taps and drags move the carousel, while the server's
 * messages decide what is worn. The last tests close the panel at awkward moments, during a move
 * and during loading.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Node } from "#engine";
import { Load, ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import { SetRole } from "#protocol/requests/player";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import { openPanel, told } from "../testing";
import { UserMain } from "./user-main";
import type { UserRoleItem } from "./user-role-item";

let game: TestGame;
let panel: UserMain;

const wear = (usedsuitid: number) => game.receive(MsgHead.DseUserInfo, { info: { name: "阿圆", usedsuitid } });

/** The suits on the screen, from left to right. */
function seen(): string[] {
  // Longer than the carousel's move of 200, so the cards have come to rest before they are read.
  game.stage.step(400);
  const cards = panel.carousel.children as unknown as UserRoleItem[];
  // The outer places, -249 and 761, fall out here, which leaves up to three cards. In the profile
  // the neighbours are sent to those places, so one remains.
  return cards
    .filter(({ x }) => x >= 0 && x < 720)
    .sort((a, b) => a.x - b.x)
    .map(({ modelImg }) => /\w+(?=\.png)/.exec(String(modelImg.source))?.[0] ?? "");
}

const buttons = () => [panel.skinBtn, panel.changeBtn, panel.infoBtn].map((button: Node) => button.visible);

beforeEach(() => {
  const suits = { 1: "road", 2: "fair", 3: "guard" };
  game = createTestGame({
    lead_person_data: Object.fromEntries(
      Object.entries(suits).map(([id, suit]) => [id, { HalfLengthPhoto: suit, suitName_l: suit, showLabel_l: "" }]),
    ),
    level_data: { 0: { exp: 10 } },
    top_common_data: { 23: { titleType: 4 } },
    user_head_data: { 101: { headSculp: "boy" } },
    picture_frame: { 1: { resources: "wood" } },
    err_code: { 0: { ErrorWords_l: "done" }, 4: { ErrorWords_l: "not yours" } },
  });
  wear(1);
  panel = openPanel(game, UserMain);
  // Makes the first two suits the player's own; the third stays locked.
  game.receive(MsgHead.DseSuitList, { suitlist: [{ suidid: 1 }, { suidid: 2 }] });
  game.sent();
});

test("the profile shows the suit in use alone, the wardrobe its neighbours in a ring", () => {
  expect(seen()).toEqual(["road"]);
  game.stage.tap(panel.skinBtn);
  expect(seen()).toEqual(["guard", "road", "fair"]);
  const ring = [];
  for (let i = 0; i < 3; i++) {
    game.stage.tap(panel.leftBtn);
    // The second tap falls into the move that the first one began and is ignored, so each round
    // goes on by one suit.
    game.stage.tap(panel.leftBtn);
    ring.push(seen()[1]);
  }
  expect(ring).toEqual(["fair", "guard", "road"]);
  const { x, y } = game.stage.middleOf(panel.carousel);
  // 90 to the right is more than the 70 a swipe needs and brings back the suit before: from road
  // to guard.
  game.stage.drag({ x, y }, { x: x + 90, y });
  expect(seen()).toEqual(["fair", "guard", "road"]);
  // 60 is too short for a swipe, so guard stays in the middle.
  game.stage.drag({ x, y }, { x: x - 60, y });
  expect(seen()[1]).toBe("guard");
});

test("a suit is worn when the server says so", () => {
  game.stage.tap(panel.skinBtn);
  expect(seen()[1]).toBe("road");
  // The worn suit offers just the info button, and so does the locked one below. Only a suit that
  // is owned but not worn can be changed to.
  expect(buttons()).toEqual([false, false, true]);
  game.stage.tap(panel.rightBtn);
  expect([seen()[1], ...buttons()]).toEqual(["guard", false, false, true]);
  game.stage.tap(panel.leftBtn);
  expect(seen()[1]).toBe("road");
  game.stage.tap(panel.leftBtn);
  expect(seen()[1]).toBe("fair");
  expect(buttons()).toEqual([false, true, false]);
  game.stage.tap(panel.changeBtn);
  expect(game.sent()).toEqual([["DceSetRole", { type: SetRole.Suit, param: 2 }]]);
  // The new player data comes before the answer, so the profile that the answer returns to already
  // shows the new suit.
  wear(2);
  game.receive(MsgHead.DseSetRole, { type: SetRole.Suit });
  expect(told()).toEqual(["done"]);
  expect(seen()).toEqual(["fair"]);
});

test("a refused suit leaves the old one on, and says so wherever the player is by then", () => {
  game.stage.tap(panel.skinBtn);
  game.stage.step(400);
  game.stage.tap(panel.leftBtn);
  game.stage.step(400);
  game.stage.tap(panel.changeBtn);
  game.stage.tap(panel.closeBtn);
  // The refusal names no type and arrives after the wardrobe was left; it must still be told, with
  // the worn suit back in view.
  game.receive(MsgHead.DseSetRole, { res: 4 });
  expect(told()).toEqual(["not yours"]);
  expect(seen()).toEqual(["road"]);
});

test("closed while the suits move, it opens again with all of them", () => {
  game.stage.tap(panel.skinBtn);
  game.stage.step(400);
  game.stage.tap(panel.leftBtn);
  // Player data arrives in the middle of the move, just before the panel closes. Releasing the
  // carousel drops its cards, so the next opening has to build the full set anew.
  game.receive(MsgHead.DseUserInfo, { info: { usedsuitid: 1 } });
  panel.Release();
  openPanel(game, UserMain);
  game.receive(MsgHead.DseSuitList, { suitlist: [] });
  game.stage.tap(panel.skinBtn);
  game.stage.step(400);
  game.stage.tap(panel.rightBtn);
  expect(seen()).toEqual(["fair", "guard", "road"]);
  // The first tap only leaves the wardrobe, the second closes the panel.
  game.stage.tap(panel.closeBtn);
  expect(panel.State).toBe(ObjectState.Ready);
  game.stage.tap(panel.closeBtn);
  expect(panel.State).toBe(ObjectState.Initial);
});

test("closed while its pictures load, it leaves nothing to undo", () => {
  const fresh = new UserMain();
  // The replaced `load` never reports an end, so the release comes before `OnLoad` has set
  // anything up.
  const load = vi.spyOn(Load.Ins(), "load").mockReturnValue(0);
  fresh.Load();
  fresh.Release();
  load.mockRestore();
  expect(fresh.State).toBe(ObjectState.Initial);
});
