import type { Armature } from "./armature";
import type { AnimationData } from "./armature-data";

export const SkeletonEvent = {
  /** At the end of each pass, also of the last one. */
  LoopComplete: "loopComplete",
  /** After the last pass of a finite play. */
  Complete: "complete",
  FrameEvent: "frameEvent",
} as const;

/** What the listeners of an armature's events get. */
export interface SkeletonEventData {
  type: string;
  armature: Armature;
  animationName: string;
  /** Label of a frame event. */
  frameLabel: string;
}

/** Plays the animations of one armature. */
export class AnimationPlayer {
  timeScale = 1;
  /** Moves with the skeleton's own frames and not with each picture: enough for a small figure in a crowd. */
  isCoarse = false;
  /** Name of the animation last asked for. */
  lastAnimationName = "";
  isPlaying = false;
  private current: AnimationData | null = null;
  private frame = 0;
  private playTimes = 0;
  private passes = 0;
  private nextEvent = 0;
  /** Changes with each command, so that a step notices what its listeners did. */
  private command = 0;

  constructor(private readonly armature: Armature) {}

  get names(): string[] {
    return [...this.armature.skeleton.animations.keys()];
  }

  has(name: string): boolean {
    return this.armature.skeleton.animations.has(name);
  }

  /** Length of an animation in frames, 0 if there is none of that name. */
  frameCount(name: string): number {
    return this.armature.skeleton.animations.get(name)?.duration ?? 0;
  }

  get currentFrame(): number {
    return Math.floor(this.frame + 1e-6);
  }

  /** Seconds into the current pass. */
  get currentTime(): number {
    return this.frame / this.armature.frameRate;
  }

  get totalTime(): number {
    return (this.current?.duration ?? 0) / this.armature.frameRate;
  }

  /**
   * Plays from the beginning; 0 times is for ever, no number means the animation's own. An animation that is missing
   * still comes to its end, because whoever plays one waits for that. False tells that it is missing.
   */
  play(name = this.lastAnimationName || this.armature.skeleton.defaultAnimation, times?: number): boolean {
    return this.start(name, 0, times);
  }

  gotoAndPlayByFrame(name: string, frame: number, times?: number): boolean {
    return this.start(name, frame, times);
  }

  gotoAndPlayByTime(name: string, seconds: number, times?: number): boolean {
    return this.start(name, seconds * this.armature.frameRate, times);
  }

  gotoAndStopByFrame(name: string, frame = 0): boolean {
    const known = this.start(name, frame);
    this.stop();
    return known;
  }

  /** Stands still where it is. */
  stop(): void {
    this.command++;
    this.isPlaying = false;
  }

  /** Back to the pose without animation. */
  reset(): void {
    this.stop();
    this.current = null;
    this.frame = 0;
    this.armature.rest();
  }

  private start(name: string, frame: number, times?: number): boolean {
    const known = this.armature.skeleton.animations.get(name);
    const animation = known ?? this.armature.missingAnimation();
    // who has played keeps the pose; else there is nothing to be seen yet
    if (known) this.armature.rest();
    else if (!this.current) this.armature.hide();
    this.command++;
    this.lastAnimationName = name;
    this.current = animation;
    this.frame = Math.min(Math.max(frame, 0), animation.duration);
    this.playTimes = times === undefined || times < 0 ? animation.playTimes : times;
    this.passes = 0;
    this.nextEvent = animation.events.findIndex((event) => event.frame >= this.frame);
    if (this.nextEvent < 0) this.nextEvent = animation.events.length;
    this.isPlaying = true;
    this.show();
    this.armature.runner.add(this.armature);
    return known !== undefined;
  }

  /** Brings the bones to the current frame. */
  show(): void {
    if (this.current) this.armature.show(this.current, this.frame, this.repeats);
  }

  private get repeats(): boolean {
    return this.playTimes === 0 || this.passes + 1 < this.playTimes;
  }

  advance(ms: number): void {
    const { current, command } = this;
    if (!current || !this.isPlaying) return;
    let frame = this.frame + (ms / 1000) * this.armature.frameRate * Math.max(this.timeScale, 0);
    while (frame >= current.duration) {
      this.frame = current.duration;
      if (!this.tellEvents(current, command)) return;
      if (!this.repeats) {
        this.finish(command);
        return;
      }
      frame -= current.duration;
      this.passes++;
      this.nextEvent = 0;
      this.frame = 0;
      this.tell(SkeletonEvent.LoopComplete);
      if (this.command !== command) return;
    }
    const isSeen = !this.isCoarse || Math.floor(frame) !== Math.floor(this.frame);
    this.frame = frame;
    if (this.tellEvents(current, command) && isSeen && this.armature.isShown) this.show();
  }

  private finish(command: number): void {
    this.isPlaying = false;
    this.show();
    this.tell(SkeletonEvent.LoopComplete);
    if (this.command === command) this.tell(SkeletonEvent.Complete);
  }

  /** False if a listener gave the player something else to do. */
  private tellEvents(current: AnimationData, command: number): boolean {
    while (this.nextEvent < current.events.length && current.events[this.nextEvent].frame <= this.frame) {
      this.tell(SkeletonEvent.FrameEvent, current.events[this.nextEvent++].label);
      if (this.command !== command) return false;
    }
    return true;
  }

  private tell(type: string, frameLabel = ""): void {
    if (!this.armature.has(type)) return;
    const data: SkeletonEventData = {
      type,
      armature: this.armature,
      animationName: this.lastAnimationName,
      frameLabel,
    };
    this.armature.emit(type, data);
  }
}
