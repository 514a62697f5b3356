import type { LinearOptions } from "../layout/linear";
import type { TileOptions } from "../layout/tile";

/**
 * Compiled skins: plain data that the skin build writes and `Component` reads.
 *
 * The build has already resolved everything that needs the theme or other files: colours and numbers written
 * `@name`, label styles, and skins taken in with `<Use>` (a Group node whose parts are parts of the host).
 * Attributes bear the names of the members they set. Exceptions, resolved by the build:
 * `width="50%"` is `percentWidth: 50`, `skin` is `skinName`, `layout` and its options are one `LayoutData`.
 */
export interface ThemeData {
  /** Registered class name → name of its default skin. */
  defaults: Record<string, string>;
  /** "#rrggbb" as code gives it → the colour that a label on paper draws instead. */
  inks?: Record<string, string>;
  skins: Record<string, SkinData>;
}

export interface SkinData {
  /** Set on the host, unless its owner has set them: width, height, minWidth … */
  attrs?: SkinAttributes;
  layout?: LayoutData;
  /** The first one is the state at the start. */
  states?: string[];
  children?: SkinNode[];
  animations?: SkinAnimationData[];
}

export interface SkinNode {
  /** Name of an engine class ("Image") or a registered dotted name ("aui.ItemGrid"). */
  tag: string;
  /** Member name of the part. */
  id?: string;
  attrs?: SkinAttributes;
  /** Attributes written `source.down`, by state. */
  stateAttrs?: Record<string, SkinAttributes>;
  /** States in which the node is shown; absent: in all. */
  visibleIn?: string[];
  layout?: LayoutData;
  children?: SkinNode[];
}

/**
 * The build turns "12" into a number, "true" and "false" into booleans, and leaves alone what is text by meaning:
 * text, label, prompt, name, source, icon, value, skinName, rendererSkin, font, and the free attributes.
 */
export type SkinAttributes = Record<string, SkinValue>;
export type SkinValue = string | number | boolean | number[];

/** A layout by name with its options, as `layout="vertical" gap="8"` gives them. */
export type LayoutData = ({ type: "vertical" | "horizontal" } & LinearOptions) | ({ type: "tile" } & TileOptions);

export interface SkinAnimationData {
  /** Key in the host's `animations`. */
  id: string;
  loop?: boolean;
  /** Steps of one target follow each other; the targets move side by side. */
  steps: SkinStep[];
}

/** `<To>` has ms and props, `<Set>` only props, `<Wait>` only ms. */
export interface SkinStep {
  /** Id of a part. */
  target: string;
  ms?: number;
  /** Name of an ease, "backOut"; linear when absent. */
  ease?: string;
  props?: Record<string, number | string | boolean>;
}

/**
 * Types of the named parts by skin name, filled by the skin build:
 * `declare module "#engine/skin/format" { interface SkinParts { friend_item: { btnAdd: Button } } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface SkinParts {}
