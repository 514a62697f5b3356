import { DirectLoginEdition } from "#boot/editions/direct-login-edition";
import { Resources, registered } from "#engine";
import { Config, HttpRequestItem, Path } from "#framework";
import { runtime } from "./runtime";

/**
 * For this cut only: logs in directly on the development server that the build names. The file cache is
 * the mini-game edition's, except that a file is known by its name with the version: short names are not unique, and a list that is
 * kept as it was at the start has files deleted twice.
 */
@registered("PlatformMinQQ")
export class PlatformMinQQ extends DirectLoginEdition {
  override readonly platformType = 4;
  override channel = "500018";
  private readonly fs = runtime.getFileSystemManager();
  private readonly home = runtime.env.USER_DATA_PATH;
  private cacheable: Record<string, unknown> = {};
  private readonly stored = new Set<string>();

  override async initUserInfo(_text: string): Promise<void> {
    const [host, port] = import.meta.env.VITE_SERVER.split(":");
    Object.assign(Config, { serverip: host, serverport: port, serverarea: "1", serverwss: false });
    Path.resPath = `http://${host}:${port}/`;
  }

  override initFileCacheList(done: () => void): void {
    try {
      this.cacheable = JSON.parse(this.fs.readFileSync("resources/cache.json", "utf8"));
      const files = Object.keys(this.cacheable).flatMap((name) => Resources.index.entry(name) ?? []);
      const current = new Set(files.map((file) => new HttpRequestItem(file).cacheFileName));
      for (const name of this.fs.readdirSync(this.home)) {
        if (current.has(name)) this.stored.add(name);
        else if (name !== "miniprogramLog") this.fs.unlinkSync(`${this.home}/${name}`);
      }
    } catch (failure) {
      console.warn("no file cache:", (failure as Error).message);
    }
    done();
  }

  override saveFile(item: HttpRequestItem): unknown {
    if (!(item.file.name in this.cacheable)) return null;
    const isText = item.getResponseType().responseType === "text";
    this.fs.writeFileSync(`${this.home}/${item.cacheFileName}`, item.data as string, isText ? "utf8" : undefined);
    this.stored.add(item.cacheFileName);
    return true;
  }

  override async getFile(item: HttpRequestItem): Promise<unknown> {
    if (!this.stored.has(item.cacheFileName)) return null;
    const { wxType, responseType } = item.getResponseType();
    // the Part has UTF-8 for all but pictures, which spoils "cfg/config.zip" and sounds
    const encoding = wxType === "image" ? "base64" : responseType === "text" ? "utf8" : undefined;
    return new Promise((resolve) => {
      this.fs.readFile({
        filePath: `${this.home}/${item.cacheFileName}`,
        encoding,
        success: ({ data }) => resolve(data),
        fail: () => resolve(null),
      });
    });
  }
}
