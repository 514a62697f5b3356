/*
 * Runs reportUnused on four hand-made paths and a few speakers, and compares the messages with an
 * exact list, order included.
 */
import { expect, test } from "vitest";
import { Output } from "./output";
import { reportUnused } from "./unused";

// "state2" passes as the word "state" plus a number, and "orphn" stands whole in the table. The
// ending "_ske" is gone from the name told.
test("only what nobody speaks of is told: names may be put together, or stand in a table", () => {
  const out = new Output("");
  const names = [
    "ui/login/state2.png",
    "ui/login/lost_and_forgottn.png",
    "icon/items/orphn.png",
    "db/ghostly_hauntd_ske.json",
  ];
  for (const name of names) out.files.set(`assets/${name}`, { path: `assets/${name}`, hash: "" });
  const told: string[] = [];
  const texts = { login: { noName: "?", nobdyReads: "!" } };
  const code = 'picture("ui/login/state", state); text("login.noName");';
  reportUnused(out, ['{"icon":"orphn"}', code], texts, (message) => told.push(message));
  expect(told).toEqual([
    'nothing uses "assets/ui/login/lost_and_forgottn"',
    'nothing uses "assets/db/ghostly_hauntd"',
    'nothing shows the text "login.nobdyReads"',
  ]);
});
