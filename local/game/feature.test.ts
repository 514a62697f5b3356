/*
 * Checks that `allFeatures` accepts a file alone, but throws as soon as a second one handles the
 * same request, naming the first.
 */
import { expect, test } from "vitest";
import { allFeatures, type Feature } from "./feature";

test("two features that answer one request don't start", () => {
  const bows: Feature = { on: { DceBattleOpt() {} } };
  const swords: Feature = { on: { DceSetRole() {}, DceBattleOpt() {} } };
  expect(allFeatures({ "bows.ts": bows })).toEqual([bows]);
  expect(() => allFeatures({ "bows.ts": bows, "swords.ts": swords })).toThrow(
    "DceBattleOpt is answered twice: in bows.ts",
  );
});
