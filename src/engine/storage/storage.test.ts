/*
 * Takes Storage through a browser store that works, then is full, then is missing, using a fake
 * localStorage over a Map.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Storage } from "./storage";

afterEach(() => vi.unstubAllGlobals());

test("texts last for the run where the browser refuses to keep them", () => {
  const kept = new Map([["old", "1"]]);
  let full = false;
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem(key: string, value: string) {
      if (full) throw new Error("QuotaExceededError");
      kept.set(key, value);
    },
    removeItem: (key: string) => kept.delete(key),
  });
  expect([Storage.get("old"), Storage.get("new"), Storage.set("new", "2")]).toEqual(["1", null, true]);
  full = true;
  // setItem throws, so the text goes to memory, which get reads before the "1" still in the store.
  expect(Storage.set("old", "3")).toBe(false);
  expect(Storage.get("old")).toBe("3");
  full = false;
  // A write that succeeds drops the copy in memory, so both reads give "4".
  Storage.set("old", "4");
  expect([Storage.get("old"), kept.get("old")]).toEqual(["4", "4"]);
  Storage.remove("old");
  expect(Storage.get("old")).toBeNull();

  vi.stubGlobal("localStorage", undefined);
  Storage.set("old", "5");
  expect(Storage.get("old")).toBe("5");
  Storage.remove("old");
});
