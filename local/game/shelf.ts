import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";

const MOST = 300;

/** Things that nobody changes any more, such as old fights: a file for each, and the oldest make room for new ones. */
export class Shelf<T> {
  private readonly ids: string[];

  constructor(private readonly folder: string) {
    mkdirSync(folder, { recursive: true });
    const age = new Map(readdirSync(folder).map((file) => [file, statSync(join(folder, file)).mtimeMs]));
    this.ids = [...age.keys()].sort((a, b) => (age.get(a) ?? 0) - (age.get(b) ?? 0)).map((file) => file.slice(0, -5));
  }

  has(id: string): boolean {
    return /^\w+$/.test(id) && existsSync(this.file(id));
  }

  get(id: string): T | undefined {
    return this.has(id) ? JSON.parse(readFileSync(this.file(id), "utf8")) : undefined;
  }

  put(id: string, thing: T): void {
    if (!this.has(id)) this.ids.push(id);
    writeFileSync(this.file(id), JSON.stringify(thing));
    for (const old of this.ids.splice(0, this.ids.length - MOST)) rmSync(this.file(old), { force: true });
  }

  private file(id: string): string {
    return join(this.folder, `${id}.json`);
  }
}
