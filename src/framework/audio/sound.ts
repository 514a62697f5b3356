import { Clock } from "#engine";
import { Controller } from "../core/controller";
import { DEFAULT_VOLUME, type SoundOptions } from "./settings";

/** One sound in the audio graph. */
export class Sound {
  /** Meant to be heard: it starts as soon as its data is there and the graph runs. */
  isPlaying = false;
  isPaused = false;
  /** Called when it has come to its end by itself. */
  onended: (() => void) | null = null;

  private buffer: AudioBuffer | null = null;
  private source: AudioBufferSourceNode | null = null;
  private readonly gain: GainNode;
  private requested = 0;
  private startTime = 0;
  private startOffset = 0;

  constructor(
    readonly name: string,
    /** Its channel. */
    public soundId: number,
    private readonly options: SoundOptions,
    private readonly context: AudioContext,
    output: AudioNode,
  ) {
    this.gain = context.createGain();
    this.gain.gain.value = options.volume ?? DEFAULT_VOLUME;
    this.gain.connect(output);
  }

  isReady(): boolean {
    return this.buffer !== null;
  }

  setAudioBuffer(buffer: AudioBuffer): void {
    this.buffer = buffer;
    this.start();
  }

  /** From the beginning, or from where it was paused. */
  play(): void {
    this.requested = Clock.now();
    this.isPlaying = true;
    this.isPaused = false;
    this.start();
  }

  /** Starts what is to be heard, unless it already runs, can't yet, or comes too late. */
  start(): void {
    if (!this.isPlaying || this.source || !this.buffer || this.context.state !== "running") return;
    const { loop = false, loadTimePlay = 2000, playbackRate = 1 } = this.options;
    if (!loop && Clock.now() - this.requested > loadTimePlay) {
      this.isPlaying = false;
      return;
    }
    this.source = this.context.createBufferSource();
    this.source.buffer = this.buffer;
    this.source.loop = loop;
    this.source.playbackRate.value = playbackRate;
    this.source.connect(this.gain);
    this.source.onended = () => this.end();
    this.source.start(0, this.startOffset);
    this.startTime = this.context.currentTime;
  }

  stop(): void {
    this.isPlaying = false;
    this.isPaused = false;
    this.startOffset = 0;
    this.dropSource();
  }

  pause(): void {
    if (!this.isPlaying) return;
    const { source, startOffset } = this;
    const played = source ? (this.context.currentTime - this.startTime) * source.playbackRate.value : 0;
    this.stop();
    this.isPaused = true;
    this.startOffset = (startOffset + played) % (this.buffer?.duration || 1);
  }

  dispose(): void {
    this.stop();
    this.gain.disconnect();
    this.buffer = null;
  }

  /** `time` in seconds fades to the volume. */
  setVolume(volume: number, time = 0): void {
    const { gain } = this.gain;
    gain.cancelScheduledValues(this.context.currentTime);
    gain.setValueAtTime(time ? gain.value : volume, this.context.currentTime);
    if (time) gain.linearRampToValueAtTime(volume, this.context.currentTime + time);
  }

  getVolume(): number {
    return this.gain.gain.value;
  }

  private end(): void {
    this.stop();
    this.onended?.();
    Controller.SendName("SoundPlayEnd", this);
  }

  private dropSource(): void {
    if (!this.source) return;
    this.source.onended = null;
    this.source.stop();
    this.source.disconnect();
    this.source = null;
  }
}
