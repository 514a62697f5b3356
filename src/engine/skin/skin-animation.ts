/*
 * Sorts a skin's steps by the part they change and plays them as one tween per part, side by side.
 * Steps for the same part run in the order of the data. play builds new tweens from the sorted
 * steps, and when the last one ends, finish emits Complete and then repeats or rests.
 */
import type { Node } from "../display/displayable";
import { Emitter, UIEvent } from "../events";
import { Ease, type EaseName } from "../motion/ease";
import { Tween } from "../motion/tween";
import type { SkinAnimationData, SkinStep } from "./format";

/** A timeline that a skin declares over its parts. Emits `UIEvent.Complete` after each pass. */
export class SkinAnimation extends Emitter {
  /** Plays again after each pass. */
  loop: boolean;
  readonly id: string;
  private readonly tracks = new Map<Node, SkinStep[]>();
  private running: Tween<Node>[] = [];

  constructor(data: SkinAnimationData, parts: ReadonlyMap<string, Node>) {
    super();
    this.id = data.id;
    this.loop = data.loop ?? false;
    for (const step of data.steps) {
      const target = parts.get(step.target);
      if (!target) {
        console.warn(`Skin animation ${data.id}: no part "${step.target}"`);
        continue;
      }
      const track = this.tracks.get(target);
      if (track) track.push(step);
      else this.tracks.set(target, [step]);
    }
  }

  get playing(): boolean {
    return this.running.length > 0;
  }

  /** From the beginning. */
  play(loop = this.loop): void {
    this.stop();
    this.loop = loop;
    // Tweens still to end: with two parts it goes 2, 1, 0, so the slower part ends the pass. With
    // no tracks nothing runs and Complete isn't emitted.
    let left = this.tracks.size;
    this.running = [...this.tracks].map(([target, steps]) => {
      const tween = Tween.of(target);
      for (const step of steps) addStep(tween, step);
      return tween.call(() => {
        if (--left === 0) this.finish();
      });
    });
  }

  stop(): void {
    for (const tween of this.running) tween.stop();
    this.running = [];
  }

  pause(): void {
    for (const tween of this.running) tween.pause();
  }

  resume(): void {
    for (const tween of this.running) tween.resume();
  }

  private finish(): void {
    // play and stop put a new array in running, so a comparison with this one shows whether a
    // listener called either.
    const ended = this.running;
    this.emit(UIEvent.Complete, this);
    if (this.running !== ended) return; // a listener has stopped or started it
    if (this.loop) this.play();
    else this.running = [];
  }
}

function addStep(tween: Tween<Node>, { ms = 0, ease = "linear", props }: SkinStep): void {
  // No props means a pause; props with 0 ms are set at once.
  if (!props) tween.wait(ms);
  else if (ms > 0) tween.to(props as object, ms, Ease[ease as EaseName] ?? Ease.linear);
  else tween.set(props as object);
}
