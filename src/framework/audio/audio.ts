import { Config } from "../util/config";
import { audioEngine } from "./audio-engine";
import { AudioManager } from "./audio-manager";
import { FallbackAudioManager } from "./fallback-audio-manager";
import {
  AudioEnum,
  getIsPlay,
  getVolume,
  type ISoundManager,
  type SoundOptions,
  storeSwitch,
  storeVolume,
} from "./settings";
import type { Sound } from "./sound";

export { audioEngine } from "./audio-engine";
export { AudioEnum, getIsPlay, getVolume, type SoundOptions } from "./settings";

/** Devices on which sound makes the game unusable. */
const SILENT_DEVICES = /Le |Cool/;

/** Volumes of single sounds by file name, filled from the tables at start-up. */
export const volumes = new Map<string, number>();

const closed = new Set<number>();
/** Starts the music that was asked for while the player had its channel switched off. */
const missed = new Map<number, () => void>();
let lastVolume = getVolume();

export function getManager(): ISoundManager {
  return audioEngine.canUseWebAudio ? AudioManager.Ins() : FallbackAudioManager.Ins();
}

/** Plays "audio/" + `url` in place of what the channel plays now. */
export function play(
  channel: number,
  name: string,
  url: string | null = name,
  _thisObj: unknown = null,
  options: SoundOptions = { loop: false, autoplay: true, loadTimePlay: 2000 },
): void {
  if (Config.IsAudit || closed.has(channel)) return;
  if (SILENT_DEVICES.test(globalThis.navigator?.userAgent ?? "")) return;
  if (!getIsPlay(channel)) {
    if (options.loop) missed.set(channel, () => play(channel, name, url, null, options));
    return;
  }
  const volume = volumes.get(name) ?? options.volume;
  getManager().play(channel, name, `audio/${url ?? name}`, { ...options, volume });
}

export function stop(channel: number): void {
  missed.delete(channel);
  getManager().stop(channel);
}

/** For this run only; the player's own switch is `setStorage`. */
export function close(channel: number): void {
  closed.add(channel);
  stop(channel);
}

export function open(channel: number): void {
  closed.delete(channel);
  stop(channel);
}

/** Pauses the channel and silences everything until `resume`. */
export function pause(channel: number): void {
  lastVolume = getVolume();
  getManager().setVolume(0);
  getManager().pause(channel);
}

export function resume(): void {
  getManager().setVolume(lastVolume);
  getManager().resume();
}

/** The player's switch of a channel, kept on the device. The music's silences the others with it. */
export function setStorage(channel: number, on: boolean): void {
  storeSwitch(channel, on);
  const start = missed.get(channel);
  missed.delete(channel);
  if (on) start?.();
  const switched = channel === AudioEnum.music ? { pause, resume } : getManager();
  if (on) switched.resume();
  else switched.pause(channel);
}

export function setVolume(volume: number): void {
  storeVolume(volume);
  // opening the audio graph takes a while: that waits for the first sound
  if (audioEngine.isDecided) getManager().setVolume(volume);
}

/** Unloads a sound; panels do so with their large music and voices. */
export function removeSound(name: string): void {
  getManager().removeSound(name);
}

export function GetSound(name: string): Sound | null {
  return AudioManager.Ins().GetSound(name);
}
