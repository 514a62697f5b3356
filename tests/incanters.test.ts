import { test } from "vitest";
import { openPage } from "./browser";
import { logIn, tap, untilScreen, untilText } from "./play";

test("a player draws an incanter, wears it and lights a guardian's star", async () => {
  const page = await openPage();
  await logIn(page, `incanters${Date.now()}`);
  await untilScreen(page, "main");
  await tap(page, "moreBtn");
  await tap(page, "groupIncanter");
  await tap(page, "confirmBtn");
  await untilText(page, "本次花费");
  await tap(page, "point");
  await tap(page, "onBtn");
  await tap(page, "allUpBtn");
  await untilText(page, "Lv.1");
  await tap(page, "btnClose");

  await tap(page, "moreBtn");
  await tap(page, "groupGuardian");
  await tap(page, "addStarBtn");
  await tap(page, "confirmBtn");
  await untilText(page, "升星成功");
}, 120_000);
