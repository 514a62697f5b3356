import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Player } from "./player";
import { Shelf } from "./shelf";

interface Save {
  account: string;
  isBeginner: boolean;
  parts: Record<string, object>;
}

const DELAY = 300;

/** One file for each player. */
export class Saves {
  private readonly waiting = new Map<Player, NodeJS.Timeout>();

  constructor(private readonly folder: string) {}

  /** Ids above those of computer opponents, the same for an account on every machine. */
  static uidOf(account: string): string {
    return String(3_000_000_000 + (createHash("md5").update(account).digest().readUInt32BE() % 1_000_000_000));
  }

  read(uid: string): Save | undefined {
    if (!/^\d+$/.test(uid)) return undefined;
    const file = this.file(uid);
    if (!existsSync(file)) return undefined;
    try {
      const save: Save = JSON.parse(readFileSync(file, "utf8"));
      if (typeof save.account !== "string" || typeof save.parts !== "object" || !save.parts)
        throw new TypeError("no player");
      // the names of beginners before this was written down
      return { ...save, isBeginner: save.isBeginner ?? save.account.startsWith("new") };
    } catch (error) {
      // a new player takes the name, and somebody may still mend the old one
      renameSync(file, `${file}.damaged`);
      console.error(`[game server] ${file} can't be read and is kept as ${uid}.json.damaged:`, error);
      return undefined;
    }
  }

  /** Everybody who has ever been here. */
  uids(): string[] {
    if (!existsSync(this.folder)) return [];
    return readdirSync(this.folder).flatMap((file) => /^(\d+)\.json$/.exec(file)?.[1] ?? []);
  }

  shelf<T>(kind: string): Shelf<T> {
    return new Shelf(join(this.folder, kind));
  }

  write(player: Player): void {
    if (this.waiting.has(player)) return;
    this.waiting.set(
      player,
      setTimeout(() => this.writeNow(player), DELAY),
    );
  }

  writeAll(): void {
    for (const player of [...this.waiting.keys()]) this.writeNow(player);
  }

  private writeNow(player: Player): void {
    clearTimeout(this.waiting.get(player));
    this.waiting.delete(player);
    const { account, isBeginner, uid, stored, parts } = player;
    const file = this.file(uid);
    try {
      mkdirSync(this.folder, { recursive: true });
      // a server that ends in the middle leaves the old file
      writeFileSync(`${file}.new`, JSON.stringify({ account, isBeginner, parts: { ...stored, ...parts } }));
      renameSync(`${file}.new`, file);
    } catch (error) {
      console.error(`[game server] ${account} can't be saved:`, error);
    }
  }

  private file(uid: string): string {
    return join(this.folder, `${uid}.json`);
  }
}
