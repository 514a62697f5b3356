/*
 * Reads and writes files in a folder of the device's cache that bears the app's package name. Both
 * exported functions go through openFile, which first finds that folder and then the file in it.
 * The plugin's pairs of callbacks are wrapped in promises along the way, so a failure at any step
 * lands in one catch and comes out as null.
 */
import { PlatformRuntimeManager } from "./runtime-manager";

/** What the shell's file plugin gives: entries of folders and files. */
interface Entry {
  getDirectory(name: string, options: { create: boolean }, found: (folder: Entry) => void, failed: Failed): void;
  getFile(name: string, options: { create: boolean }, found: (file: Entry) => void, failed: Failed): void;
  file(found: (file: Blob) => void, failed: Failed): void;
  createWriter(ready: (writer: Writer) => void, failed: Failed): void;
}
interface Writer {
  onwriteend(): void;
  onerror(error: unknown): void;
  write(data: Blob): void;
}
type Failed = (error: unknown) => void;

const shell = globalThis as unknown as {
  cordova?: { file: { cacheDirectory: string | null } };
  resolveLocalFileSystemURL(address: string, found: (folder: Entry) => void, failed: Failed): void;
};

/** The app's own folder in the device's cache. */
async function ownFolder(): Promise<Entry> {
  // In a plain browser there is no cordova, so the address is undefined and the error below makes
  // reads and writes end in null.
  const address = shell.cordova?.file.cacheDirectory;
  if (!address) throw new Error("the device has no cache for apps");
  const cache = await new Promise<Entry>((found, failed) => shell.resolveLocalFileSystemURL(address, found, failed));
  const { AppPackageName } = PlatformRuntimeManager;
  // Create is set for readers too: the first access makes the folder, whichever kind it is. The
  // package name is read on each call, so it must be set before the first one.
  return new Promise((found, failed) => cache.getDirectory(AppPackageName, { create: true }, found, failed));
}

const openFile = async (name: string, create: boolean): Promise<Entry> => {
  const folder = await ownFolder();
  return new Promise((found, failed) => folder.getFile(name, { create }, found, failed));
};

/** Nothing when there is no such file. */
export async function readNativeFile(name: string, type: string): Promise<string | ArrayBuffer | null> {
  try {
    const entry = await openFile(name, false);
    const file = await new Promise<Blob>((found, failed) => entry.file(found, failed));
    return await new Promise((resolve, reject) => {
      const reader = new FileReader();
      // This event also follows a failed read, but the error event comes first and has then
      // already rejected the promise, so the late resolve changes nothing.
      reader.onloadend = () => resolve(reader.result);
      reader.onerror = reject;
      if (type === "arraybuffer") reader.readAsArrayBuffer(file);
      else reader.readAsText(file);
    });
  } catch {
    return null;
  }
}

/** Gives the name of the file, or nothing when it couldn't be written. */
export async function writeNativeFile(data: BlobPart | null, name: string): Promise<string | null> {
  // An empty string counts as no data too, and no file is created for it; an empty buffer is an
  // object and passes.
  if (!data) return null;
  try {
    const entry = await openFile(name, true);
    const writer = await new Promise<Writer>((ready, failed) => entry.createWriter(ready, failed));
    await new Promise<void>((written, failed) => {
      // The handlers have to be on the writer before the write begins. Whichever is called first
      // settles the promise.
      Object.assign(writer, { onwriteend: written, onerror: failed }).write(new Blob([data]));
    });
    return name;
  } catch (failure) {
    console.warn("Failed file write:", name, failure);
    return null;
  }
}
