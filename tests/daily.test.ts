import { test } from "vitest";
import { openPage } from "./browser";
import { logIn, tap, untilScreen, untilText } from "./play";

test("a task of the day is claimed", async () => {
  const page = await openPage();
  await logIn(page, `daily${Date.now()}`);
  await untilScreen(page, "main");
  await tap(page, "委托");
  await tap(page, "btnClaim");
  await untilText(page, "点击任意处继续");
});
