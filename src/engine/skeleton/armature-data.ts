/*
 * Turns the JSON of a skeleton file into plain data that armatures and their players can use
 * without looking up names again. Bones are sorted first, then slots find their bones, then
 * animations are read against both, because each step stores indexes into the lists made before
 * it. Angles become radians, percentages become factors and key durations become start frames. An
 * armature or animation that throws while being read is dropped with a warning, so its neighbours
 * still load.
 */
import type {
  AnimationJson,
  ArmatureJson,
  BoneJson,
  BoneTimelineJson,
  ColorJson,
  DisplayJson,
  FrameJson,
  SkeletonJson,
  SlotTimelineJson,
  TransformJson,
  TweenFrameJson,
} from "./format";
import { Track } from "./track";

const RADIANS = Math.PI / 180;
const TURN = 2 * Math.PI;

/**
 * The rest pose of a bone, relative to its parent. A parent has a lower index than its children,
 * unless the bones form a ring, so one pass from the front can build on finished parents.
 */
interface BoneData {
  name: string;
  /** Index, -1 for a root. */
  parent: number;
  x: number;
  y: number;
  rotation: number;
  /** Rotation of the y axis beyond that of the x axis. */
  skew: number;
  scaleX: number;
  scaleY: number;
  inheritRotation: boolean;
  inheritScale: boolean;
}

export interface SlotData {
  name: string;
  bone: number;
  displayIndex: number;
  blendMode: "normal" | "add" | "multiply" | "screen";
  /** Multipliers: alpha, red, green, blue. */
  color: number[];
  displays: (DisplayJson | null)[];
}

export interface BoneMotion {
  bone: number;
  translate?: Track;
  rotate?: Track;
  scale?: Track;
}

interface SlotMotion {
  slot: number;
  display?: Track;
  color?: Track;
}

export interface AnimationData {
  name: string;
  /** Frames, at least one. */
  duration: number;
  playTimes: number;
  /**
   * Ascending by frame, because the starts are summed from the durations; the player walks this
   * list with a single index and depends on that order.
   */
  events: { frame: number; label: string }[];
  /** All bones that change during the animation, parents first. */
  bones: BoneMotion[];
  slots: SlotMotion[];
  /** Slots that move with their bones or change their displays. */
  moving: number[];
  /** Slots from back to front since a frame. */
  orders: { frame: number; slots: number[] }[];
}

/**
 * Bone and slot numbers elsewhere in the data are positions in these two lists, so neither may be
 * reordered or filtered after reading.
 */
export interface ArmatureData {
  name: string;
  frameRate: number;
  bones: BoneData[];
  slots: SlotData[];
  animations: Map<string, AnimationData>;
  /** Played when a nested armature is shown. */
  defaultAnimation: string;
}

/** The armatures of a skeleton file by name. */
export function readSkeleton(json: SkeletonJson): Map<string, ArmatureData> {
  return readEach(json.name, json.armature, (armature) => readArmature(armature, json.frameRate ?? 24));
}

/** What can't be read is left out, and the rest plays. */
function readEach<J extends { name: string }, D>(owner: string, items: J[] = [], read: (item: J) => D): Map<string, D> {
  const found = new Map<string, D>();
  for (const item of items) {
    try {
      // A second item of the same name replaces the first but keeps its place in the map, which
      // matters where the first animation becomes the default.
      found.set(item.name, read(item));
    } catch (error) {
      console.warn(`Skeleton "${owner}": "${item?.name}" can't be read`, error);
    }
  }
  return found;
}

function readArmature(json: ArmatureJson, fileRate: number): ArmatureData {
  // Without bones a single root is made up, so that bone 0 exists for slots that find no bone of
  // their own.
  const bones = readBones(json.bone?.length ? json.bone : [{ name: "root" }]);
  // Displays come from the first skin; a skin or slot list that is absent gives an empty map.
  const displays = new Map(json.skin?.[0]?.slot?.map((slot) => [slot.name, slot.display]));
  const slots = (json.slot ?? []).map((slot): SlotData => {
    const { name, parent, displayIndex = 0, blendMode = "normal" } = slot;
    // A slot without a bone stays in the list, on bone 0 and with nothing to display. Leaving it
    // out would shift the indexes that draw orders and timelines refer to.
    const data = { name, bone: 0, displayIndex, blendMode, color: readColor(slot.color), displays: [] };
    const bone = bones.findIndex((other) => other.name === parent);
    if (bone >= 0) return { ...data, bone, displays: displays.get(name) ?? [] };
    console.warn(`Skeleton "${json.name}": slot "${name}" hangs on no bone`);
    return data;
  });
  const animations = readEach(json.name, json.animation, (animation) => readAnimation(animation, bones, slots));
  // An armature without animations gets an empty name here instead of undefined.
  const [first = ""] = animations.keys();
  // A frame rate of 0 also falls back to that of the file, since the player divides by it.
  return {
    name: json.name,
    frameRate: json.frameRate || fileRate,
    bones,
    slots,
    animations,
    defaultAnimation: json.defaultActions?.[0]?.gotoAndPlay ?? first,
  };
}

function readBones(json: BoneJson[]): BoneData[] {
  const sorted = parentsFirst(json);
  const index = new Map(sorted.map((bone, i) => [bone.name, i]));
  return sorted.map(({ name, parent = "", transform = {}, inheritRotation = true, inheritScale = true }) => {
    const { x = 0, y = 0, skX = 0, skY = 0, scX = 1, scY = 1 } = transform;
    // The y angle serves as the rotation and the difference to the x angle as the skew: skX 90 and
    // skY 90 make a quarter turn without skew, skX 90 and skY 0 a skew alone.
    const rotation = skY * RADIANS;
    const skew = (skX - skY) * RADIANS;
    return {
      name,
      parent: index.get(parent) ?? -1,
      x,
      y,
      rotation,
      skew,
      scaleX: scX,
      scaleY: scY,
      inheritRotation,
      inheritScale,
    };
  });
}

/**
 * Puts each bone behind its parent, whatever the order in the file: root, arm (on body), body
 * becomes root, body, arm. A name is taken once, so of bones that share a name one remains.
 */
function parentsFirst(bones: BoneJson[]): BoneJson[] {
  const waiting = new Map(bones.map((bone) => [bone.name, bone]));
  const sorted: BoneJson[] = [];
  const take = (bone: BoneJson) => {
    // Striking the bone off before its parent is visited ends the recursion even if bones name
    // each other as parents.
    if (!waiting.delete(bone.name)) return;
    const parent = waiting.get(bone.parent ?? "");
    if (parent) take(parent);
    sorted.push(bone);
  };
  bones.forEach(take);
  return sorted;
}

/**
 * Percentages become multipliers, and a channel left out counts as 100: aM 50 alone gives 0.5, 1,
 * 1, 1.
 */
function readColor({ aM = 100, rM = 100, gM = 100, bM = 100 }: ColorJson = {}): number[] {
  return [aM / 100, rM / 100, gM / 100, bM / 100];
}

function readAnimation(json: AnimationJson, bones: BoneData[], slots: SlotData[]): AnimationData {
  // At least one frame, because the player subtracts the duration until the rest fits into a pass;
  // with 0 an endless animation would never get out of that loop.
  const duration = Math.max(json.duration ?? 1, 1);
  const boneMotions = readBoneMotions(json.bone ?? [], duration, bones);
  const slotMotions = (json.slot ?? [])
    .map((timeline) => readSlotMotion(timeline, duration, slots))
    .filter((motion) => motion.slot >= 0);
  const movingBones = new Set(boneMotions.map((motion) => motion.bone));
  // A timeline that only colours a slot doesn't count here, as it neither moves the slot nor
  // changes its display.
  const changing = new Set(slotMotions.filter((motion) => motion.display).map((motion) => motion.slot));
  // A key's single event comes before those of its list, and both get the frame at which the key
  // starts.
  return {
    name: json.name,
    duration,
    playTimes: json.playTimes ?? 1,
    events: startsOf(json.frame ?? []).flatMap(([frame, key]) =>
      [...(key.event ? [{ name: key.event }] : []), ...(key.events ?? [])].map(({ name }) => ({ frame, label: name })),
    ),
    bones: boneMotions,
    slots: slotMotions,
    moving: slots.flatMap((slot, i) => (movingBones.has(slot.bone) || changing.has(i) ? [i] : [])),
    orders: startsOf(json.zOrder?.frame ?? []).map(([frame, key]) => ({
      frame,
      slots: readOrder(key.zOrder ?? [], slots.length),
    })),
  };
}

/**
 * Keys store how long they last, not when they begin: durations 5 and 5 start at 0 and 5. A key
 * without a duration lasts one frame.
 */
function startsOf<F extends FrameJson>(frames: F[]): [start: number, frame: F][] {
  let start = 0;
  return frames.map((frame) => {
    const own = start;
    start += frame.duration ?? 1;
    return [own, frame];
  });
}

function readBoneMotions(timelines: BoneTimelineJson[], duration: number, bones: BoneData[]): BoneMotion[] {
  const byBone = new Map(timelines.map((timeline) => [timeline.name, timeline]));
  const moving = new Set<number>();
  const motions: BoneMotion[] = [];
  bones.forEach((bone, i) => {
    const timeline = byBone.get(bone.name);
    // A bone without keys still gets an entry when its parent moves, since it is carried along.
    // The parent is already marked by then, because bones come parents first.
    if (!timeline && !moving.has(bone.parent)) return;
    moving.add(i);
    motions.push(timeline ? readBoneMotion(timeline, i, duration) : { bone: i });
  });
  return motions;
}

function readBoneMotion(timeline: BoneTimelineJson, bone: number, duration: number): BoneMotion {
  if (timeline.frame?.length) return readCombinedMotion(timeline.frame, bone, duration);
  const { translateFrame: moves, rotateFrame: turns, scaleFrame: scales } = timeline;
  // Rotation and skew are turned as a pair of angles in radians, relative to the rest pose; a
  // missing one is 0.
  const turnOf = (i: number) => [(turns?.[i].rotate ?? 0) * RADIANS, (turns?.[i].skew ?? 0) * RADIANS];
  return {
    bone,
    translate: moves?.length ? new Track(duration, moves, 2, (i) => [moves[i].x ?? 0, moves[i].y ?? 0]) : undefined,
    rotate: turns?.length
      ? new Track(duration, turns, 2, turnOf, (from, to, i) => turnWay(from, to, turns[i].clockwise ?? 0))
      : undefined,
    scale: scales?.length ? new Track(duration, scales, 2, (i) => [scales[i].x ?? 1, scales[i].y ?? 1]) : undefined,
  };
}

/** Older files hold one key for translation, rotation and scale. */
function readCombinedMotion(
  frames: (TweenFrameJson & { transform?: TransformJson })[],
  bone: number,
  duration: number,
): BoneMotion {
  // The defaults stand before the spread, so a key without a transform, or with a part of one,
  // still yields all six values.
  const at = (i: number) => ({ x: 0, y: 0, skX: 0, skY: 0, scX: 1, scY: 1, ...frames[i].transform });
  const turnOf = (i: number) => [at(i).skY * RADIANS, (at(i).skX - at(i).skY) * RADIANS];
  return {
    bone,
    translate: new Track(duration, frames, 2, (i) => [at(i).x, at(i).y]),
    rotate: new Track(duration, frames, 2, turnOf, (from, to) => turnWay(from, to, 0)),
    scale: new Track(duration, frames, 2, (i) => [at(i).scX, at(i).scY]),
  };
}

/** The short way round, unless a direction is given. */
function turnWay(from: number, to: number, clockwise: number): number {
  const way = to - from;
  // Whole turns are taken off until at most half a turn is left: from 350 to 10 degrees the
  // difference is -340, and adding one turn makes it 20.
  if (clockwise === 0) return way - TURN * Math.round(way / TURN);
  const against = clockwise > 0 ? way < 0 : way > 0;
  // The first turn is needed only if the plain difference runs against the wanted direction. With
  // clockwise 1, -340 degrees becomes 20 and 340 stays; with 2, 340 becomes 700; with -1, 340
  // becomes -20.
  return way + TURN * (clockwise - (against ? 0 : Math.sign(clockwise)));
}

function readSlotMotion(timeline: SlotTimelineJson, duration: number, slots: SlotData[]): SlotMotion {
  const { frame: both, displayFrame: shows, colorFrame: colors } = timeline;
  // An unknown name gives -1, and readAnimation filters such motions out.
  const slot = slots.findIndex((other) => other.name === timeline.name);
  if (both?.length) {
    // The durations alone are passed on, so that an ease meant for the colour can't blend display
    // indexes.
    const steps = both.map(({ duration }) => ({ duration }));
    return {
      slot,
      display: new Track(duration, steps, 1, (i) => [both[i].displayIndex ?? 0]),
      color: new Track(duration, both, 4, (i) => readColor(both[i].color)),
    };
  }
  return {
    slot,
    display: shows?.length ? new Track(duration, shows, 1, (i) => [shows[i].value ?? 0]) : undefined,
    color: colors?.length ? new Track(duration, colors, 4, (i) => readColor(colors[i].value)) : undefined,
  };
}

/** Moved slots take their new places, the others fill the gaps in their own order. */
function readOrder(moves: number[], count: number): number[] {
  // The moves are pairs of a slot and its offset towards the front. With four slots, [0, 2] puts
  // slot 0 at place 2, and slots 1, 2 and 3 fill places 0, 1 and 3: the order is 1, 2, 0, 3.
  const order = new Array<number>(count).fill(-1);
  const moved = new Set<number>();
  for (let i = 0; i + 1 < moves.length; i += 2) {
    const place = moves[i] + moves[i + 1];
    // Places outside the array read as undefined and are skipped by the same test as places
    // already taken.
    if (order[place] !== -1 || moves[i] >= count) continue;
    order[place] = moves[i];
    moved.add(moves[i]);
  }
  let next = 0;
  for (let place = 0; place < count; place++) {
    if (order[place] >= 0) continue;
    // Slots that were moved have their place already and must not be used again as fillers.
    while (moved.has(next)) next++;
    order[place] = next++;
  }
  return order;
}
