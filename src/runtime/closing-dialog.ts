import { Release } from "./edition";
import { text, texts } from "./language";
import { confirm } from "./notices";

/** The game can't go on: the only button leaves it. */
export function CloseAlert(message = ""): void {
  const isShown =
    "common" in texts.language &&
    confirm({ text: message || text("common.confirm_socketClose"), yes: Release, isNotice: true });
  if (isShown) return;
  // so early that there are neither texts nor skins
  globalThis.alert?.("网络异常，确认后重连！");
  Release();
}
