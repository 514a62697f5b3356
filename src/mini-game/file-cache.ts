import { Resources, Storage } from "#engine";
import { HttpRequestItem } from "#framework";
import { type FileSystem, runtime } from "./runtime";

/** Names the file that is being written: what the game finds there at its start was cut off. */
const UNFINISHED = "fileCache.unfinished";
/** The runtime's own. */
const LOG = "miniprogramLog";

/** Keeps what has been fetched in the player's folder, under names that carry the version. */
export class FileCache {
  private readonly files: FileSystem = runtime.getFileSystemManager();
  private readonly home = runtime.env.USER_DATA_PATH;
  /** What may be kept, by logical name. */
  private cacheable: Record<string, unknown> = {};
  private readonly stored = new Set<string>();

  /** Looks at what is there, and clears what is out of date. */
  open(): void {
    try {
      this.cacheable = JSON.parse(this.files.readFileSync("resources/cache.json", "utf8"));
      const wanted = Object.keys(this.cacheable).flatMap((name) => Resources.index.entry(name) ?? []);
      const current = new Set(wanted.map((file) => new HttpRequestItem(file).cacheFileName));
      current.delete(Storage.get(UNFINISHED) ?? "");
      for (const name of this.files.readdirSync(this.home)) {
        if (current.has(name)) this.stored.add(name);
        else if (name !== LOG) this.remove(name);
      }
    } catch (failure) {
      console.warn("no file cache:", (failure as Error).message);
    }
  }

  private remove(name: string): void {
    try {
      this.files.unlinkSync(`${this.home}/${name}`);
    } catch (failure) {
      console.warn("an old file stays:", (failure as Error).message);
    }
  }

  clear(): void {
    for (const name of this.files.readdirSync(this.home)) if (name !== LOG) this.remove(name);
    this.stored.clear();
  }

  save(item: HttpRequestItem): boolean | null {
    const { file, cacheFileName: name, data } = item;
    if (!(file.name in this.cacheable)) return null;
    const isText = item.getResponseType().responseType === "text";
    Storage.set(UNFINISHED, name);
    try {
      this.files.writeFileSync(`${this.home}/${name}`, data as string, isText ? "utf8" : undefined);
      this.stored.add(name);
    } catch (failure) {
      this.stored.delete(name);
      this.remove(name);
      throw failure;
    } finally {
      Storage.remove(UNFINISHED);
    }
    return true;
  }

  /** Pictures as Base64 text; nothing when there is no copy, or none that can be read. */
  async read(item: HttpRequestItem): Promise<unknown> {
    if (!this.stored.has(item.cacheFileName)) return null;
    const { wxType, responseType } = item.getResponseType();
    const encoding = wxType === "image" ? "base64" : responseType === "text" ? "utf8" : undefined;
    return new Promise((resolve) => {
      this.files.readFile({
        filePath: `${this.home}/${item.cacheFileName}`,
        encoding,
        success: ({ data }) => resolve(data),
        fail: () => resolve(null),
      });
    });
  }
}
