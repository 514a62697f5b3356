import { instruments } from "./instruments";

/** One played note: instrument, start in seconds, pitch in hertz, length in seconds, loudness; then where the pitch ends. */
export type Note = [instrument: string, start: number, pitch: number, length: number, gain: number, slideTo?: number];

export interface Mix {
  length: number;
  rate: number;
  /** Loops end where they begin; others fade into silence. */
  loop: boolean;
  /** 0 dry to 1. */
  room: number;
}

export function play(notes: Note[], { length, rate, loop, room }: Mix): Float32Array {
  const total = Math.round(length * rate);
  const dry = new Float32Array(total);
  for (const [name, start, pitch, duration, gain, slideTo = pitch] of notes) {
    const instrument = instruments[name];
    if (!instrument) throw new Error(`Nobody plays "${name}"`);
    let at = Math.round(start * rate);
    instrument(
      (sample) => {
        if (at === total && loop) at = 0;
        if (at < total) dry[at++] += sample * gain;
      },
      rate,
      pitch,
      duration,
      slideTo,
    );
  }
  const wet = echo(dry, rate, room, loop);
  const gain = level(wet, rate, loop);
  for (let i = 0; i < total; i++) wet[i] = limit(wet[i] * gain) * (loop ? 1 : Math.min(1, (total - i) / (rate * 0.05)));
  return wet;
}

const decibels = (value: number) => 10 ** (value / 20);

/** Music lies softly under everything. Of the effects, short ones are heard all the time and stay lower. */
function level(samples: Float32Array, rate: number, loop: boolean): number {
  const window = loop ? samples.length : Math.min(samples.length, Math.round(rate * 0.3));
  let [sum, loudest] = [0, 0];
  for (let i = 0; i < samples.length; i++) {
    sum += samples[i] ** 2 - (i < window ? 0 : samples[i - window] ** 2);
    loudest = Math.max(loudest, sum);
  }
  const seconds = samples.length / rate;
  const wanted = loop ? -23 : -14 - 6 * Math.max(0, 1 - seconds / 1.2);
  return decibels(wanted) / (Math.sqrt(loudest / window) || 1);
}

/** Leaves what is below three quarters as it is and bends the peaks above, so that none is cut. */
function limit(value: number): number {
  const size = Math.abs(value);
  return size < 0.75 ? value : Math.sign(value) * (0.75 + 0.2 * Math.tanh((size - 0.75) / 0.2));
}

/** A small room of four unequal echoes; a loop runs through it twice, the first time to fill it. */
function echo(dry: Float32Array, rate: number, room: number, loop: boolean): Float32Array {
  const out = Float32Array.from(dry);
  for (const time of [0.0297, 0.0371, 0.0411, 0.1837]) {
    const line = new Float32Array(Math.round(time * rate));
    let dull = 0;
    for (let round = loop ? 0 : 1; round < 2; round++) {
      for (let i = 0, at = 0; i < dry.length; i++, at = (at + 1) % line.length) {
        const back = line[at];
        dull += (back - dull) * 0.6;
        line[at] = dry[i] + dull * 0.72;
        if (round) out[i] += back * room * 0.28;
      }
    }
  }
  return out;
}
