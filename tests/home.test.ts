import { test } from "vitest";
import { openPage } from "./browser";
import { logIn, tap, untilScreen, untilText } from "./play";

test("the home screen leads into panels and comes back", async () => {
  const page = await openPage();
  await logIn(page, "oldhomebody");
  await untilScreen(page, "main");

  // the profile covers the whole screen
  await tap(page, "imageHead");
  await tap(page, "closeBtn");
  // a small panel over it leads on
  await tap(page, "moreBtn");
  await tap(page, "groupFriends");
  await untilText(page, "申请");
});
