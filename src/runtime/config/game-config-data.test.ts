/*
 * Loads small archives into a fresh GameConfigData and checks its lookups, its warnings and what
 * it does with damaged files. An archive goes in through the resource store, as the loader would
 * leave it, and init unpacks it into tables. Warnings are collected from the console, because
 * searches report a miss there instead of throwing. The tables mix numbers and texts on purpose,
 * as lookups treat 3 and "3" as equal.
 */
import { strToU8, Zip, ZipDeflate, zipSync } from "fflate";
import { beforeEach, expect, test, vi } from "vitest";
import { Resources } from "#engine";
import { audio } from "#framework";
import { texts } from "../language";
import { shown, useTestDialogs } from "../testing/dialogs";
import { GameConfigData } from "./game-config-data";

const shop = { name: "shop" };
/**
 * JavaScript lists whole-number keys in ascending order before other keys, whatever order they are
 * written in. So "2" comes before "10", and x comes last.
 */
const tables = {
  shop: {
    "10": { id: 10, type: "3", panel: ["a", 1], price: 5 },
    "2": { id: 2, type: 3, panel: ["a"], price: "5" },
    x: { id: 99, type: 4, panel: "a,1", price: 7 },
  },
  audio_volume: { 1: { Audio_name: "main.mp3", Audio_volume: 0.4 } },
};

let data: GameConfigData;
let warnings: string[];

function loadArchive(content: Uint8Array): Promise<void> {
  // The copy has a buffer of exactly these bytes; the buffer behind a view may be larger, and init
  // reads all of it.
  Resources.store("cfg/config.zip", content.slice().buffer);
  return data.init();
}

beforeEach(async () => {
  vi.restoreAllMocks();
  vi.spyOn(console, "log").mockReturnValue();
  warnings = [];
  vi.spyOn(console, "warn").mockImplementation((text) => warnings.push(text));
  data = new GameConfigData();
  await loadArchive(zipSync({ "allcfg.json": strToU8(JSON.stringify(tables)) }));
});

test("reads the archive and lets it go", () => {
  expect(data.getValue(shop, 10)).toEqual(tables.shop[10]);
  expect(audio.volumes.get("main.mp3")).toBe(0.4);
  expect(Resources.get("cfg/config.zip")).toBeUndefined();
});

test("rows come in the order of their ids, in one shared list", () => {
  expect(data.getTableArray(shop).map((row) => row.id)).toEqual([2, 10, 99]);
  // The list is built once and kept until addConfig replaces the table, so callers must copy it
  // before sorting.
  expect(data.getTableArray(shop)).toBe(data.getTableArray(shop));
});

test.each<[field: string, value: unknown, ids: number[]]>([
  ["type", 3, [2, 10]],
  ["type", "3", [2, 10]],
  ["price", "7", [99]],
  ["panel", ["a"], [2]],
  ["panel", ["a", "1"], [10]],
  ["type", 5, []],
])("finds rows whose %s is %j", (field, value, ids) => {
  const [first] = ids;
  expect(data.containsValueByKey(shop, field, value)).toBe(first !== undefined);
  // Must come before the next search: asking whether a row exists is silent, while getValueByKey
  // warns when it finds none.
  expect(warnings).toEqual([]);
  expect(data.getValueByKey(shop, field, value)?.id).toBe(first);
  // Lists are left out here: getValueByKeys compares with ==, which holds two separate lists to be
  // different, while getValueByKey compares their texts.
  if (!Array.isArray(value)) expect(data.getValueByKeys(shop, field, value).map((row) => row.id)).toEqual(ids);
  const warning = `warning:shop,key=${field},value=${value},data = null`;
  expect(warnings).toEqual(ids.length ? [] : [warning, warning]);
});

test("what was found by one column is no answer for another", () => {
  // The row found is remembered along with its column. Without the column, the next search for 5
  // would be answered with this row, although no type is 5.
  expect(data.getValueByKey(shop, "price", 5)?.id).toBe(2);
  expect(data.containsValueByKey(shop, "type", 5)).toBe(false);
});

test("a missing row is nothing special, a missing table is reported", () => {
  expect([data.getValue(shop, 3), data.contains(shop, 3), warnings]).toEqual([undefined, false, []]);
  const none = { name: "none" };
  expect([data.getValue(none, 3), data.getTableArray(none), data.getTableArray(none)]).toEqual([undefined, [], []]);
  // The second getTableArray adds no warning, since the empty list of the first call is kept.
  expect(warnings).toEqual(["warning:none:id=3,data = null", "warning:none,data = null"]);
});

const json = strToU8('{"shop":{"1":{"id":1}}}');

// Both cases rely on the list at the archive's end. The first needs the offset of a file that
// isn't at the start and holds plain bytes; the second has no sizes in front of its data.
test.each([
  [
    "that lie unpacked behind another file",
    zipSync({ "notes.txt": json.slice(9), "allcfg.json": [json, { level: 0 }] }),
  ],
  ["whose size stands behind them", streamed(json)],
])("reads tables %s", async (_, archive) => {
  await loadArchive(archive);
  expect(data.getTableArray(shop)).toEqual([{ id: 1 }]);
});

/** An archive as packers write it that can't go back to a file's beginning. */
function streamed(content: Uint8Array): Uint8Array {
  const chunks: Uint8Array[] = [];
  const zip = new Zip((_, chunk) => chunks.push(chunk));
  const file = new ZipDeflate("allcfg.json");
  zip.add(file);
  // The true marks the last piece, after which the packer writes the sizes behind the data.
  file.push(content, true);
  zip.end();
  return Uint8Array.from(Buffer.concat(chunks));
}

test("a damaged archive is fetched anew", async () => {
  const name = "cfg/config.zip";
  Resources.index.add({ name, url: name, type: "bin" });
  vi.stubGlobal(
    "fetch",
    async () => new Response(zipSync({ "allcfg.json": strToU8('{"shop":{"1":{"id":1}}}') }).slice()),
  );
  // Three bytes are too short for an archive's end record, so reading fails, and init loads the
  // file again through the stubbed fetch.
  await loadArchive(Uint8Array.of(1, 2, 3));
  expect(data.getTableArray(shop)).toEqual([{ id: 1 }]);
  Resources.clear();
});

test("a damaged archive that stays so ends in the closing dialog", async () => {
  useTestDialogs();
  // Without common texts the closing dialog would fall back to the browser's alert, and no
  // question would be shown.
  texts.language = { common: { confirm_damaged: "damaged", confirm_yes: "", confirm_no: "" } };
  // The error is thrown on after the dialog has opened, so whoever awaits init doesn't go on
  // without tables.
  await expect(loadArchive(Uint8Array.of(1, 2, 3))).rejects.toThrow();
  expect(shown.question).toMatchObject({ text: "damaged", isNotice: true });
});
