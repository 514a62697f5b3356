import {
  BitmapFont,
  type BitmapFontData,
  decodePicture,
  Http,
  type ResourceEntry,
  Resources,
  type SheetJson,
  SpriteSheet,
  type Texture,
} from "#engine";
import { Controller } from "../core/controller";
import * as Base64 from "../text/base64";
import * as Console from "../util/console";
import { Path } from "../util/path";
import { platform } from "../util/platform";
import { type FileCall, HttpRequestItem } from "./http-request-item";

/** On the bus: a file that the game can't do without is not to be had. The body is its name. */
export const FileLostEvent = "FileLostEvent";

const LIMIT = 4;
const PAUSES = [300, 1000, 2000];

/** The room that talks to the server knows when it is out of reach for a while: downloads go on trying then. */
export const outage = { isOn: (): boolean => false };

/** Names of files whose copy in the edition's keeping has turned out to be damaged. */
export const damagedCopies = new Set<string>();

/** Everything that is asked for and not there yet, by name. */
const items = new Map<string, HttpRequestItem>();
const waiting: HttpRequestItem[] = [];
let running = 0;

/** Fetches a file of the resource set, stores what it holds and calls back with it. Same files share one download. */
export function Load(file: ResourceEntry, callback: FileCall, thisObj?: unknown): void {
  let item = items.get(file.name);
  if (!item) {
    item = new HttpRequestItem(file);
    items.set(file.name, item);
    waiting.push(item);
  }
  item.pushCall(thisObj, callback);
  startWaiting();
}

function startWaiting(): void {
  while (running < LIMIT && waiting.length) run(waiting.shift() as HttpRequestItem);
}

async function run(item: HttpRequestItem): Promise<void> {
  running++;
  let isArriving = true;
  // the next file may come while this one is decoded
  const arrived = () => {
    if (isArriving) running--;
    isArriving = false;
    startWaiting();
  };
  const content = await fetchContent(item, arrived);
  arrived();

  const object = content === undefined ? undefined : await complete(item.file, content);
  items.delete(item.file.name);
  if (object !== undefined) Resources.store(item.file.name, object);
  else if (content !== undefined || canDoWithout(item.file)) item.data = null;
  else return Controller.SendName(FileLostEvent, item.file.name);
  item.exCall();
}

/** Nothing once all tries have failed. */
async function fetchContent(item: HttpRequestItem, arrived: () => void): Promise<unknown> {
  const { name, type } = item.file;
  // many groups share pictures: another copy would only fill the video memory
  const shared = type === "image" && Resources.getTexture(name);
  if (shared) {
    item.data = shared;
    return shared;
  }
  for (let failures = 0; ; ) {
    const copy: unknown = damagedCopies.has(name) ? null : (item.file.content ?? (await packagedCopy(item)));
    try {
      item.data = copy || (await download(item));
      arrived();
      return await read(item);
    } catch (failure) {
      if (copy) damagedCopies.add(name);
      failures = outage.isOn() ? 0 : failures + 1;
      if (failures > PAUSES.length) {
        console.error("加载错误:", name, (failure as Error).message);
        return undefined;
      }
      Console.log("尝试重新加载:", name);
      const pause = PAUSES[(failures || PAUSES.length) - 1];
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
}

async function packagedCopy(item: HttpRequestItem): Promise<unknown> {
  try {
    return await platform.getFile(item);
  } catch {
    return null;
  }
}

async function download(item: HttpRequestItem): Promise<unknown> {
  const address = (item.file.root ?? "") + item.file.url;
  item.data = await (item.getResponseType().responseType === "text" ? Http.get(address) : Http.binary(address));
  try {
    await platform.saveFile(item);
  } catch (failure) {
    Console.error("no copy kept of", item.file.name, failure);
  }
  return item.data;
}

async function read(item: HttpRequestItem): Promise<unknown> {
  switch (item.file.type) {
    case "image":
      item.data = await decodePicture(item.data as ArrayBuffer | string);
      return item.data;
    case "json":
    case "sheet":
    case "font":
      return JSON.parse(item.data as string);
    default:
      return item.data;
  }
}

/** Sheets and bitmap fonts lie over a picture of the same name; without it there is nothing to show. */
async function complete(file: ResourceEntry, content: unknown): Promise<unknown> {
  if (file.type !== "sheet" && file.type !== "font") return content;
  const picture = await pictureOf(file);
  if (!picture) return undefined;
  return file.type === "sheet"
    ? new SpriteSheet(picture, content as SheetJson)
    : new BitmapFont(picture, content as BitmapFontData);
}

function pictureOf(file: ResourceEntry): Promise<Texture | null> | Texture {
  const name = file.name.replace(/\.(json|fnt)$/, ".png");
  const entry = Resources.index.entry(name) ?? { name, url: name, type: "image", root: file.root };
  return (
    Resources.getTexture(name) ?? new Promise((resolve) => Load(entry, (picture) => resolve(picture as Texture | null)))
  );
}

/** The game goes on without a picture or a sound. */
function canDoWithout({ type, name }: ResourceEntry): boolean {
  return type === "image" || type === "sound" || name.endsWith(".mp3");
}

const BASE64_TYPES = ["json", "sheet", "font", "xml"];

/** A file packaged inside the native app; null when there is none. */
export async function getVersionFile(
  path: string,
  type: string,
  responseType: "text" | "arraybuffer" = "text",
): Promise<string | ArrayBuffer | null> {
  const key = Path.secKey;
  const folder = key && key !== "NewStrategy" ? key : "1.0.0";
  const content = await readBesidePage(`${platform.appFolder ?? ""}${folder}/${path}`, responseType);
  if (typeof content !== "string") return content;
  const text = key && content.startsWith(key) ? content.slice(key.length + 1) : content;
  return BASE64_TYPES.includes(type) ? Base64.decode(text) : text;
}

/** Older apps open their page as a file: then `fetch` refuses the files beside it, and this kind of request reads them. */
function readBesidePage(address: string, responseType: "text" | "arraybuffer"): Promise<string | ArrayBuffer | null> {
  return new Promise((resolve) => {
    const request = new XMLHttpRequest();
    request.open("GET", address);
    request.responseType = responseType;
    // a file has no status
    request.onload = () => resolve([0, 200].includes(request.status) ? request.response : null);
    request.onerror = () => resolve(null);
    request.send();
  });
}
