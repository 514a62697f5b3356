import { Rectangle, Texture } from "pixi.js";
import { regionOf } from "../resources/region";
import { Textures } from "../resources/textures";
import { Armature } from "./armature";
import { type ArmatureData, readSkeleton } from "./armature-data";
import type { AtlasJson, DisplayJson, SkeletonJson, SubTextureJson } from "./format";
import { Runner } from "./runner";
import type { SlotDisplay } from "./slot";

interface Atlas {
  pages: Texture[];
  regions: Map<string, Texture>;
}

const NOTHING: ArmatureData = {
  name: "",
  frameRate: 24,
  bones: [],
  slots: [],
  animations: new Map(),
  defaultAnimation: "",
};

/** Holds skeletons and atlases by the names that the files bear, and builds armatures of them. */
export class SkeletonFactory {
  /** Advances what plays; asks no attention. */
  readonly clock = new Runner();
  private readonly skeletons = new Map<string, Map<string, ArmatureData>>();
  private readonly atlases = new Map<string, Atlas>();

  /** `missingEvents`: labels that are told for an animation which is missing, so that flows go on. */
  constructor(private readonly missingEvents: readonly string[] = []) {}

  parseSkeleton(json: SkeletonJson): void {
    this.skeletons.set(json.name, readSkeleton(json));
  }

  /** Each further page of the same name joins the earlier ones. */
  parseAtlas(json: AtlasJson, picture: Texture): void {
    const atlas = this.atlasOf(json.name) ?? { pages: [], regions: new Map<string, Texture>() };
    this.atlases.set(json.name, atlas);
    atlas.pages.push(picture);
    for (const region of json.SubTexture ?? []) atlas.regions.set(region.name, cut(picture, region));
  }

  hasSkeleton(name: string): boolean {
    return this.skeletons.has(name);
  }

  hasAtlas(name: string): boolean {
    return this.atlasOf(name) !== undefined;
  }

  /** Names of the armatures in a skeleton. */
  armatureNames(skeletonName: string): string[] {
    return [...(this.skeletons.get(skeletonName)?.keys() ?? [])];
  }

  /** What is missing gives an armature without slots, whose animations come to their ends all the same. */
  build(armatureName: string, skeletonName: string): Armature {
    const skeleton = this.skeletons.get(skeletonName)?.get(armatureName) ?? { ...NOTHING, name: armatureName };
    const atlas = this.atlasOf(skeletonName);
    return new Armature({
      skeleton,
      skeletonName,
      displays: skeleton.slots.map((slot) =>
        slot.displays.map((display) => this.displayOf(display, skeletonName, atlas)),
      ),
      pages: [...(atlas?.pages ?? [])],
      runner: this.clock,
      missingEvents: this.missingEvents,
    });
  }

  /** Drops the data of a name. Armatures that were built of it live on. */
  remove(name: string, disposeTextures = false): void {
    if (disposeTextures) for (const page of this.atlases.get(name)?.pages ?? []) Textures.release(page);
    this.skeletons.delete(name);
    this.atlases.delete(name);
  }

  clear(disposeTextures = false): void {
    for (const name of new Set([...this.skeletons.keys(), ...this.atlases.keys()])) this.remove(name, disposeTextures);
  }

  /** Pictures may have been freed since, as files of a closed panel: then the atlas has to be parsed again. */
  private atlasOf(name: string): Atlas | undefined {
    const atlas = this.atlases.get(name);
    if (!atlas || atlas.pages.every(Textures.alive)) return atlas;
    this.atlases.delete(name);
    return undefined;
  }

  private displayOf(json: DisplayJson | null, skeletonName: string, atlas: Atlas | undefined): SlotDisplay {
    const display = json ?? { name: "" };
    const nested = display.type === "armature";
    const name = display.path ?? display.name;
    const texture = (!nested && atlas?.regions.get(name)) || Texture.EMPTY;
    const { x = 0, y = 0, skX = 0, skY = 0, scX = 1, scY = 1 } = display.transform ?? {};
    const pivotX = nested ? 0 : (display.pivot?.x ?? 0.5) * texture.orig.width;
    const pivotY = nested ? 0 : (display.pivot?.y ?? 0.5) * texture.orig.height;
    const a = Math.cos((skY * Math.PI) / 180) * scX;
    const b = Math.sin((skY * Math.PI) / 180) * scX;
    const c = -Math.sin((skX * Math.PI) / 180) * scY;
    const d = Math.cos((skX * Math.PI) / 180) * scY;
    const matrix = Float32Array.of(a, b, c, d, x - a * pivotX - c * pivotY, y - b * pivotX - d * pivotY);
    const build = nested ? () => this.build(name, skeletonName) : undefined;
    return { texture, matrix, pivotX, pivotY, build };
  }
}

function cut(picture: Texture, place: SubTextureJson): Texture {
  const { x, y, width, height, frameX = 0, frameY = 0, frameWidth = width, frameHeight = height } = place;
  const trimmed = frameWidth !== width || frameHeight !== height;
  return regionOf(picture.source, {
    frame: new Rectangle(x, y, width, height),
    orig: new Rectangle(0, 0, frameWidth, frameHeight),
    trim: trimmed ? new Rectangle(-frameX, -frameY, width, height) : undefined,
  });
}
