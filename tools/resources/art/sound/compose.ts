import type { Note } from "./synth";

export interface Song {
  /** Beats a minute. */
  tempo: number;
  /** Lowest note of the melody's scale, in semitones from a' (440 Hz). */
  key: number;
  minor: boolean;
  seed: number;
  lead: string;
  /** Share of the melody's places that are played. */
  density: number;
  drums: "none" | "soft" | "battle";
}

const MAJOR = [0, 2, 4, 7, 9];
const MINOR = [0, 3, 5, 7, 10];
/** Bass notes of four bars, in semitones, for the parts A and B. */
const CHORDS = {
  major: [
    [0, 9, 5, 7],
    [5, 7, 4, 9],
  ],
  minor: [
    [0, 8, 3, 10],
    [5, 3, 8, 10],
  ],
};
const FORM = "AABA";
const RHYTHMS = [
  [0, 1, 2, 3],
  [0, 1.5, 2, 3],
  [0, 0.5, 1, 2],
  [0, 2, 2.5, 3],
  [0, 1, 2],
  [0, 1.5, 3],
];

const hertz = (semitones: number) => 440 * 2 ** (semitones / 12);

/** Sixteen bars in the form AABA over a pentatonic scale. */
export function compose({ tempo, key, minor, seed, lead, density, drums }: Song): { notes: Note[]; length: number } {
  let state = seed * 2741 + 17;
  const roll = () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
  const beat = 60 / tempo;
  const bar = beat * 4;
  const scale = minor ? MINOR : MAJOR;
  const step = (degree: number) => key + scale[((degree % 5) + 5) % 5] + 12 * Math.floor(degree / 5);

  const phrase = () => {
    let degree = 5 + Math.floor(roll() * 3);
    return Array.from({ length: 4 }, (_, measure) =>
      RHYTHMS[Math.floor(roll() * RHYTHMS.length)].map((at, i) => {
        degree += Math.round((roll() - 0.5) * 4);
        degree = Math.max(3, Math.min(11, degree));
        // Phrases come to rest on the first or third note of the scale.
        if (measure === 3 && i === 0) degree = roll() < 0.6 ? 5 : 7;
        return { at, degree, played: i === 0 || roll() < density };
      }),
    );
  };
  const phrases: Record<string, ReturnType<typeof phrase>> = { A: phrase(), B: phrase() };

  const notes: Note[] = [];
  for (const [part, name] of [...FORM].entries()) {
    const chords = CHORDS[minor ? "minor" : "major"][name === "A" ? 0 : 1];
    for (let measure = 0; measure < 4; measure++) {
      const start = (part * 4 + measure) * bar;
      const root = key - 24 + chords[measure];
      const third = minor ? [0, 7, 12, 15] : [0, 7, 12, 16];
      notes.push(["bass", start, hertz(root), beat * 2, 0.5], ["bass", start + beat * 2.5, hertz(root + 7), beat, 0.3]);
      notes.push(["pad", start, hertz(root + 12), bar * 0.9, 0.22], ["pad", start, hertz(root + 19), bar * 0.9, 0.16]);
      for (let i = 0; i < 8; i++)
        notes.push([
          "zither",
          start + i * beat * 0.5 + roll() * 0.012,
          hertz(root + 12 + third[[0, 1, 2, 3, 2, 1, 2, 1][i]]),
          beat * 0.4,
          i % 4 ? 0.14 : 0.2,
        ]);
      const line = phrases[name][measure];
      for (const [i, { at, degree, played }] of line.entries()) {
        if (!played) continue;
        const until = line[i + 1]?.at ?? 4;
        notes.push([lead, start + at * beat, hertz(step(degree)), (until - at) * beat * 0.85, 0.36]);
        if (part === 3 && i === 0) notes.push(["bell", start + at * beat, hertz(step(degree) + 12), 0.2, 0.1]);
      }
      if (drums === "soft") {
        notes.push(
          ["taiko", start, 74, 0.2, 0.4],
          ["wood", start + beat * 2, 620, 0.05, 0.14],
          ["wood", start + beat * 3.5, 780, 0.05, 0.1],
        );
      } else if (drums === "battle") {
        for (const at of [0, 0.75, 1.5, 2, 3, 3.5])
          notes.push(["taiko", start + at * beat, at % 2 ? 96 : 70, 0.2, at % 1 ? 0.45 : 0.75]);
        for (let i = 0; i < 8; i++) notes.push(["shaker", start + i * beat * 0.5, 900, 0.03, i % 2 ? 0.2 : 0.09]);
        if (measure === 3)
          for (let i = 0; i < 4; i++) notes.push(["drum", start + (3 + i * 0.25) * beat, 150 - i * 14, 0.1, 0.4]);
      }
    }
  }
  return { notes, length: bar * 16 };
}
