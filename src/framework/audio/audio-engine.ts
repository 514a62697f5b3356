import { Controller } from "../core/controller";

/** What a browser reports beside the standard states while a call or an alarm has the sound. */
export type AudioState = AudioContextState | "interrupted";

/**
 * The browser's audio graph. It opens with the first sound. Browsers hold it back until the player touches the page,
 * and phones take it away during calls, so every touch asks for it again while it isn't running.
 */
export class AudioEngine {
  /** On the bus: the graph runs. */
  readonly onAudioUnlockedObservable = "onAudioUnlockedObservable";
  /** On the bus: music was asked for while the phone has the sound. The body is its name. */
  readonly ononAudioLockedInterrupted = "ononAudioLockedInterrupted";

  private context: AudioContext | null = null;
  private masterGain: GainNode | null = null;
  private failed = typeof AudioContext === "undefined";

  /** Null where the browser has none. */
  get audioContext(): AudioContext | null {
    if (!this.context && !this.failed) this.open();
    return this.context;
  }

  get output(): GainNode | null {
    return this.audioContext && this.masterGain;
  }

  /** It was opened, or can't be. */
  get isDecided(): boolean {
    return this.failed || this.context !== null;
  }

  get canUseWebAudio(): boolean {
    return this.audioContext !== null;
  }

  get state(): AudioState {
    return (this.context?.state as AudioState | undefined) ?? "closed";
  }

  unlock = (): void => {
    if (this.context && this.state !== "running") this.resumeAudioContext();
  };

  async resumeAudioContext(): Promise<void> {
    try {
      await this.context?.resume();
    } catch {
      // not allowed yet: the next touch asks again
    }
  }

  getGlobalVolume(): number {
    return this.masterGain?.gain.value ?? -1;
  }

  setGlobalVolume(volume: number): void {
    if (this.masterGain) this.masterGain.gain.value = volume;
  }

  private open(): void {
    try {
      const context = new AudioContext();
      this.masterGain = context.createGain();
      this.masterGain.connect(context.destination);
      context.addEventListener("statechange", () => {
        if (this.state === "running") Controller.SendName(this.onAudioUnlockedObservable, this);
      });
      this.context = context;
      for (const type of ["pointerup", "touchend", "keydown"]) {
        globalThis.addEventListener?.(type, this.unlock, { capture: true, passive: true });
      }
    } catch (failure) {
      this.failed = true;
      console.warn(`Web Audio: ${(failure as Error).message}`);
    }
  }
}

export const audioEngine = new AudioEngine();
