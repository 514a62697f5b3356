/*
 * Taps a preset, then types a command, and compares what the console sends with the expected
 * lines. The skins registered first supply the parts that `Command` reads by id.
 */
import { expect, test } from "vitest";
import { addSkin } from "#engine/skin/theme";
import { MsgHead } from "#protocol";
import { createTestGame } from "../testing";
import { Command } from "./command";

addSkin("command_item", { attrs: { width: 200, height: 60 }, children: [{ tag: "Label", id: "labelDisplay" }] });
addSkin("common_button_release", {});
addSkin("command", {
  attrs: { width: 600, height: 900 },
  children: [
    { tag: "Label", id: "userId" },
    { tag: "TextInput", id: "txt", attrs: { y: 40, width: 200, height: 60 } },
    { tag: "Button", id: "btnSend", attrs: { y: 100, width: 200, height: 60 } },
    { tag: "List", id: "list", attrs: { y: 200, rendererSkin: "command_item" } },
  ],
});

test("sends a chosen or typed command for this player", () => {
  const game = createTestGame();
  game.receive(MsgHead.DseAuthState, { pass: true, type: 0, banendtime: "", time: 0, zone: 8, uid: "77" });
  // Takes out what the login itself sent, so that the last check sees the two commands alone.
  game.sent();
  const console = new Command();
  console.Load();
  game.stage.tap(console.list.rows[0]);
  game.stage.tap(console.btnSend);
  console.txt.type("kick,(u)id,(u)id");
  game.stage.tap(console.btnSend);
  // The second "(u)id" stays, because one pass replaces only the first occurrence.
  expect(game.sent()).toEqual(["gm,settutorial,u77,0,0,1", "gm,kick,u77,(u)id"]);
});
