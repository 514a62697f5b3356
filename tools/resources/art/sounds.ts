import { readFileSync } from "node:fs";
import type { Cache, Output } from "../output";
import { compose, type Song } from "./sound/compose";
import { soundFile } from "./sound/sound-file";
import { type Mix, type Note, play } from "./sound/synth";

const own = (file: string) => readFileSync(new URL(file, import.meta.url), "utf8");
const read = <T>(file: string): T => JSON.parse(own(`../../../resource/audio/${file}`)) as T;

/** The code that makes the sounds belongs to what they are made from. */
const players = ["compose", "instruments", "sound-file", "synth"].map((name) => own(`sound/${name}.ts`));

/** "audio/<name>.mp3" for every name in the two lists; the ending is the one the game asks for. */
export async function writeSounds(out: Output, cache: Cache): Promise<void> {
  const write = async (name: string, score: unknown, perform: () => [Note[], Mix]) => {
    const data = await cache(["sound", name, score, ...players], async () => {
      const [notes, mix] = perform();
      return soundFile(play(notes, mix), mix.rate);
    });
    await out.write(`audio/${name}.mp3`, data);
  };
  for (const [name, notes] of Object.entries(read<Record<string, Note[]>>("effects.json"))) {
    const end = Math.max(...notes.map(([, start, , length]) => start + length));
    await write(name, notes, () => [notes, { length: end + 0.45, rate: 22050, loop: false, room: 0.5 }]);
  }
  for (const [name, song] of Object.entries(read<Record<string, Song>>("music.json"))) {
    await write(name, song, () => {
      const { notes, length } = compose(song);
      return [notes, { length, rate: 22050, loop: true, room: 0.8 }];
    });
  }
}
