/*
 * Tests how worlds and saves work together on a real temporary folder, made anew for each test.
 * Starting the server again is played by a second `World` with new `Saves` on the same folder.
 */
import { existsSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Saves } from "./saves";
import { World } from "./world";

let folder: string;
const error = vi.spyOn(console, "error");

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "saves-"));
  // Clears the calls of the test before, since tests count the errors, and keeps the console
  // quiet.
  error.mockReset().mockReturnValue();
});
afterEach(() => rmSync(folder, { recursive: true }));

test("everybody who plays here is known after a start", () => {
  const world = new World([], new Saves(folder));
  for (const account of ["anna", "bert"]) world.keep(world.byAccount(account));
  world.save();
  const next = new World([], new Saves(folder));
  // Bert is loaded before the list is read, and must still appear in it only once.
  next.byAccount("bert");
  expect(next.known.map(({ account }) => account).sort()).toEqual(["anna", "bert"]);
});

test("only a new name begins at the beginning", () => {
  // from when all names but those with "new" had played for long
  for (const account of ["anna", "newbert"])
    writeFileSync(join(folder, `${Saves.uidOf(account)}.json`), JSON.stringify({ account, parts: {} }));
  const isBeginner = (account: string) => new World([], new Saves(folder)).byAccount(account).isBeginner;
  // The first two have saves that don't say how they began, so they count as no beginners. Carla
  // has no save, and "oldcarla" is a veteran by name.
  expect(["anna", "newbert", "carla", "oldcarla"].map(isBeginner)).toEqual([false, true, true, false]);
});

test.each(["{", "[]", '{"account":"anna","parts":null}'])(
  "a player who can't be read is kept for whoever can mend it, and the servers say so: %s",
  (save) => {
    const uid = Saves.uidOf("anna");
    writeFileSync(join(folder, `${uid}.json`), save);
    expect(new Saves(folder).read(uid)).toBeUndefined();
    expect([existsSync(join(folder, `${uid}.json.damaged`)), error.mock.calls.length]).toEqual([true, 1]);
  },
);

test("a player who can't be written down ends nothing", () => {
  // A plain file where the folder should be makes writing fail.
  writeFileSync(join(folder, "full"), "");
  const world = new World([], new Saves(join(folder, "full")));
  world.keep(world.byAccount("anna"));
  world.save();
  expect(error).toHaveBeenCalledOnce();
});
