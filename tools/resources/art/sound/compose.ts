import type { Note } from "./synth";

export interface Song {
  /** Beats a minute. */
  tempo: number;
  /** Beats in a bar. */
  meter: 3 | 4;
  /** The tonic, in semitones from a' (440 Hz). */
  key: number;
  minor: boolean;
  lead: string;
  /** Takes over where a part is heard again, and in the second part. */
  second: string;
  style: keyof typeof styles;
  /** The parts in the order in which they are played. */
  form: string;
  parts: Record<string, Part>;
}

export interface Part {
  /**
   * Numbered notation, a text for each line: 1 is the tonic, a comma puts a note an octave lower and a ' higher,
   * each - makes it an eighth longer, 0 is a rest and | a bar line.
   */
  melody: string[];
  /** The chord of each bar, by the degree that it stands on. */
  chords: number[];
}

const SCALES = { major: [0, 2, 4, 5, 7, 9, 11], minor: [0, 2, 3, 5, 7, 8, 10] };

/** Strings fade at once, so they begin louder than what is blown. */
const PRESENCE: Record<string, number> = { lute: 2.1, zither: 2.1, voice: 0.9 };

const hertz = (semitones: number) => 440 * 2 ** (semitones / 12);

interface Tone {
  /** In eighths from the beginning of the part. */
  at: number;
  length: number;
  /** 1 to 7, and on in the next octave; 0 rests. */
  degree: number;
}

export function readMelody(lines: string[], eighths: number): Tone[] {
  const tones: Tone[] = [];
  let at = 0;
  for (const bar of lines.join("|").split("|")) {
    const end = at + eighths;
    for (const [, digit, octave, more] of bar.matchAll(/([0-7])([,']*)(-*)/g)) {
      const shift = [...octave].reduce((sum, mark) => sum + (mark === "'" ? 7 : -7), 0);
      const length = 1 + more.length;
      tones.push({ at, length, degree: digit === "0" ? 0 : Number(digit) + shift });
      at += length;
    }
    if (at !== end) throw new Error(`The bar "${bar.trim()}" has ${eighths - end + at} eighths in place of ${eighths}`);
  }
  return tones;
}

interface Bar {
  /** Seconds. */
  start: number;
  eighth: number;
  /** Pitch of a step of the chord, 0 its root in the bass, 3 the root an octave higher. */
  chord(step: number): number;
  /** From the beginning of the part. */
  index: number;
  /** The part is heard again: play a little more. */
  again: boolean;
}

const pluck = (bar: Bar, steps: number[], gain: number): Note[] =>
  steps.map((step, i) => [
    "zither",
    bar.start + i * bar.eighth + (i % 3) * 0.006,
    bar.chord(step),
    bar.eighth * 1.5,
    gain * (i % 4 ? 0.75 : 1),
  ]);

/** Two voices that are a little apart sound warm. */
const pad = (bar: Bar, eighths: number, gain: number): Note[] =>
  [3, 4, 5].flatMap((step): Note[] => {
    const length = eighths * bar.eighth * 0.96;
    return [0.9985, 1.0015].map((drift) => ["pad", bar.start, bar.chord(step) * drift, length, gain / 2]);
  });

/** How the accompaniment goes, bar by bar. */
const styles = {
  /** Broken chords under a slow tune. */
  evening: (bar: Bar): Note[] => [
    ["bass", bar.start, bar.chord(0), bar.eighth * 5, 0.42],
    ["bass", bar.start + bar.eighth * 6, bar.chord(2), bar.eighth * 1.6, 0.22],
    ...pad(bar, 8, 0.17),
    ...pluck(bar, bar.again ? [3, 5, 6, 7, 8, 7, 6, 5] : [3, 5, 6, 7, 6, 5, 4, 5], 0.17),
    ...(bar.index % 4 === 3 ? ([["bell", bar.start + bar.eighth * 4, bar.chord(9), 0.4, 0.07]] as Note[]) : []),
  ],
  /** Steps and off-beats: people who have somewhere to go. */
  market: (bar) => [
    ...[0, 4].map((at): Note => ["bass", bar.start + at * bar.eighth, bar.chord(at ? 2 : 0), bar.eighth * 1.5, 0.42]),
    ...[1, 3, 5, 7].flatMap((at): Note[] =>
      [4, 5, 6].map((step) => ["zither", bar.start + at * bar.eighth + step * 0.004, bar.chord(step), 0.12, 0.12]),
    ),
    ...pad(bar, 8, 0.08),
    ["taiko", bar.start, 82, 0.12, 0.3],
    ["wood", bar.start + bar.eighth * 2, 700, 0.04, 0.13],
    ["wood", bar.start + bar.eighth * 6, 700, 0.04, 0.13],
    ["wood", bar.start + bar.eighth * 7, 880, 0.03, 0.08],
    ...[1, 3, 5, 7].map((at): Note => ["shaker", bar.start + at * bar.eighth, 900, 0.03, 0.05]),
  ],
  /** A boat on long waves, three beats to the bar. */
  sail: (bar) => [
    ["bass", bar.start, bar.chord(0), bar.eighth * 4, 0.42],
    ...pad(bar, 6, 0.17),
    ...pluck(bar, bar.again ? [3, 5, 7, 8, 7, 5] : [3, 5, 6, 7, 6, 5], 0.17),
    ["shaker", bar.start + bar.eighth * 2, 700, 0.05, 0.05],
    ["shaker", bar.start + bar.eighth * 4, 700, 0.05, 0.05],
    ...(bar.index % 8 === 7 ? ([["bell", bar.start + bar.eighth * 2, bar.chord(9), 0.5, 0.08]] as Note[]) : []),
  ],
  /** Drums that push on, and a bass that doesn't let go. */
  battle: (bar) => [
    ...[0, 1, 2, 3, 4, 5, 6, 7].map(
      (at): Note => [
        "bass",
        bar.start + at * bar.eighth,
        bar.chord(at === 3 || at === 6 ? 2 : 0),
        bar.eighth * 0.7,
        at % 4 ? 0.3 : 0.45,
      ],
    ),
    ...[0, 3, 6].flatMap((at): Note[] =>
      [3, 4, 5].map((step) => ["lute", bar.start + at * bar.eighth, bar.chord(step), bar.eighth, 0.13]),
    ),
    ...pad(bar, 8, 0.1),
    ...[0, 3, 4, 6].map(
      (at): Note => ["taiko", bar.start + at * bar.eighth, at % 4 ? 92 : 66, 0.2, at % 4 ? 0.26 : 0.46],
    ),
    ...[2, 6].map((at): Note => ["drum", bar.start + at * bar.eighth, 190, 0.05, 0.22]),
    ...[0, 1, 2, 3, 4, 5, 6, 7].map(
      (at): Note => ["shaker", bar.start + at * bar.eighth, 900, 0.03, at % 2 ? 0.1 : 0.05],
    ),
    ...(bar.index % 4 === 3
      ? [4, 5, 6, 6.5, 7, 7.5].map(
          (at, i): Note => ["drum", bar.start + at * bar.eighth, 170 - i * 12, 0.08, 0.2 + i * 0.04],
        )
      : []),
  ],
  /** Hardly anything: a low drum far away, and bells. */
  legend: (bar) => [
    ["bass", bar.start, bar.chord(0), bar.eighth * 7, 0.38],
    ...pad(bar, 8, 0.24),
    ["taiko", bar.start, 58, 0.4, bar.index % 2 ? 0.16 : 0.34],
    ...[2, 5].map((at, i): Note => ["zither", bar.start + at * bar.eighth, bar.chord(5 + i * 2), bar.eighth * 3, 0.15]),
    ...(bar.index % 2 ? ([["bell", bar.start + bar.eighth * 4, bar.chord(8), 0.8, 0.09]] as Note[]) : []),
  ],
} satisfies Record<string, (bar: Bar) => Note[]>;

/** Arranges a tune with its chords for the small band. */
export function compose(song: Song): { notes: Note[]; length: number } {
  const { tempo, meter, key, minor, form, parts } = song;
  const eighth = 30 / tempo;
  const perBar = meter * 2;
  const scale = SCALES[minor ? "minor" : "major"];
  const pitch = (degree: number) => {
    const step = degree - 1;
    return hertz(key + scale[((step % 7) + 7) % 7] + 12 * Math.floor(step / 7));
  };
  const notes: Note[] = [];
  const heard = new Set<string>();
  let start = 0;
  for (const name of form) {
    const { melody, chords } = parts[name];
    const again = heard.has(name);
    heard.add(name);
    chords.forEach((degree, index) => {
      const chord = (step: number) => pitch(degree - 14 + [0, 2, 4][step % 3] + 7 * Math.floor(step / 3));
      notes.push(...styles[song.style]({ start: start + index * perBar * eighth, eighth, chord, index, again }));
    });
    const lead = again || name !== form[0] ? song.second : song.lead;
    const tones = readMelody(melody, perBar);
    for (const { at, length, degree } of tones) {
      if (!degree) continue;
      // Nobody plays quite even: the beat is a little louder, long notes breathe.
      const loud = (0.34 + (at % perBar ? 0 : 0.05) + (length > 3 ? 0.03 : 0)) * (PRESENCE[lead] ?? 1);
      const when = start + at * eighth;
      // A lute holds a long note by plucking it again and again.
      const strokes = lead === "lute" && length > 2 ? length * 2 : 1;
      for (let i = 0; i < strokes; i++)
        notes.push([
          lead,
          when + (i * eighth) / 2,
          pitch(degree),
          (length / strokes) * eighth * 0.92,
          i ? loud * 0.6 : loud,
        ]);
      if (again && length > 1) notes.push(["flute", when, pitch(degree - 2), length * eighth * 0.9, 0.12]);
    }
    const total = tones.reduce((sum, { length }) => sum + length, 0);
    if (total !== chords.length * perBar)
      throw new Error(`Part ${name} has ${total / perBar} bars and ${chords.length} chords`);
    start += total * eighth;
  }
  return { notes, length: start };
}
