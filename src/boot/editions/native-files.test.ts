/*
 * Checks in memory that text written through the file plugin's callbacks can be read back under
 * the same name, and that an unknown name gives null. One map from whole path to Blob plays the
 * device, and stubbed globals lead the tested functions to it. Those look the globals up only when
 * called, so stubbing after the imports is early enough.
 */
import { expect, test, vi } from "vitest";
import { readNativeFile, writeNativeFile } from "./native-files";
import { PlatformRuntimeManager } from "./runtime-manager";

/** The device's files by their whole names, as the shell's plugin shows them. */
function shellWith(files: Map<string, Blob>) {
  // An entry is nothing but a path: a folder's ends in a slash, so "cache/" and "a.b" make
  // "cache/a.b/", and "note.txt" is simply appended to that.
  const entry = (path: string) => ({
    getDirectory: (name: string, _: object, found: (folder: object) => void) => found(entry(`${path + name}/`)),
    getFile(name: string, { create }: { create: boolean }, found: (file: object) => void, failed: () => void) {
      if (create || files.has(path + name)) found(entry(path + name));
      else failed();
    },
    file: (found: (file?: Blob) => void) => found(files.get(path)),
    createWriter(ready: (writer: object) => void) {
      const write = (data: Blob) => {
        files.set(path, data);
        // Looked up on the writer at this moment, so the handler that the tested code has put
        // there runs, not the empty one.
        writer.onwriteend();
      };
      const writer = { write, onwriteend() {} };
      ready(writer);
    },
  });
  return (address: string, found: (folder: object) => void) => found(entry(address));
}

test("what an app has written is read under the same name", async () => {
  const files = new Map<string, Blob>();
  vi.stubGlobal("cordova", { file: { cacheDirectory: "cache/" } });
  vi.stubGlobal("resolveLocalFileSystemURL", shellWith(files));
  vi.stubGlobal(
    "FileReader",
    class {
      result = "";
      onloadend() {}
      async readAsText(file: Blob) {
        this.result = await file.text();
        this.onloadend();
      }
    },
  );
  PlatformRuntimeManager.AppPackageName = "a.b";
  expect(await writeNativeFile("灯", "note.txt")).toBe("note.txt");
  expect([...files.keys()]).toEqual(["cache/a.b/note.txt"]);
  expect(await readNativeFile("note.txt", "text")).toBe("灯");
  expect(await readNativeFile("other.txt", "text")).toBe(null);
});
