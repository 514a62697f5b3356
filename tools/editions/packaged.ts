import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { packagedName } from "../../src/boot/editions/packaged-name";

export interface ResourceIndex {
  groups: { name: string; keys: string[] }[];
  resources: { name: string; url: string; type: string }[];
}

const BASE64 = ["json", "sheet", "font", "xml", "image"];

/**
 * Writes these groups as an app carries them: one folder, with "v.json" and a file for each content. An app that will be
 * reviewed has some of them twice, as it goes on after the review.
 */
export function packageFiles(
  resource: string,
  out: string,
  wanted: readonly string[],
  key = "",
  isForReview = false,
): void {
  const folder = join(out, key && key !== "NewStrategy" ? key : "1.0.0");
  mkdirSync(folder, { recursive: true });
  const { groups, resources }: ResourceIndex = JSON.parse(readFileSync(join(resource, "default.res.json"), "utf8"));
  const names = new Set(groups.filter(({ name }) => wanted.includes(name)).flatMap(({ keys }) => keys));
  const list: Record<string, { f: string; p: string; v: string; e: string }> = {};
  const written = new Map<string, Buffer>();
  for (const { name, url, type } of resources) {
    if (!names.has(name)) continue;
    const v = url.slice(url.indexOf("?v=") + 3);
    const dot = name.lastIndexOf(".");
    list[name] = { f: name, p: `${name.slice(0, dot)}_${v}${name.slice(dot)}`, v, e: name.slice(dot + 1) };
    const shortName = name.slice(name.lastIndexOf("/") + 1);
    const content = stored(readFileSync(join(resource, name)), name, type, key);
    for (const file of new Set([false, isForReview].map((review) => packagedName(shortName, v, key, review)))) {
      // names are short hashes of the contents
      if (written.get(file)?.equals(content) === false) throw new Error(`${name}: ${file} is taken`);
      written.set(file, content);
      writeFileSync(join(folder, file), content);
    }
  }
  writeFileSync(join(folder, "v.json"), stored(Buffer.from(JSON.stringify(list)), "v.json", "text", key));
}

function stored(content: Buffer, name: string, type: string, key: string): Buffer {
  if (name.endsWith(".mp3") || type === "bin") return content;
  const text = BASE64.includes(type) || name.endsWith(".plist") ? content.toString("base64") : content.toString();
  return Buffer.from(key ? `${key}|${text}` : text);
}
