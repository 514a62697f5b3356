import { attempt, type ResourceEntry, type ResourceType } from "#engine";
import { Config } from "../util/config";

export type FileCall = (data: unknown, name: string) => void;

/** How the network and the editions' file stores read a kind of file. */
export interface ResponseKind {
  responseType: "text" | "arraybuffer";
  wxType: string;
  runtimeType: string;
}

const RESPONSE_KINDS: Partial<Record<ResourceType, ResponseKind>> = {
  text: { responseType: "text", wxType: "utf8", runtimeType: "utf8" },
  json: { responseType: "text", wxType: "json", runtimeType: "json" },
  sheet: { responseType: "text", wxType: "json", runtimeType: "json" },
  font: { responseType: "text", wxType: "json", runtimeType: "json" },
  image: { responseType: "arraybuffer", wxType: "image", runtimeType: "image" },
};
const BYTES: ResponseKind = { responseType: "arraybuffer", wxType: "arraybuffer", runtimeType: "arraybuffer" };

/** One download and everybody who waits for it. */
export class HttpRequestItem {
  /** The file's version tag. */
  readonly v: string | null;
  readonly fileName: string;
  /** The name under which an edition keeps a copy: it carries the version. */
  readonly cacheFileName: string;
  /** Text or bytes, as they came; the texture once a picture is read. */
  data: unknown = null;

  private readonly _callItem: { call: FileCall; thisObj: unknown }[] = [];

  constructor(readonly file: ResourceEntry) {
    const [base, ending] = file.name.slice(file.name.lastIndexOf("/") + 1).split(".");
    this.v = Config.GetQueryString2(file.url, "v");
    this.fileName = `${base}.${ending}`;
    this.cacheFileName = `${base}_${this.v}.${ending}`;
  }

  getResponseType(): ResponseKind {
    return RESPONSE_KINDS[this.file.type] ?? BYTES;
  }

  pushCall(thisObj: unknown, call: FileCall): void {
    this._callItem.push({ call, thisObj });
  }

  /** Tells everybody, the last to join first. */
  exCall(): void {
    for (const { call, thisObj } of this._callItem.reverse()) {
      // the others still wait for the same file
      attempt(() => call.call(thisObj, this.data, this.file.name));
    }
  }
}
