import { Storage } from "#engine";

/** The channels. Each plays one sound at a time. */
export const AudioEnum = { music: 1, effect: 2, other: 3 } as const;

export interface SoundOptions {
  loop?: boolean;
  autoplay?: boolean;
  /** A sound that isn't ready after this many ms comes too late and isn't played. */
  loadTimePlay?: number;
  volume?: number;
  playbackRate?: number;
}

export const DEFAULT_VOLUME = 0.7;

/** What `fw.audio` needs to play: the browser's audio graph, or its media elements where there is none. */
export interface ISoundManager {
  play(channel: number, name: string, url: string, options: SoundOptions): void;
  stop(channel: number): void;
  pause(channel: number): void;
  resume(): void;
  setVolume(volume: number): void;
  removeSound(name: string): void;
}

const VOLUME = "AudioManager";
const switchKey = (channel: number) => `AudioManager.audio${channel}`;

/** The player's switch of a channel, kept on the device. */
export function getIsPlay(channel: number): boolean {
  const kept = Storage.get(switchKey(channel));
  if (kept === null) storeSwitch(channel, true);
  return kept !== "false";
}

export function storeSwitch(channel: number, on: boolean): void {
  Storage.set(switchKey(channel), String(on));
}

/** Read as a whole number; silence and nothing count as full. */
export function getVolume(): number {
  return Number.parseInt(Storage.get(VOLUME) ?? "", 10) || 1;
}

export function storeVolume(volume: number): void {
  Storage.set(VOLUME, String(volume));
}
