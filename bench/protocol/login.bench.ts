/*
 * Compares the project's own message codec with protobufjs on four large messages. Each message is
 * encoded once by the own codec, and both sides then read those same bytes. Reading and writing
 * are timed separately, in turns, and the library's best time becomes the base of the own one, so
 * the limit of 1.3 is a ratio and no number of milliseconds.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import protobuf from "protobufjs";
import { messageType } from "#protocol";
import type { Bench } from "../run";

/** The large messages that a player far into the game gets at login. */
const login: Record<string, object> = {
  DseStorageList: { items: many(300, (i) => ({ tid: 1000 + i, amount: i * 7 })) },
  DseAllSpiritInfo: {
    soldiers: many(120, (i) => ({
      tid: 30000 + i * 10,
      maxhp: 182340 + i,
      attack: 20345,
      defence: 9120,
      speed: 310,
      level: 80,
      reformed: 3,
      breakthrough: 5,
      upgraded: 2,
      power: 1234567,
      skin_unlocked: [30000 + i, 30001 + i],
      star: 4,
    })),
  },
  DseAllEquipmentInfo: {
    infos: many(400, (i) => ({ oid: `90017${i}`, tid: 500 + i, enhanceLevel: 60, refineLevle: 4, prop_value: 1800 })),
  },
  DseStageInfo: {
    type: 1,
    allchapter: many(20, (chapter) => ({
      chapterid: chapter,
      scenelist: many(5, (scene) => ({
        sceneid: scene,
        scenestar: 12,
        stagelist: many(6, (stage) => ({ stageid: chapter * 10000 + scene * 100 + stage, star: 3, todaytimes: 0 })),
      })),
    })),
  },
};

/** The codec against the library alone, which compiles its code at run time and so can't go into a mini-game. */
const bench: Bench = async () => {
  const folder = join(import.meta.dirname, "../../src/protocol/schema");
  // All schema files go into one root, so that a type can refer to one from another file and
  // lookupType finds them all.
  const root = new protobuf.Root();
  for (const file of readdirSync(folder)) {
    // Without keepCase the library would turn a field such as skin_unlocked into skinUnlocked.
    protobuf.parse(readFileSync(join(folder, file), "utf8"), root, { keepCase: true });
  }

  const cases = Object.entries(login).map(([name, fields]) => {
    const own = messageType(name);
    if (!own) throw new Error(`no message type ${name}`);
    const library = root.lookupType(name);
    const bytes = new Uint8Array(own.encode(fields).finish());
    // Both messages are decoded here, ahead of the timing, so that the write runs measure encoding
    // alone. Each codec writes the message object that it made itself.
    return { own, library, bytes, ownMessage: own.decode(bytes), libraryMessage: library.decode(bytes) };
  });
  // The four names follow the order of the runs, since `fastest` returns its times by index.
  // Whoever moves a run has to move its name too.
  const [read, libraryRead, write, libraryWrite] = fastest([
    () => cases.map(({ own, bytes }) => own.decode(bytes)),
    () => cases.map(({ library, bytes }) => library.decode(bytes)),
    () => cases.map(({ own, ownMessage }) => own.encode(ownMessage).finish()),
    () => cases.map(({ library, libraryMessage }) => library.encode(libraryMessage).finish()),
  ]);
  // Total of the four encoded messages in kB, for the row's name only.
  const size = Math.round(cases.reduce((sum, { bytes }) => sum + bytes.length, 0) / 1024);
  return [
    { name: `messages: read ${size} kB at login`, value: read, base: libraryRead, limit: 1.3 },
    { name: "messages: write the same", value: write, base: libraryWrite, limit: 1.3 },
  ];
};

export default bench;

/** Best time of each, taken in turns so that a busy machine disturbs all alike. */
function fastest(runs: (() => unknown)[]): number[] {
  // Infinity lets the first round replace it, whatever that round takes.
  const best = runs.map(() => Number.POSITIVE_INFINITY);
  for (let round = 0; round < 1000; round++) {
    for (const [index, run] of runs.entries()) {
      const start = performance.now();
      run();
      // The smallest time is kept because a disturbance can only make a run longer. A mean would
      // carry each pause of the machine along.
      best[index] = Math.min(best[index], performance.now() - start);
    }
  }
  return best;
}

/**
 * Has to stay a function declaration: `login` calls it further up while the module is still
 * loading, where a const would not be ready yet. Indexes start at 0, so the last stage above is
 * chapter 19, scene 4, stage 5, with the id 190405.
 */
function many<T>(count: number, make: (index: number) => T): T[] {
  return Array.from({ length: count }, (_, index) => make(index));
}
