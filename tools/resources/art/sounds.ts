import { readFileSync } from "node:fs";
import type { Cache, Output } from "../output";
import { compose, type Song } from "./sound/compose";
import { MP3_RATE, mp3Loop } from "./sound/mp3";
import { soundFile } from "./sound/sound-file";
import { type Note, play } from "./sound/synth";

const own = (file: string) => readFileSync(new URL(file, import.meta.url), "utf8");
const read = <T>(file: string): T => JSON.parse(own(`../../../resource/audio/${file}`)) as T;

/** The code that makes the sounds belongs to what they are made from. */
const players = ["compose", "instruments", "mp3", "sound-file", "synth"].map((name) => own(`sound/${name}.ts`));

/**
 * "audio/<name>.mp3" for every name in the two lists. Effects are short and must sound at once, so they are plain
 * samples: browsers go by what a file holds, not by its ending.
 */
export async function writeSounds(out: Output, cache: Cache): Promise<void> {
  const write = async (name: string, score: unknown, perform: () => Uint8Array) => {
    await out.write(`audio/${name}.mp3`, await cache(["sound", name, score, ...players], async () => perform()));
  };
  for (const [name, notes] of Object.entries(read<Record<string, Note[]>>("effects.json"))) {
    const end = Math.max(...notes.map(([, start, , length]) => start + length));
    const mix = { length: end + 0.45, rate: 22050, loop: false, room: 0.5 };
    await write(name, notes, () => soundFile(play(notes, mix), mix.rate));
  }
  for (const [name, song] of Object.entries(read<Record<string, Song>>("music.json"))) {
    await write(name, song, () => {
      const { notes, length } = compose(song);
      return mp3Loop(play(notes, { length, rate: MP3_RATE, loop: true, room: 0.8 }));
    });
  }
}
