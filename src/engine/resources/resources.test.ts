/*
 * Checks loading, look-up and release of resources against a replaced `fetch` that answers from a
 * table of files. Before each test the index is loaded from that table under the root `res/`;
 * afterwards the store is cleared and the adapter and globals are put back, since the tests share
 * them. Names are followed from the index through the loader to their textures, and textures until
 * their last user lets go.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { BitmapLabel } from "../components/bitmap-label";
import { Image } from "../display/image";
import { createTestStage } from "../testing";
import type { BitmapFont } from "../text/bitmap-font";
import { getAsset, setAssetAdapter } from "./asset-adapter";
import { loadIndex, loadResource } from "./loader";
import { emptyTexture } from "./picture";
import { Resources } from "./resources";
import { SpriteSheet } from "./sprite-sheet";
import { Textures } from "./textures";

const frames = {
  star: { x: 2, y: 4, w: 10, h: 8, offX: 3, offY: 1, sourceW: 20, sourceH: 12, scale9grid: "5,4,6,2" },
  moon: { x: 20, y: 0, w: 6, h: 6 },
};

/** The first bytes of a PNG tell its size. */
function png(width: number, height: number): Uint8Array<ArrayBuffer> {
  // 24 bytes reach just past the height and end before `pixelsPerUnit` would read a chunk, so
  // these pictures count one pixel per unit.
  const bytes = new Uint8Array(24);
  bytes.set([0x89, 0x50, 0x4e, 0x47]);
  const view = new DataView(bytes.buffer);
  view.setUint32(16, width);
  view.setUint32(20, height);
  return bytes;
}

/**
 * Keyed by the full address asked for, root and version included. The pictures of the sheet and
 * the font aren't in the index; the loader derives their names from those of the descriptions.
 */
const files: Record<string, unknown> = {
  "res/index.json": {
    groups: [{ name: "start", keys: "ui_sheet.json,logo" }],
    resources: [
      { name: "logo", url: "art/logo.png?v=12", type: "image" },
      { name: "digits.fnt", url: "digits.fnt", type: "font" },
      { name: "ui_sheet.json", url: "ui_sheet.json", type: "sheet", subkeys: "star,moon" },
      ...Array.from({ length: 12 }, (_, i) => ({ name: `t${i}`, url: `t${i}.txt`, type: "text" })),
    ],
  },
  "res/art/logo.png?v=12": png(30, 20),
  "res/ui_sheet.json": { frames },
  "res/ui_sheet.png": png(64, 64),
  "res/digits.fnt": { frames: { 1: { x: 0, y: 0, w: 10, h: 20 }, 2: { x: 10, y: 0, w: 10, h: 20, sourceW: 8 } } },
  "res/digits.png": png(20, 20),
};

let running = 0;
let most = 0;
const asked: string[] = [];

beforeEach(async () => {
  vi.stubGlobal("fetch", async (address: string) => {
    asked.push(address);
    most = Math.max(most, ++running);
    // Without a wait each request would end before the next begins, and `most` could not pass 1.
    await new Promise((resolve) => setTimeout(resolve, 1));
    running--;
    // An unlisted address answers with itself as text, which the `t` files rely on.
    const file = files[address] ?? address;
    const isPlain = typeof file === "string" || file instanceof Uint8Array;
    return new Response(isPlain ? (file as BodyInit) : JSON.stringify(file));
  });
  await loadIndex("res/index.json", "res/");
  // Forgets the request for the index, so that a test counts only its own.
  asked.length = 0;
});

afterEach(() => {
  Resources.clear();
  setAssetAdapter(null);
  vi.unstubAllGlobals();
});

test("the index knows names, addresses and frames", () => {
  const { index } = Resources;
  expect(index.entry("art/logo.png")?.name).toBe("logo");
  for (const name of ["star", "ui_sheet.json#star", "ui_sheet.json"]) {
    expect(index.source(name)?.name).toBe("ui_sheet.json");
  }
  // A frame leads to its sheet for loading, but is no entry itself.
  expect(index.entry("star")).toBeUndefined();
  expect(index.has("sun")).toBe(false);
  expect(index.group("start").map((entry) => entry.name)).toEqual(["ui_sheet.json", "logo"]);
});

test("frames of a sheet keep their untrimmed size and their borders", async () => {
  await loadResource("star");
  const star = Resources.getTexture("ui_sheet.json#star");
  expect(star).toBe(Resources.getTexture("star"));
  expect(star?.orig).toMatchObject({ width: 20, height: 12 });
  expect(star?.trim).toMatchObject({ x: 3, y: 1, width: 10, height: 8 });
  // The grid 5,4,6,2 is x, y, width and height within the untrimmed 20 × 12: right is 20 - 5 - 6 =
  // 9, bottom 12 - 4 - 2 = 6.
  expect(star?.defaultBorders).toEqual({ left: 5, top: 4, right: 9, bottom: 6 });
  expect(Resources.get("ui_sheet.json")).toBeInstanceOf(SpriteSheet);
  expect(Resources.getTexture("moon")?.trim).toBeFalsy();
});

test("eight downloads run at once, and requests for one name share a download", async () => {
  running = most = 0;
  const names = Array.from({ length: 12 }, (_, i) => `t${i}`);
  // 24 requests for 12 names: the second dozen joins the tasks that are still running or waiting
  // for a place.
  const texts = await Promise.all([...names, ...names].map((name) => loadResource(name)));
  expect(texts[11]).toBe("res/t11.txt");
  expect(asked).toHaveLength(12);
  expect(most).toBe(8);
});

test("a picture that is shown survives its release and goes with its last user", () => {
  createTestStage();
  const texture = emptyTexture(4, 4);
  Resources.store("logo", texture);
  const [first, second] = [new Image("logo"), new Image("logo")];
  expect(Resources.release("logo")).toBe(true);
  first.destroy();
  expect(Resources.getTexture("logo")).toBe(texture);
  second.source = null;
  expect(Textures.alive(texture)).toBe(false);
  expect(Resources.getTexture("logo")).toBeNull();
  expect(Resources.release("logo")).toBe(false);
});

test("a released sheet takes its picture and its frames along", async () => {
  await loadResource("moon");
  // Stored under a name of its own when the sheet was fetched, so its going has to be checked
  // separately.
  expect(Resources.get("ui_sheet.png")).toBeDefined();
  Resources.release("ui_sheet.json");
  for (const name of ["ui_sheet.json", "ui_sheet.png", "moon"]) expect(Resources.get(name)).toBeUndefined();
});

test("a bitmap label loads its font, whose picture lives as long as the label", async () => {
  const label = Object.assign(new BitmapLabel(), { text: "1x21", font: "digits.fnt" });
  // The font has no x, which adds no width here; 2 counts with its `sourceW` of 8 rather than its
  // 10 pixels.
  await vi.waitFor(() => expect(label.width).toBe(10 + 8 + 10), 60_000);
  const { texture } = Resources.get<BitmapFont>("digits.fnt") as BitmapFont;
  Resources.release("digits.fnt");
  Resources.release("digits.png");
  expect(Textures.alive(texture)).toBe(true);
  label.destroy();
  expect(Textures.alive(texture)).toBe(false);
});

test("pictures come from the adapter, full addresses from where they are", async () => {
  files["https://elsewhere/face.png"] = png(7, 5);
  const answer = (source: string) => new Promise((resolve) => getAsset(source, (texture) => resolve(texture?.width)));
  expect(await answer("logo")).toBe(30);
  expect(await answer("nowhere")).toBeUndefined();
  // The empty array is an answer of another kind, which `getAsset` turns into null.
  setAssetAdapter({ getAsset: (source, done) => done(source === "own" ? emptyTexture(3, 3) : [], source) });
  expect(await answer("own")).toBe(3);
  expect(await answer("logo")).toBeUndefined();
  // A full address goes past the adapter, so the one set above has no say in it.
  expect(await answer("https://elsewhere/face.png")).toBe(7);
});
