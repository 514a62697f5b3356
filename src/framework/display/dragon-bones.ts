import {
  type Armature,
  attempt,
  Group,
  Image,
  type Node,
  registered,
  Shape,
  SkeletonFactory,
  type Slot,
} from "#engine";
import { ObjectState } from "../core/object-state";
import * as Load from "../loading/load";
import { Config } from "../util/config";
import * as Console from "../util/console";
import { reportException } from "../util/failure";

/** What a player tells of its armature. */
export class DragonBonesEvent {
  static readonly LOOP_COMPLETE = "loopComplete";
  static readonly FRAME_EVENT = "frameEvent";

  constructor(
    readonly type: string,
    /** `frameLabel` names a frame event. */
    readonly EventObject: { frameLabel: string },
  ) {}
}

/** A battle waits for these; a missing animation tells them too. */
const factory = new SkeletonFactory(["atkEffectEvent", "getHitEffectEvent", "completeEvent"]);
const _dbleak = new Set<DragonBones>();
const kept = new Set<string>();

const pathOf = (name: string) => `assets/db/${name}`;

/** The names of an animation's atlas pages, without their endings. */
function pagesOf(name: string, pages: number): string[] {
  return pages > 1
    ? Array.from({ length: pages }, (_, page) => `${pathOf(name)}_tex_${page}`)
    : [`${pathOf(name)}_tex`];
}

/**
 * Plays one skeletal animation; its files load on demand and are shared with all other players. An animation that is
 * missing shows nothing, but comes to its end like any other.
 */
@registered("fw.display.DragonBones")
export class DragonBones extends Group {
  resName = "";
  texNum = 1;
  animationName = "";
  playTimes: number | undefined;
  /** A small figure in a crowd: it moves with the skeleton's own frames only. Set before it loads. */
  isOneOfMany = false;
  private _state = ObjectState.Initial;
  private _timeScale = 1;
  private isAddGlobalEvent = true;
  private stopTime = 0;
  private armature: Armature | null = null;
  /** Tells the load under way from earlier ones that were given up. */
  private loadCount = 0;

  constructor() {
    super();
    if (Config.IsDebug) this.addChild(originMark());
  }

  static GetFactory(): SkeletonFactory {
    return factory;
  }

  /** The files of an animation, for whoever loads them with a panel. */
  static getLoadResGroup(name: string, pages = 1): string[] {
    return [`${pathOf(name)}_ske.json`, ...pagesOf(name, pages).flatMap((page) => [`${page}.png`, `${page}.json`])];
  }

  /** Gives up an animation's data and files. */
  static remove(name: string, pages = 1): void {
    factory.remove(name);
    for (const file of DragonBones.getLoadResGroup(name, pages)) Load.Ins().remove(file);
  }

  /** Stops every running animation of that name. */
  static removeClock(name: string): void {
    for (const armature of factory.clock.running) {
      if (armature.skeletonName !== name) continue;
      armature.animation.stop();
      console.log("removeDBClock->", name);
    }
  }

  /** The players of these animations outlive scene switches. */
  static keep(...names: string[]): void {
    for (const name of names) kept.add(name);
  }

  /** Releases all players but the kept ones; called at every scene switch. */
  static clearAll(disposeTextures = false): void {
    for (const player of [..._dbleak]) if (!kept.has(player.resName)) player.Release();
    for (const armature of factory.clock.running) if (!kept.has(armature.skeletonName)) armature.destroy();
    factory.clear(disposeTextures);
  }

  get State(): ObjectState {
    return this._state;
  }

  get checkState(): boolean {
    return this._state === ObjectState.Ready;
  }

  get armatureDisplay(): Armature | null {
    return this.checkState ? this.armature : null;
  }

  get isPlaying(): boolean {
    return this.armatureDisplay?.animation.isPlaying ?? false;
  }

  /** Builds at once when all files are there; the callback has then already run. Refused while a load is under way. */
  Load(name: string, pages = 1, callback?: () => void, owner?: unknown): Promise<void> | undefined {
    if (this._state === ObjectState.Loading) {
      console.log("龙骨正在加载中，不可加载新龙骨");
      return undefined;
    }
    this._state = ObjectState.Loading;
    this.resName = name;
    this.texNum = pages;
    const loadCount = ++this.loadCount;
    return new Promise((resolve) => {
      const loaded = () => {
        if (this._state === ObjectState.Loading && loadCount === this.loadCount) {
          attempt(() => this.build());
          callback?.call(owner);
        }
        resolve();
      };
      Load.Ins().load(DragonBones.getLoadResGroup(name, pages), loaded, null, false);
    });
  }

  private build(): void {
    _dbleak.add(this);
    this._state = ObjectState.Ready;
    if (this.armature?.skeletonName === this.resName) return;
    this.armature?.destroy();
    this.armature = buildArmature(this.resName, this.texNum);
    this.armature.animation.isCoarse = this.isOneOfMany;
    this.addChild(this.armature);
    if (!this.isAddGlobalEvent) return;
    this.armature.on(DragonBonesEvent.LOOP_COMPLETE, this.passOn, this);
    this.armature.on(DragonBonesEvent.FRAME_EVENT, this.passOn, this);
  }

  private passOn(event: { type: string; frameLabel: string }): void {
    this.emit(event.type, new DragonBonesEvent(event.type, event));
  }

  addLoopCompleteEvent(callback: (event: DragonBonesEvent) => void, owner?: unknown): void {
    this.on(DragonBonesEvent.LOOP_COMPLETE, callback, owner);
  }

  removeLoopCompleteEvent(callback: (event: DragonBonesEvent) => void, owner?: unknown): void {
    this.off(DragonBonesEvent.LOOP_COMPLETE, callback, owner);
  }

  /** Loop ends and frame events are no longer passed on, now and after later loads. */
  removeGlobalEvent(): void {
    this.isAddGlobalEvent = false;
    this.stopListening();
  }

  private stopListening(): void {
    this.armature?.off(DragonBonesEvent.LOOP_COMPLETE, this.passOn, this);
    this.armature?.off(DragonBonesEvent.FRAME_EVENT, this.passOn, this);
  }

  /** 0 times plays without end; without a count the animation's own setting holds. */
  play(name = "normal", times?: number): true | null {
    const animation = this.armatureDisplay?.animation;
    if (!animation) return null;
    this.animationName = name;
    this.playTimes = times;
    animation.timeScale = this._timeScale;
    animation.play(name, times);
    return true;
  }

  timeScale(scale: number): void {
    this._timeScale = scale;
    if (this.armature) this.armature.animation.timeScale = scale;
  }

  /** Pauses, or with false goes on from where it paused. */
  stop(pause = true): void {
    const animation = this.armatureDisplay?.animation;
    if (!animation?.lastAnimationName) return;
    if (pause) {
      this.stopTime = animation.currentTime;
      animation.stop();
    } else {
      animation.gotoAndPlayByTime(animation.lastAnimationName, this.stopTime, this.playTimes);
      this.stopTime = 0;
    }
  }

  gotoAndStopByFrame(name: string, frame: number): void {
    this.armatureDisplay?.animation.gotoAndStopByFrame(name, frame);
  }

  gotoAndPlayByFrame(name: string, frame: number): void {
    this.armatureDisplay?.animation.gotoAndPlayByFrame(name, frame);
  }

  /** The first frame, stopped. */
  gotoAndOne(name: string): void {
    this.gotoAndStopByFrame(name, 0);
  }

  /** Length of an animation in frames and in seconds. */
  frameCount(name: string): { frameCount: number; duration: number } | null {
    const armature = this.armatureDisplay;
    if (!armature) return null;
    const frameCount = armature.animation.frameCount(name);
    return { frameCount, duration: frameCount / armature.frameRate };
  }

  getFrameIndex(): number | null {
    return this.armatureDisplay?.animation.currentFrame ?? null;
  }

  getFrameTotal(): number | null {
    const armature = this.armatureDisplay;
    return armature && Math.round(armature.animation.totalTime * armature.frameRate);
  }

  getSlot(name: string): Node | null;
  getSlot(name: string, displayOnly: false): Slot | null;
  getSlot(name: string, displayOnly = true): Node | Slot | null {
    const slot = this.armatureDisplay?.getSlot(name);
    if (!slot && this.checkState) reportException(`DragonBones to getSlot: ${name}, ${this.resName} has none`);
    return (displayOnly ? slot?.display : slot) ?? null;
  }

  replaceSlotDisplay(name: string, display: Node | null): void {
    const slot = this.getSlot(name, false);
    if (slot) slot.display = display;
  }

  /** A new picture of what the slot shows. */
  getSlotByNewBitmap(name: string): Image | null {
    const texture = this.getSlot(name, false)?.texture;
    if (!texture) return null;
    const image = new Image();
    image.source = texture;
    return image;
  }

  /** The player can be loaded again afterwards. */
  Release(removeData = false, removeListeners = true): void {
    this._state = ObjectState.Disabled;
    if (!this.armature) return;
    _dbleak.delete(this);
    this.removeFromParent();
    if (removeListeners) this.stopListening();
    this.armature.destroy();
    this.armature = null;
    if (removeData) DragonBones.remove(this.resName, this.texNum);
  }

  override destroy(options?: Parameters<Group["destroy"]>[0]): void {
    this.Release();
    super.destroy(options);
  }
}

function buildArmature(name: string, pages: number): Armature {
  const loader = Load.Ins();
  if (!factory.hasSkeleton(name)) {
    const skeleton = loader.getRes(`${pathOf(name)}_ske.json`);
    if (skeleton) factory.parseSkeleton(skeleton);
    else Console.log(`错误 资源组不存在名为：${name} 资源！`);
  }
  if (!factory.hasAtlas(name)) {
    for (const page of pagesOf(name, pages)) {
      const atlas = loader.getRes(`${page}.json`);
      const picture = loader.getRes(`${page}.png`);
      if (atlas && picture) factory.parseAtlas(atlas, picture);
    }
  }
  const names = factory.armatureNames(name);
  return factory.build(["Sprite", "MovieClip"].find((usual) => names.includes(usual)) ?? name, name);
}

function originMark(): Node {
  const mark = new Shape();
  mark.circle(0, 0, 2);
  mark.fill(0xffffff);
  mark.includeInLayout = false;
  return mark;
}
