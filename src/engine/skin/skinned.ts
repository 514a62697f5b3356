import type { Component } from "../components/component";
import type { AnyClass } from "../registry";
import type { SkinParts } from "./format";

/**
 * A base class that wears a skin and whose members include the skin's named parts, so that no class declares them
 * as fields. The parts are there once the constructor has run, in panels once they have loaded.
 *
 *     export class FriendRow extends skinned(ItemRenderer<Friend>, "friend_item") { … }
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

type PartsOfAll<N extends keyof SkinParts> = (N extends unknown ? (parts: SkinParts[N]) => void : never) extends (
  parts: infer Parts,
) => void
  ? Parts
  : never;

/** A base for classes whose skins all take in these pieces: it knows their parts, and wears nothing itself. */
export function withPieces<B extends AnyClass<Component>, N extends keyof SkinParts>(
  Base: B,
  ..._pieces: N[]
): B & AnyClass<PartsOfAll<N>> {
  return Base as B & AnyClass<PartsOfAll<N>>;
}
