/*
 * Checks that the price of the next stamina purchase follows the day's count and stays at the last
 * listed price after that.
 */
import { expect, test } from "vitest";
import { MsgHead } from "#protocol";
import { receive, useTables } from "../testing";
import { getGlobalInfo } from "./power-buy";

useTables({ global_options_array: { 3: { Num: [50, 100, 200] } } });

// Nine purchases lie past the three prices, so the index is capped at 2, which gives 200.
test.each([
  [0, 50],
  [2, 200],
  [9, 200],
])("after %i purchases a day stamina costs %i", (vitalitycount, price) => {
  receive(MsgHead.DseSupplyData, { type: 1, data: { vitalitycount } });
  expect(getGlobalInfo().money).toBe(price);
});
