/*
 * Checks purchases against a balance of 100 cash and 5 rechargecash, and the masking of banned
 * words. The test dialogs expose the open question as `shown.question`, so a test reads its text
 * or answers it by calling `yes` or `no`.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { registerClass } from "#engine";
import { BaseControl, UIValueType } from "#framework";
import { MsgHead } from "#protocol";
import { createTestGame } from "../testing";
import { shown, useTestDialogs } from "../testing/dialogs";
import { check, contentCheck } from "./banned-words";
import { CostCheck, Purse } from "./cost-check";

const words = (...list: string[]) => Object.fromEntries(list.map((Word, id) => [id, { Word }]));

beforeEach(() => {
  vi.restoreAllMocks();
  useTestDialogs();
  const game = createTestGame({
    err_code: { 1000046: { ErrorWords_l: "buy cash?" }, 1000047: { ErrorWords_l: "buy recharge cash?" } },
  });
  game.receive(MsgHead.DseUserInfo, { currency: { cash: 100, rechargecash: 5 } });
});

// A price equal to the balance passes; one above it brings the offer to recharge, even in place of
// the caller's own question. Purse 3 has no currency entry, so its 1000 is not compared with
// anything. The NaN price is refused without a dialog.
test.each<[kind: number, amount: number, question: string, passes: boolean, asked: string | undefined]>([
  [1, 100, "", true, undefined],
  [1, 101, "", false, "buy cash?"],
  [1, 101, "sure?", false, "buy cash?"],
  [2, 6, "", false, "buy recharge cash?"],
  [3, 1000, "", true, undefined],
  [1, Number("free"), "", false, undefined],
])("kind %i and a price of %d, asking %j", async (kind, amount, question, passes, asked) => {
  vi.spyOn(console, "error").mockReturnValue();
  const yes = vi.fn();
  expect(await CostCheck(kind, amount, question, null, null, yes)).toBe(passes);
  expect(yes).toHaveBeenCalledTimes(passes ? 1 : 0);
  expect(shown.question?.text).toBe(asked);
});

test.each([
  [Purse.Cash, 3],
  [Purse.RechargeCash, 2],
])("who lacks what purse %i holds finds it on tab %i", async (purse, tab) => {
  const SetValue = vi.fn();
  class Recharge extends BaseControl {
    override SetValue = SetValue;
    override Load() {}
  }
  registerClass("game.ui.recharge.RechargePanelUI", Recharge as never);
  // 101 is more than either balance, so both rows reach the offer.
  await CostCheck(purse, 101);
  shown.question?.yes();
  expect(SetValue).toHaveBeenLastCalledWith(UIValueType.panelType, [tab]);
});

test("who can pay decides in the dialog", async () => {
  const answers = [];
  for (const answer of ["yes", "no"] as const) {
    // The promise settles only with the answer, so awaiting it here would hang. The dialog is
    // already open, as `CostCheck` runs up to `confirm` without a pause.
    const checked = CostCheck(Purse.Cash, 1, "sure?");
    shown.question?.[answer]();
    answers.push(await checked);
  }
  expect(answers).toEqual([true, false]);
});

// Words are masked in table order: "ab" takes all of "abab" and leaves nothing for "b". An empty
// word is dropped, and "." matches only a real dot, not any character.
test.each([
  [["ab", "b"], "abab", "****"],
  [["b", ""], "abab", "a*a*"],
  [["."], "a.b", "a*b"],
  [["x"], "", ""],
])("masks %j in %j", (banned, text, masked) => {
  createTestGame({ checkname_data: words(...banned) });
  expect([contentCheck(text), check(text)]).toEqual([masked, masked === text]);
});
