import { Storage } from "#engine";
import { platform } from "../util/platform";

/** The current user's own keys on this device. */
const own = (key: string) => `${platform.uid}.${key}`;

export function getItem(key: string): string | null {
  return Storage.get(own(key));
}

export function setItem(key: string, value: string): boolean {
  return Storage.set(own(key), value);
}

export function removeItem(key: string): void {
  Storage.remove(own(key));
}

/** Empties the whole storage, other users' and the device's own keys too. */
export function clear(): void {
  Storage.clear();
}
