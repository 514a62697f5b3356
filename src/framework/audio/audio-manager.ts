/*
 * Gives each numbered channel one current sound and sends all sounds through one shared gain. A
 * request reuses the listed Sound of that name, or creates one whose bytes are loaded and decoded
 * while the caller goes on. What arrives late counts only if its sound is still in
 * soundCollection, so that list decides what is alive. When the engine reports that the graph
 * runs, every listed sound is asked to start.
 */
import { registered } from "#engine";
import { Controller } from "../core/controller";
import { Ins as loader } from "../loading/load";
import * as Console from "../util/console";
import { type AudioEngine, audioEngine } from "./audio-engine";
import { AudioEnum, getIsPlay, type ISoundManager, type SoundOptions } from "./settings";
import { Sound } from "./sound";

/** Plays through the audio graph. Sounds stay loaded until they are removed. */
@registered("fw.audio.AudioManager", "fw.audio.ISoundManager")
export class AudioManager implements ISoundManager {
  private static instance?: AudioManager;

  readonly soundCollection: Sound[] = [];
  /** The current sound of each channel. */
  private readonly curPlayAudioName = new Map<number, string>();
  /**
   * Null until the first sound is added. It sits between the sounds and the engine's master gain,
   * so setVolume here leaves the global volume alone.
   */
  private output: GainNode | null = null;

  static Ins(): AudioManager {
    AudioManager.instance ??= new AudioManager(audioEngine);
    return AudioManager.instance;
  }

  constructor(private readonly engine: AudioEngine) {
    Controller.Add(engine.onAudioUnlockedObservable, () => {
      for (const sound of this.soundCollection) sound.start();
    });
  }

  getCurPlayAudioName(channel: number): string {
    return this.curPlayAudioName.get(channel) ?? "";
  }

  GetSound(name: string): Sound | null {
    return this.soundCollection.find((sound) => sound.name === name) ?? null;
  }

  play(channel: number, name: string, url: string, options: SoundOptions): void {
    let sound = this.GetSound(name);
    // Stops the requested sound too if it runs, so that it starts anew. It is spared only while
    // paused, because a stop would lose the place from which it can go on.
    for (const other of this.soundCollection) {
      if (other.soundId === channel && !(other === sound && other.isPaused)) other.stop();
    }
    this.curPlayAudioName.set(channel, name);
    if (sound) {
      sound.soundId = channel;
      sound.play();
    } else {
      sound = this.add(channel, name, url, options);
      if (options.autoplay !== false) sound?.play();
    }
    if (sound?.isPlaying) this.askForSound(sound);
  }

  stop(channel: number): void {
    for (const sound of this.soundsOf(channel)) sound.stop();
  }

  pause(channel: number): void {
    for (const sound of this.soundsOf(channel)) sound.pause();
  }

  resume(): void {
    for (const sound of this.soundCollection) {
      // A channel may still hold a paused sound that another has replaced: only the last one
      // requested may return, and only if the player's switch allows it. With music off and
      // effects on, a paused click goes on and the music stays paused.
      const current = this.getCurPlayAudioName(sound.soundId) === sound.name;
      if (sound.isPaused && current && getIsPlay(sound.soundId)) sound.play();
    }
  }

  setVolume(volume: number): void {
    if (this.output) this.output.gain.value = volume;
  }

  removeSound(name: string): void {
    const sound = this.GetSound(name);
    if (!sound) return;
    this.soundCollection.splice(this.soundCollection.indexOf(sound), 1);
    sound.dispose();
    loader().remove(`audio/${name}`);
  }

  private soundsOf(channel: number): Sound[] {
    return this.soundCollection.filter((sound) => sound.soundId === channel);
  }

  private add(channel: number, name: string, url: string, options: SoundOptions): Sound | null {
    const context = this.engine.audioContext;
    const master = this.engine.output;
    if (!context || !master) return null;
    if (!this.output) {
      this.output = context.createGain();
      this.output.connect(master);
    }
    const sound = new Sound(name, channel, options, context, this.output);
    // Listed before loading begins, since decode hands its buffer only to a listed sound. A
    // removal in the meantime makes the late buffer drop out.
    this.soundCollection.push(sound);
    loader().load(url, () => this.decode(sound, url, context), null, false);
    return sound;
  }

  private async decode(sound: Sound, url: string, context: AudioContext): Promise<void> {
    try {
      const bytes = loader().getRes<ArrayBuffer>(url);
      if (!bytes) throw new Error("no such file");
      // decoding empties the bytes it is given
      const buffer = await context.decodeAudioData(bytes.slice(0));
      if (this.soundCollection.includes(sound)) sound.setAudioBuffer(buffer);
    } catch (failure) {
      Console.error("Error while decoding audio data for: ", sound.name, failure);
      // the next request tries again
      if (this.soundCollection.includes(sound)) this.removeSound(sound.name);
    }
  }

  private askForSound(sound: Sound): void {
    if (this.engine.state === "suspended") this.engine.unlock();
    else if (this.engine.state === "interrupted" && sound.soundId === AudioEnum.music) {
      Controller.SendName(this.engine.ononAudioLockedInterrupted, sound.name);
    }
  }
}
