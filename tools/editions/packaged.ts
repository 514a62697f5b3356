import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import md5 from "blueimp-md5";

interface Entry {
  name: string;
  url: string;
  type: string;
}

const BASE64 = ["json", "sheet", "font", "xml", "image"];

/** Writes the resources as an app carries them: one folder, "v.json", and a file for each content. */
export function packageFiles(resource: string, out: string, key = "", wanted = (_name: string) => true): number {
  const folder = join(out, key && key !== "NewStrategy" ? key : "1.0.0");
  mkdirSync(folder, { recursive: true });
  const { resources } = JSON.parse(readFileSync(join(resource, "default.res.json"), "utf8")) as { resources: Entry[] };
  const map: Record<string, { f: string; p: string; v: string; e: string }> = {};
  const written = new Map<string, string>();
  let bytes = 0;
  for (const { name, url, type } of resources) {
    if (!wanted(name)) continue;
    const v = url.slice(url.indexOf("?v=") + 3);
    const dot = name.lastIndexOf(".");
    map[name] = { f: name, p: `${name.slice(0, dot)}_${v}${name.slice(dot)}`, v, e: name.slice(dot + 1) };
    const content = stored(readFileSync(join(resource, name)), name, type, key);
    const file = key ? md5(v + key) : v;
    const before = written.get(file);
    // names are short hashes of the contents
    if (before !== undefined && before !== content.toString("latin1")) throw new Error(`${name}: ${file} is taken`);
    if (before !== undefined) continue;
    written.set(file, content.toString("latin1"));
    writeFileSync(join(folder, file), content);
    bytes += content.length;
  }
  writeFileSync(join(folder, "v.json"), stored(Buffer.from(JSON.stringify(map)), "v.json", "text", key));
  return bytes;
}

function stored(content: Buffer, name: string, type: string, key: string): Buffer {
  if (name.endsWith(".mp3") || type === "bin") return content;
  const text = BASE64.includes(type) || name.endsWith(".plist") ? content.toString("base64") : content.toString();
  return Buffer.from(key ? `${key}|${text}` : text);
}
