import type { AnyClass } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import type { Component } from "./component";

/**
 * A base class that wears a skin and whose members include the skin's named parts. The parts come with the skin, so no
 * class declares them as fields. Widgets have them once made, panels once loaded.
 *
 *     export class FriendPanel extends skinned(BaseControl, "ui_friends_main") { … }
 */
export function skinned<B extends AnyClass<Component>, N extends keyof SkinParts>(
  Base: B,
  skin: N,
): B & AnyClass<SkinParts[N]> {
  abstract class Skinned extends Base {
    constructor(...args: any[]) {
      super(...args);
      this.wearSkin(skin);
    }
  }
  return Skinned as B & AnyClass<SkinParts[N]>;
}
