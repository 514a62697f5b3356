/*
 * Checks, against a fetch stub that serves two small files from memory, which address
 * getVersionFile asks for and what text it hands back for each type.
 */
import { afterEach, expect, test, vi } from "vitest";
import { Path } from "../util/path";
import { platform, setPlatform } from "../util/platform";
import { getVersionFile } from "./http-request";

const browser = platform;
/**
 * The non-ASCII character shows whether the Base64 is read back as UTF-8 rather than byte by byte.
 */
const table = Buffer.from('{"name":"灵"}').toString("base64");

afterEach(() => {
  Path.secKey = "";
  setPlatform(browser);
  vi.unstubAllGlobals();
});

test.each([
  ["", "v.json", "text", "file:///app/www/1.0.0/v.json", "{}"],
  ["k3y", "v.json", "text", "file:///app/www/k3y/v.json", "{}"],
  ["k3y", "a.json", "json", "file:///app/www/k3y/a.json", '{"name":"灵"}'],
  ["k3y", "gone.json", "json", "", null],
])("with the key %j, %s read as %s", async (key, path, type, address, content) => {
  const files: Record<string, string> = { "v.json": key ? `${key}:{}` : "{}", "a.json": `${key}:${table}` };
  const fetched = vi.fn(async (url: string) => {
    // A name that files lacks gives undefined and so a 404, which has to come back as null.
    const file = files[url.slice(url.lastIndexOf("/") + 1)];
    return new Response(file, { status: file ? 200 : 404 });
  });
  vi.stubGlobal("fetch", fetched);
  setPlatform({ ...browser, appFolder: "file:///app/www/" });
  Path.secKey = key;
  expect(await getVersionFile(path, type)).toBe(content);
  if (address) expect(fetched.mock.calls[0][0]).toBe(address);
});
