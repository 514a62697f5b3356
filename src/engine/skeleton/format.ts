/**
 * The part of the open 5.x skeleton format that the player understands.
 * y points down, angles are degrees (clockwise), durations are frames, curves run from (0, 0) to (1, 1).
 */
export interface SkeletonJson {
  name: string;
  frameRate?: number;
  version?: string;
  armature: ArmatureJson[];
}

export interface ArmatureJson {
  name: string;
  /** Default: that of the file, else 24. */
  frameRate?: number;
  bone?: BoneJson[];
  /** In drawing order, the first at the back. */
  slot?: SlotJson[];
  /** The first skin is worn. */
  skin?: SkinJson[];
  animation?: AnimationJson[];
  /** What a nested armature plays when it is shown. */
  defaultActions?: { gotoAndPlay?: string }[];
}

export interface TransformJson {
  x?: number;
  y?: number;
  /** Rotation: skX = skY. */
  skX?: number;
  skY?: number;
  scX?: number;
  scY?: number;
}

export interface BoneJson {
  name: string;
  parent?: string;
  length?: number;
  transform?: TransformJson;
  /** Default true. */
  inheritRotation?: boolean;
  inheritScale?: boolean;
}

export interface SlotJson {
  name: string;
  /** The bone it hangs on. */
  parent: string;
  /** Index in its display list; -1 shows nothing. Default 0. */
  displayIndex?: number;
  blendMode?: "normal" | "add" | "multiply" | "screen";
  color?: ColorJson;
}

/** Multipliers in percent, default 100. */
export interface ColorJson {
  aM?: number;
  rM?: number;
  gM?: number;
  bM?: number;
}

export interface SkinJson {
  name?: string;
  /** A display may be empty: it shows nothing. */
  slot?: { name: string; display?: (DisplayJson | null)[] }[];
}

export interface DisplayJson {
  /** Name of the picture in the atlas, or of the armature (same file). */
  name: string;
  /** Stands in for the name where two displays show the same picture. */
  path?: string;
  /** Default "image". */
  type?: "image" | "armature";
  /** From the bone to the pivot. */
  transform?: TransformJson;
  /** Parts of the untrimmed picture, default 0.5, 0.5. */
  pivot?: { x: number; y: number };
}

export interface AnimationJson {
  name: string;
  /** Length in frames. Default 1. */
  duration?: number;
  /** 0 = for ever. Default 1. */
  playTimes?: number;
  /** Events of the whole armature. */
  frame?: EventFrameJson[];
  bone?: BoneTimelineJson[];
  slot?: SlotTimelineJson[];
  zOrder?: { frame: ZOrderFrameJson[] };
}

export interface FrameJson {
  /** Frames until the next key. Default 1; the last key may have 0. */
  duration?: number;
}

export interface TweenFrameJson extends FrameJson {
  /** 0 linear, down to -1 quad in, up to 1 quad out, up to 2 quad in and out. Absent or null: holds until the next key. */
  tweenEasing?: number | null;
  /** Cubic Bézier control points [x1, y1, x2, y2]; longer lists join at [x3, y3] and so on. Goes before tweenEasing. */
  curve?: number[];
}

export interface EventFrameJson extends FrameJson {
  /** Each is heard as "frameEvent" with the name as its frameLabel. */
  events?: { name: string }[];
  /** Short form for one event. */
  event?: string;
}

/**
 * Values are relative to the bone's own transform: added, scales multiplied. A last key with a duration and an ease
 * leads back to the first one while the animation loops.
 */
export interface BoneTimelineJson {
  name: string;
  translateFrame?: (TweenFrameJson & { x?: number; y?: number })[];
  /** Takes the short way to the next key, or with clockwise the long one: 1 clockwise, 2 one turn more, -1 the other way. */
  rotateFrame?: (TweenFrameJson & { rotate?: number; skew?: number; clockwise?: number })[];
  scaleFrame?: (TweenFrameJson & { x?: number; y?: number })[];
  /** Older form: translation, rotation and scale in one key. */
  frame?: (TweenFrameJson & { transform?: TransformJson })[];
}

export interface SlotTimelineJson {
  name: string;
  /** value: index in the display list, -1 shows nothing. */
  displayFrame?: (FrameJson & { value?: number })[];
  colorFrame?: (TweenFrameJson & { value?: ColorJson })[];
  /** Older form: display and colour in one key. */
  frame?: (TweenFrameJson & { displayIndex?: number; color?: ColorJson })[];
}

/** Pairs [slot index, places to move up (negative: down), …], slot indexes rising; an empty list restores the own order. */
export interface ZOrderFrameJson extends FrameJson {
  zOrder?: number[];
}

export interface AtlasJson {
  name: string;
  /** The picture beside the description, e.g. "hero_tex.png". */
  imagePath: string;
  width?: number;
  height?: number;
  SubTexture?: SubTextureJson[];
}

/** frameX and frameY are 0 or negative: where the untrimmed picture begins, seen from the trimmed one. */
export interface SubTextureJson {
  name: string;
  x: number;
  y: number;
  width: number;
  height: number;
  frameX?: number;
  frameY?: number;
  frameWidth?: number;
  frameHeight?: number;
}
