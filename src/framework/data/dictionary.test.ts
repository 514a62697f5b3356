/*
 * Pins down the order and the return values of `Dictionary`. One table runs a single change on a
 * fresh three-key map and compares its result and the key list; the tests below it cover the
 * walking order, positions outside the map and keys such as `__proto__`.
 */
import { expect, test, vi } from "vitest";
import { Dictionary } from "./dictionary";

/**
 * With 101 before 3, insertion order and rising number order differ, so a mix-up of the two shows.
 */
const filled = () => {
  const map = new Dictionary<string>();
  for (const key of [101, "b", 3]) map.push(key, `v${key}`);
  return map;
};

test.each<[name: string, change: (map: Dictionary<string>) => unknown, result: unknown, keys: unknown[]]>([
  ["a new key goes to the end", (map) => map.push(7, "v7"), "v7", [101, "b", 3, 7]],
  ["a present key keeps its place and gives the old value", (map) => map.push("101", "new"), "v101", [101, "b", 3]],
  ["to the front", (map) => map.unshift(7, "v7"), "v7", [7, 101, "b", 3]],
  ["splice moves a present key", (map) => map.splice(0, 3, "new"), "new", [3, 101, "b"]],
  ["splice past the end", (map) => map.splice(9, 7, "v7"), "v7", [101, "b", 3, 7]],
  ["a negative index only removes", (map) => map.splice(-1, "b", "new"), null, [101, 3]],
  ["a number is found by its text", (map) => map.remove("3"), "v3", [101, "b"]],
  ["from the front", (map) => map.shift(), "v101", ["b", 3]],
  ["from the end", (map) => map.pop(), "v3", [101, "b"]],
])("%s", (_, change, result, keys) => {
  const map = filled();
  expect(change(map)).toBe(result);
  expect(map.keys()).toEqual(keys);
  expect(map.toArray()).toHaveLength(keys.length);
});

test("values are walked by rising number, keys and arrays in order of insertion", () => {
  const map = filled();
  const values: string[] = [];
  map.forEachValue((value) => values.push(value));
  // `Object.values` gives the whole-number keys first, 3 then 101, and "b" last.
  expect(values).toEqual(["v3", "v101", "vb"]);
  expect(map.toArray()).toEqual(["v101", "vb", "v3"]);
});

test("positions outside the map give null, and a negative one is reported", () => {
  const report = vi.spyOn(console, "log").mockImplementation(() => {});
  const map = filled();
  // Index 3 equals the length and gives null silently; -1 also logs, hence the single report.
  expect([map.getIndexValue(1), map.getIndexValue(3), map.getIndexValue(-1)]).toEqual(["vb", null, null]);
  expect(report).toHaveBeenCalledOnce();
});

test("names of the language itself are ordinary keys", () => {
  const map = new Dictionary<string>();
  expect(map.containsKey("constructor")).toBe(false);
  // An ordinary object would take this name for its prototype; the store has none.
  map.push("__proto__", "value");
  expect(map.getValue("__proto__")).toBe("value");
});
