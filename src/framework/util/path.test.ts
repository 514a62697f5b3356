/*
 * Checks how resource addresses are built and taken apart, how query values are read, and what the
 * debug log prints.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Config } from "./config";
import * as Console from "./console";
import { Path } from "./path";

afterEach(() => {
  vi.unstubAllGlobals();
  // `Config` is shared by the whole module, and the log test switches debug mode off.
  Config.IsDebug = true;
});

test("addresses carry the root, the skins' folder and the build's version", () => {
  vi.stubGlobal("gameVersion", "123");
  expect(Path._getUrlVer("default.res.json")).toBe("resource/default.res.json?v=1.0.123");
  vi.stubGlobal("gameResource", "res2");
  // A version longer than ten characters is used as it is; "123" above gets "1.0." in front.
  vi.stubGlobal("gameVersion", "10000100001");
  expect(Path._getUrlVer("ui_main.exml")).toBe("res2/skins/ui_main.exml?v=10000100001");
});

test.each([
  ["bg_main_5f3a9c.jpg", { name: "bg_main.jpg", v: "5f3a9c", ext: "jpg" }],
  ["a_null.png", { name: "a.png", v: null, ext: "png" }],
])("getPathInfo(%s)", (file, info) => {
  expect(Path.getPathInfo(file)).toEqual(info);
});

// A name must match from the start of its pair, so "xy=1" isn't taken for y. The value is all that
// follows the first "=", which keeps the padding of "YQ==".
test.each([
  ["y=2&x=1", "2"],
  ["xy=1&y=a%20b", "a b"],
  ["y=", ""],
  ["y=YQ==", "YQ=="],
  ["x=1", null],
])("y in ?%s", (query, value) => {
  expect(Config.GetQueryString2(`http://host/?${query}`, "y")).toBe(value);
});

test("the log writes its lines in debug mode only", () => {
  const lines = vi.spyOn(console, "log").mockImplementation(() => {});
  Console.log("open scene:", "main", 5);
  Console.log(null);
  Console.log(5);
  Config.IsDebug = false;
  Console.log("silent");
  expect(lines.mock.calls.flat()).toEqual(["TAMSK open scene:,main,5", "TAMSK null ", "TAMSK 5,"]);
});
