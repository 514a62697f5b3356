import { createHash, randomUUID } from "node:crypto";
import { existsSync } from "node:fs";
import { mkdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";

export interface FileOptions {
  /** Kind of the index entry when the name's ending does not tell it: "sheet". */
  type?: string;
  /** Frames of a sheet. */
  subkeys?: string[];
  /** Groups of the resource index that load the file: "loading", "preload", "init", "common" or a feature's name. */
  groups?: string[];
}

export interface WrittenFile extends FileOptions {
  path: string;
  hash: string;
  /** What the step that wrote it was made from. */
  step?: string;
}

/** What a slow step made, kept by the hash of everything it was made from. */
export type Cache = (inputs: unknown, make: () => Promise<Uint8Array>) => Promise<Uint8Array>;

function hashOf(data: unknown): string {
  const bytes = typeof data === "string" || data instanceof Uint8Array ? data : JSON.stringify(data);
  return createHash("sha1").update(bytes).digest("hex").slice(0, 16);
}

export function createCache(folder: string): Cache {
  /** What is being made: the same thing under two names is made once. */
  const coming = new Map<string, Promise<Uint8Array>>();
  const find = async (file: string, make: () => Promise<Uint8Array>) => {
    const kept = await readFile(file).catch(() => undefined);
    if (kept) return kept;
    const data = await make();
    await replaceFile(file, data);
    return data;
  };
  return (inputs, make) => {
    const file = join(folder, hashOf(inputs));
    const data = coming.get(file) ?? find(file, make).finally(() => coming.delete(file));
    coming.set(file, data);
    return data;
  };
}

/** Writes beside the target first: others may build or read at the same time. */
export async function replaceFile(target: string, data: string | Uint8Array): Promise<void> {
  await mkdir(dirname(target), { recursive: true });
  const draft = `${target}.${randomUUID()}`;
  await writeFile(draft, data);
  await rename(draft, target);
}

export async function writeIfChanged(target: string, text: string): Promise<void> {
  if ((await readFile(target, "utf8").catch(() => "")) !== text) await replaceFile(target, text);
}

/** The resource folder that the client is given. A file is named by its logical path: "assets/common/card.png". */
export class Output {
  readonly files = new Map<string, WrittenFile>();
  private readonly frames = new Set<string>();

  constructor(
    readonly folder: string,
    /** Files of the build before this one; what has the same hash is not written again. */
    private readonly before: ReadonlyMap<string, WrittenFile> = new Map(),
  ) {}

  /** Whether the name is there, as a file or as a frame in a sheet. */
  has(path: string): boolean {
    return this.files.has(path) || this.frames.has(path);
  }

  private add(file: WrittenFile): void {
    this.files.set(file.path, file);
    for (const frame of file.subkeys ?? []) this.frames.add(frame);
  }

  async write(path: string, data: string | Uint8Array, options: FileOptions = {}): Promise<void> {
    const hash = hashOf(data);
    if (this.files.has(path) && this.files.get(path)?.hash !== hash) throw new Error(`${path} is made twice`);
    this.add({ path, hash, ...options });
    const target = join(this.folder, path);
    if (this.before.get(path)?.hash === hash && existsSync(target)) return;
    await replaceFile(target, data);
  }

  /** A slow step whose sources are as they were keeps its files. Those written earlier count as a source. */
  async step(sources: unknown, make: () => Promise<void>): Promise<void> {
    const earlier = new Set(this.files.keys());
    const step = hashOf([sources, [...earlier].sort()]);
    const kept = [...this.before.values()].filter((file) => file.step === step);
    if (kept.length && kept.every(({ path }) => existsSync(join(this.folder, path)))) {
      for (const file of kept) this.add(file);
      return;
    }
    await make();
    for (const file of this.files.values()) if (!earlier.has(file.path)) file.step = step;
  }

  async removeOld(): Promise<void> {
    const old = [...this.before.keys()].filter((path) => !this.files.has(path));
    await Promise.all(old.map((path) => rm(join(this.folder, path), { force: true })));
  }
}
