import type {
  AnimationJson,
  ArmatureJson,
  AtlasJson,
  BoneTimelineJson,
  SkeletonJson,
  SlotTimelineJson,
} from "../../../src/engine/skeleton/format";
import type { Cache, Output } from "../output";
import { type Atlas, type Frame, type Packed, packAtlas, SOFT_LIGHT } from "./raster";

export type Pair = [x: number, y: number];

/**
 * What holds at which frame: `{ 0: 1, 12: 1.2 }`, or a list where frames are worked out and may coincide.
 * Between two keys the movement starts and ends gently.
 */
export type Keys<V> = Record<number, V> | [frame: number, value: V][];

export interface Track {
  /** Degrees, clockwise. */
  turn?: Keys<number>;
  move?: Keys<Pair>;
  /** One number stands for both directions. */
  size?: Keys<number | Pair>;
  /** Percent, for everything that hangs on the bone. */
  alpha?: Keys<number>;
}

export interface Clip {
  length: number;
  /** Plays for ever when nobody says how often. */
  loop?: boolean;
  events?: [number, string][];
  tracks: Record<string, Track>;
  /** "linear" for steady turning and running. */
  pace?: "linear";
}

export interface Rig {
  name: string;
  /** Parents first; places as seen in the picture, not relative to the parent. */
  bones: { name: string; parent: string | null; x: number; y: number; size?: number }[];
  /** From the back to the front. A slot without a piece waits for what code puts there. */
  slots: { name: string; bone: string; piece?: string; blend?: "add" }[];
  /** Each is drawn around the place of the bone it hangs on. */
  pieces: Record<string, Frame>;
  clips: Record<string, Clip>;
  /** Texture pixels per unit. */
  scale: number;
  /** Its pieces are soft light, which a plain palette would band. */
  isSoft?: boolean;
  /** Pictures that the texture is spread over. */
  pages?: number;
}

const FRAME_RATE = 24;

const round = (value: number) => Math.round(value * 100) / 100;
const coarse = (value: number) => Math.round(value * 10) / 10;

export function inOrder<V>(keys: Keys<V>): [frame: number, value: V][] {
  if (Array.isArray(keys)) return keys;
  return Object.entries(keys)
    .map(([frame, value]): [number, V] => [Number(frame), value])
    .sort(([a], [b]) => a - b);
}

type Key = [frame: number, ...values: number[]];

/** Keys from frame 0 to the clip's end; a movement that goes on behind the end is cut there. */
function within(keys: Key[], length: number): Key[] {
  const inside = keys.filter(([frame]) => frame <= length);
  const next = keys[inside.length];
  const last = inside.at(-1);
  if (next && last && last[0] < length) {
    const part = (length - last[0]) / (next[0] - last[0]);
    inside.push([length, ...last.slice(1).map((value, i) => value + (next[i + 1] - value) * part)]);
  }
  const [frame, ...values] = inside[0];
  return frame === 0 ? inside : [[0, ...values], ...inside];
}

/** The keys as the player reads them: each with the time to the next. */
function frames<F>({ length, pace }: Clip, keys: Keys<number | Pair>, value: (x: number, y: number) => F) {
  const list = within(
    inOrder(keys).map(([frame, at]) => [frame, ...[at].flat()]),
    length,
  );
  return list.map(([frame, x, y = x], i) => ({
    duration: (list[i + 1]?.[0] ?? length) - frame,
    ...(i + 1 < list.length ? { tweenEasing: pace === "linear" ? 0 : 2 } : {}),
    ...value(x, y),
  }));
}

function animation(name: string, clip: Clip, rig: Rig): AnimationJson {
  const bone: BoneTimelineJson[] = [];
  const slot: SlotTimelineJson[] = [];
  const below = (child: string, ancestor: string): boolean => {
    for (let at: string | null | undefined = child; at; at = rig.bones.find((b) => b.name === at)?.parent)
      if (at === ancestor) return true;
    return false;
  };
  for (const [target, track] of Object.entries(clip.tracks)) {
    if (!rig.slots.some((s) => below(s.bone, target))) continue;
    const line: BoneTimelineJson = { name: target };
    if (track.move) line.translateFrame = frames(clip, track.move, (x, y) => ({ x: coarse(x), y: coarse(y) }));
    if (track.turn) line.rotateFrame = frames(clip, track.turn, (rotate) => ({ rotate: coarse(rotate) }));
    if (track.size) line.scaleFrame = frames(clip, track.size, (x, y) => ({ x: round(x), y: round(y) }));
    if (track.move || track.turn || track.size) bone.push(line);
    if (track.alpha) {
      const colorFrame = frames(clip, track.alpha, (aM) => ({ value: { aM } }));
      for (const s of rig.slots) if (below(s.bone, target)) slot.push({ name: s.name, colorFrame });
    }
  }
  const events = clip.events ?? [];
  const frame = events.length
    ? [
        ...(events[0][0] > 0 ? [{ duration: events[0][0] }] : []),
        ...events.map(([at, label], i) => ({
          duration: (events[i + 1]?.[0] ?? clip.length) - at,
          events: [{ name: label }],
        })),
      ]
    : undefined;
  return { name, duration: clip.length, playTimes: clip.loop ? 0 : 1, frame, bone, slot };
}

export function skeletonJson(rig: Rig, atlas: Packed[]): SkeletonJson {
  const place = new Map(rig.bones.map((b) => [b.name, b]));
  const armature: ArmatureJson = {
    name: rig.name,
    bone: rig.bones.map(({ name, parent, x, y, size }) => {
      const from = (parent && place.get(parent)) || { x: 0, y: 0 };
      const transform = { x: round(x - from.x), y: round(y - from.y), ...(size ? { scX: size, scY: size } : {}) };
      return { name, ...(parent ? { parent } : {}), transform };
    }),
    slot: rig.slots.map(({ name, bone, blend, piece }) => ({
      name,
      parent: bone,
      ...(blend ? { blendMode: blend } : {}),
      ...(piece ? {} : { displayIndex: -1 }),
    })),
    skin: [
      {
        slot: rig.slots
          .filter((s) => s.piece)
          .map(({ name, piece }) => {
            const part = atlas.find((p) => p.name === piece) as Packed;
            const shrink = round(1 / rig.scale);
            return {
              name,
              display: [
                { name: piece as string, transform: { x: round(part.x), y: round(part.y), scX: shrink, scY: shrink } },
              ],
            };
          }),
      },
    ],
    animation: Object.entries(rig.clips).map(([name, clip]) => animation(name, clip, rig)),
  };
  return { name: rig.name, version: "5.5", frameRate: FRAME_RATE, armature: [armature] };
}

async function writePage(
  rig: Rig,
  page: string,
  names: string[],
  out: Output,
  cache: Cache,
  groups?: string[],
): Promise<Packed[]> {
  const pieces = names.map((name) => ({ name, frame: rig.pieces[name] }));
  let atlas: Promise<Atlas> | undefined;
  const pack = () => {
    atlas ??= packAtlas(pieces, rig.scale, rig.isSoft ?? false);
    return atlas;
  };
  const [png, layout] = await Promise.all([
    cache(["atlas", pieces, rig.scale, rig.isSoft && SOFT_LIGHT], async () => (await pack()).png),
    cache(["layout", pieces, rig.scale, rig.isSoft && SOFT_LIGHT], async () =>
      Buffer.from(JSON.stringify((await pack()).pieces)),
    ),
  ]);
  const packed = JSON.parse(Buffer.from(layout).toString()) as Packed[];
  const SubTexture = packed.map(({ name, left, top, width, height }) => ({ name, x: left, y: top, width, height }));
  const description: AtlasJson = { name: rig.name, imagePath: `${rig.name}${page}.png`, SubTexture };
  await out.write(`assets/db/${rig.name}${page}.png`, png, { groups });
  await out.write(`assets/db/${rig.name}${page}.json`, JSON.stringify(description), { groups });
  return packed;
}

/** Writes "assets/db/<name>_ske.json" with "_tex.png" and "_tex.json", or "_tex_0" and so on for several pages. */
export async function buildRig(rig: Rig, out: Output, cache: Cache, groups?: string[]): Promise<void> {
  const names = Object.keys(rig.pieces);
  const pages = rig.pages ?? 1;
  const share = Math.ceil(names.length / pages);
  const packed = await Promise.all(
    Array.from({ length: pages }, (_, i) =>
      writePage(rig, pages > 1 ? `_tex_${i}` : "_tex", names.slice(i * share, (i + 1) * share), out, cache, groups),
    ),
  );
  await out.write(`assets/db/${rig.name}_ske.json`, JSON.stringify(skeletonJson(rig, packed.flat())), { groups });
}
