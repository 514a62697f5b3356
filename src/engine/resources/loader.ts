import type { Texture } from "pixi.js";
import { Http } from "../net/http";
import { BitmapFont, type BitmapFontData } from "../text/bitmap-font";
import { decodePicture } from "./picture";
import type { ResourceEntry, ResourceIndexJson } from "./resource-index";
import { Resources } from "./resources";
import { type SheetJson, SpriteSheet } from "./sprite-sheet";

const LIMIT = 8;

const running = new Map<string, Promise<unknown>>();
const waiting: (() => void)[] = [];
let busy = 0;

/** Runs a download as soon as one of the places is free. */
async function queued<T>(download: () => Promise<T>): Promise<T> {
  if (busy < LIMIT) busy++;
  else await new Promise<void>((resolve) => waiting.push(resolve));
  try {
    return await download();
  } finally {
    const next = waiting.shift();
    if (next) next();
    else busy--;
  }
}

/** Stores what comes under the name; whoever asks for the same name meanwhile joins. */
function once<T>(name: string, load: () => Promise<T>): Promise<T> {
  const loaded = Resources.get<T>(name);
  if (loaded !== undefined) return Promise.resolve(loaded);
  let task = running.get(name) as Promise<T> | undefined;
  if (!task) {
    task = load()
      .then((object) => {
        Resources.store(name, object);
        return object;
      })
      .finally(() => running.delete(name));
    running.set(name, task);
  }
  return task;
}

const picture = (address: string) => queued(async () => decodePicture(await Http.binary(address)));

/** The picture of a sheet or a font lies beside its description. */
function pictureBeside(entry: ResourceEntry, ending: string): Promise<Texture> {
  const name = entry.name.replace(ending, "png");
  const own = Resources.index.entry(name) ?? { name, url: name, root: entry.root };
  return once(name, () => picture((own.root ?? "") + own.url));
}

async function fetchEntry(entry: ResourceEntry): Promise<unknown> {
  const address = (entry.root ?? "") + entry.url;
  switch (entry.type) {
    case "image":
      return picture(address);
    case "sheet": {
      const json = await queued(() => Http.json<SheetJson>(address));
      return new SpriteSheet(await pictureBeside(entry, "json"), json);
    }
    case "font": {
      const json = await queued(() => Http.json<BitmapFontData>(address));
      return new BitmapFont(await pictureBeside(entry, "fnt"), json);
    }
    case "json":
      return queued(() => Http.json(address));
    case "text":
    case "xml":
      return queued(() => Http.get(address));
    default:
      return queued(() => Http.binary(address));
  }
}

/** Adds an index file to what is known. */
export async function loadIndex(address: string, root = ""): Promise<void> {
  Resources.index.read(await queued(() => Http.json<ResourceIndexJson>(address)), root);
}

/** Loads one entry of the index. Serves the start, before the game's own downloader takes over. */
export async function loadResource<T = unknown>(name: string): Promise<T> {
  const entry = Resources.index.source(name);
  if (!entry) throw new Error(`Unknown resource: ${name}`);
  await once(entry.name, () => fetchEntry(entry));
  return Resources.get(name) as T;
}

/** A picture by its full address, such as a portrait kept elsewhere. */
export function loadPicture(address: string): Promise<Texture> {
  return once(address, () => picture(address));
}
