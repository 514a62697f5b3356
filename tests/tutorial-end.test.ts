import { test } from "vitest";
import { DropType } from "../src/rules/drop-type";
import { openPage } from "./browser";
import { follow } from "./led";
import { command, untilText } from "./play";

/** The last chapter before this half, and its last sub-step. */
const BEFORE = [5, 2];
const FRIEND = 30300;

test("a new account with a friend is led from the line-up to the end", async () => {
  const page = await openPage(`/?as=new${Date.now()}`);
  await command(page, "adddrop", DropType.Spirit, FRIEND, 1);
  await command(page, "settutorial", ...BEFORE, 0);
  await page.reload();
  await follow(page, () => false);
  // where more friends can be called
  await untilText(page, "招十位");
});
