/*
 * Switches the user from 7 to 8 and back, to show that 8 doesn't see the value of 7 and that 7
 * finds it again.
 */
import { expect, test } from "vitest";
import { type Platform, setPlatform } from "../util/platform";
import * as LocalStorage from "./local-storage";

test("each account has its own keys on a device", () => {
  const values = ["7", "8", "7"].map((uid) => {
    setPlatform({ uid } as Platform);
    const before = LocalStorage.getItem("sound");
    LocalStorage.setItem("sound", uid);
    return before;
  });
  expect(values).toEqual([null, null, "7"]);
});
