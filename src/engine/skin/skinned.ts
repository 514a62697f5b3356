import type { Component } from "../components/component";
import type { SkinParts } from "./format";

type ComponentClass = abstract new (...args: any[]) => Component;
type WithParts<P> = abstract new (...args: any[]) => P;

/**
 * A base class whose members include the named parts of a skin. It only adds types: the parts themselves come
 * with `skinName`, so no class declares them as fields.
 */
export function skinned<B extends ComponentClass, N extends keyof SkinParts>(
  Base: B,
  _skin: N,
): B & WithParts<SkinParts[N]> {
  return Base as B & WithParts<SkinParts[N]>;
}
