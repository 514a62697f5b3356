import { test } from "vitest";
import { openPage } from "./browser";
import { tap, untilScreen, untilText } from "./play";

test("the home screen leads into panels and comes back", async () => {
  const page = await openPage();
  await untilScreen(page, "login");
  await tap(page, "logininput");
  await page.keyboard.type("homebody");
  await tap(page, "loginbtn");
  await untilScreen(page, "main");

  // the profile covers the whole screen
  await tap(page, "imageHead");
  await tap(page, "closeBtn");
  // a small panel over it leads on
  await tap(page, "moreBtn");
  await tap(page, "waySettings");
  await untilText(page, "切换账号");
});
