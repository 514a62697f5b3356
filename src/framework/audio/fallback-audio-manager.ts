/*
 * Keeps one media element for each sound name and steers it by two things: whether the sound is
 * wanted and whether enough of it has loaded. Requests, resuming and the end of loading all go
 * through start, which plays only if both hold. Stopping withdraws the wish, while pausing leaves
 * it, so that resume can pick the sound up again.
 */
import { Clock, Resources, registered } from "#engine";
import { DEFAULT_VOLUME, getIsPlay, type ISoundManager, type SoundOptions } from "./settings";

interface AudioItem {
  name: string;
  channel: number;
  element: HTMLAudioElement;
  options: SoundOptions;
  requested: number;
  wanted: boolean;
}

/** Plays through media elements where the browser has no audio graph. */
@registered("fw.audio.FallbackAudioManager", "fw.audio.ISoundManager")
export class FallbackAudioManager implements ISoundManager {
  private static instance?: FallbackAudioManager;

  private readonly items = new Map<string, AudioItem>();
  private volume = 1;

  static Ins(): FallbackAudioManager {
    FallbackAudioManager.instance ??= new FallbackAudioManager();
    return FallbackAudioManager.instance;
  }

  constructor() {
    // browsers refuse to play before the first touch
    globalThis.addEventListener?.("pointerup", () => this.resume(), { capture: true, once: true });
  }

  play(channel: number, name: string, url: string, options: SoundOptions): void {
    // Has to come before the new request is noted, as it also clears `wanted` on the requested
    // sound if that is in this channel. The channel falls silent even if the file turns out to be
    // unknown.
    this.stop(channel);
    const file = Resources.index.entry(url);
    if (!file || typeof Audio === "undefined") return;
    let item = this.items.get(name);
    if (!item) {
      item = this.load(name, (file.root ?? "") + file.url);
      this.items.set(name, item);
    }
    // A reused sound moves to the requesting channel, and its time limit counts from this request.
    Object.assign(item, { channel, options, requested: Clock.now(), wanted: true });
    item.element.loop = options.loop ?? false;
    item.element.currentTime = 0;
    this.start(item);
  }

  stop(channel: number): void {
    for (const item of this.items.values()) {
      if (item.channel !== channel) continue;
      item.wanted = false;
      item.element.pause();
    }
  }

  pause(channel: number): void {
    for (const item of this.items.values()) if (item.channel === channel) item.element.pause();
  }

  resume(): void {
    for (const item of this.items.values()) if (getIsPlay(item.channel)) this.start(item);
  }

  setVolume(volume: number): void {
    this.volume = volume;
    for (const item of this.items.values()) this.applyVolume(item);
  }

  removeSound(name: string): void {
    const item = this.items.get(name);
    item?.element.pause();
    this.items.delete(name);
  }

  private load(name: string, address: string): AudioItem {
    const element = new Audio(address);
    const item: AudioItem = { name, channel: 0, element, options: {}, requested: 0, wanted: false };
    const loaded = () => {
      // what comes too late is played at the next request
      if (Clock.now() - item.requested > (item.options.loadTimePlay ?? 500)) item.wanted = false;
      this.start(item);
    };
    element.addEventListener("canplaythrough", loaded, { once: true });
    element.addEventListener("ended", () => {
      // Otherwise the next resume would play a finished effect again. A looping element doesn't
      // fire this event.
      item.wanted = false;
    });
    element.preload = "auto";
    element.load();
    return item;
  }

  private start(item: AudioItem): void {
    // If data is still lacking, the canplaythrough listener calls here again.
    if (!item.wanted || item.element.readyState < item.element.HAVE_ENOUGH_DATA) return;
    this.applyVolume(item);
    // a refusal before the first touch is made up for there
    item.element.play().catch(() => {});
  }

  private applyVolume(item: AudioItem): void {
    // Media elements accept only 0 to 1, so the product has to stay in that range.
    item.element.volume = (item.options.volume ?? DEFAULT_VOLUME) * this.volume;
  }
}
