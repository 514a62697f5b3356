/*
 * Reads the built resource files and checks that no string in the start skins names a frame or
 * skin that arrives later. It needs a finished build, and the working directory must be the one
 * that holds `build`.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import type { resourceIndex } from "./index-file";

const read = (name: string) => JSON.parse(readFileSync(`build/resource/${name}`, "utf8"));

test("what is seen before the features are there needs nothing that comes with them", () => {
  const { skins } = read("default.thm.json");
  const { groups, resources }: ReturnType<typeof resourceIndex> = read("default.res.json");
  const late = new Set(groups.find(({ name }) => name === "common")?.keys);
  const lateFrames = resources.filter(({ name }) => late.has(name)).flatMap(({ subkeys = [] }) => subkeys);
  const lateSkins = Object.keys(read("skins.json").skins);
  // a part's own name is no skin
  const named = new Set(JSON.stringify(skins).match(/(?<=(?<!"id"):")[\w/.]+(?=")/g));
  // These two guard the last check, which would also pass on empty lists.
  expect(Object.keys(skins)).toContain("ui_login");
  expect(lateSkins).toContain("ui_mail_main");
  expect([...lateFrames, ...lateSkins].filter((name) => named.has(name))).toEqual([]);
});
