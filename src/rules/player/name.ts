import type { BaseControl } from "#framework";
import { openPanel } from "#runtime";
import { User } from "./record";

/** Whoever has no name yet chooses one first. A panel that asks for it makes room meanwhile, and comes back. */
export function hasName(panel?: BaseControl): boolean {
  if (User().info.ifchangename) return true;
  panel?.Release();
  openPanel("game.ui.user.UserChangeName", {}, (dialog) => {
    if (panel) dialog.own(() => panel.Load());
  });
  return false;
}
