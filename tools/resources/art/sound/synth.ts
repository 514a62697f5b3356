/** One played note: instrument, start in seconds, pitch in hertz, length in seconds, loudness; then where the pitch ends. */
export type Note = [instrument: string, start: number, pitch: number, length: number, gain: number, slideTo?: number];

/** Writes into a ring, so that what rings on at the end is heard at the start of the next round. */
type Player = (at: (sample: number) => void, rate: number, pitch: number, length: number, slideTo: number) => void;

function noise(seed: number): () => number {
  let state = (Math.round(seed) || 1) * 16807;
  return () => {
    state = (state * 48271) % 2147483647;
    return (state / 2147483647) * 2 - 1;
  };
}

/** A string: a burst of noise that runs round a delay line and loses its edge. */
function string(brightness: number, sustain: number): Player {
  return (put, rate, pitch, length) => {
    // The average of two neighbours comes half a sample early; an all-pass filter delays by what is missing.
    const period = rate / pitch + 0.5;
    const line = new Float32Array(Math.max(2, Math.floor(period - 0.1)));
    const rest = period - line.length;
    const tune = (1 - rest) / (1 + rest);
    const hiss = noise(pitch);
    let smooth = 0;
    for (let i = 0; i < line.length; i++) {
      smooth += (hiss() - smooth) * brightness;
      line[i] = smooth;
    }
    // The middle would never fade.
    const middle = line.reduce((sum, value) => sum + value, 0) / line.length;
    for (let i = 0; i < line.length; i++) line[i] -= middle;
    const total = Math.round(rate * (length + sustain));
    const loss = 0.5 ** (1 / (pitch * sustain * 0.6));
    let [before, delayed] = [0, 0];
    for (let i = 0, at = 0; i < total; i++) {
      const next = (at + 1) % line.length;
      const value = (line[at] + line[next]) * 0.5 * loss;
      delayed = tune * (value - delayed) + before;
      before = value;
      line[at] = delayed;
      at = next;
      put(delayed * 1.6 * Math.min(1, (total - i) / 400));
    }
  };
}

const TABLE = 2048;

/** Sine partials: [ratio, loudness, decay]. Those without decay are whole multiples and read from a table. */
function partials(parts: [number, number, number][], attack: number, release: number, vibrato = 0, breath = 0): Player {
  const steady = new Float32Array(TABLE);
  for (const [ratio, gain, decay] of parts) {
    if (!decay) for (let i = 0; i < TABLE; i++) steady[i] += Math.sin((i / TABLE) * Math.PI * 2 * ratio) * gain;
  }
  const fading = parts.filter(([, , decay]) => decay);
  return (put, rate, pitch, length, slideTo) => {
    const total = Math.round(rate * (length + release));
    const hiss = noise(pitch + 7);
    let phase = 0;
    let air = 0;
    for (let i = 0; i < total; i++) {
      const time = i / rate;
      const wobble = vibrato ? 1 + vibrato * Math.min(1, time * 3) * Math.sin(time * 32) : 1;
      phase += ((pitch + (slideTo - pitch) * Math.min(1, time / length)) * wobble) / rate;
      let value = steady[((phase % 1) * TABLE) | 0];
      for (const [ratio, gain, decay] of fading)
        value += Math.sin(phase * ratio * Math.PI * 2) * gain * Math.exp(-time * decay);
      if (breath) {
        air += (hiss() - air) * 0.35;
        value += air * breath;
      }
      put(value * Math.min(1, time / attack) * (time < length ? 1 : Math.max(0, 1 - (time - length) / release)));
    }
  };
}

/** A skin with a falling pitch and some noise of the stick. */
function drum(bend: number, decay: number, stick: number): Player {
  return (put, rate, pitch, length) => {
    const total = Math.round(rate * (length + 0.3));
    const hiss = noise(pitch * 3);
    let phase = 0;
    let dull = 0;
    for (let i = 0; i < total; i++) {
      const time = i / rate;
      phase += (pitch * (1 + bend * Math.exp(-time * 28)) * Math.PI * 2) / rate;
      dull += (hiss() - dull) * 0.5;
      put(
        (Math.sin(phase) * Math.exp(-time * decay) + dull * stick * Math.exp(-time * decay * 5)) *
          Math.min(1, (total - i) / 200),
      );
    }
  };
}

/** Air that rushes past: noise through a moving band. */
const rush: Player = (put, rate, pitch, length, slideTo) => {
  const total = Math.round(rate * length);
  const hiss = noise(pitch);
  let [low, band] = [0, 0];
  for (let i = 0; i < total; i++) {
    const t = i / total;
    const cutoff = 2 * Math.sin((Math.PI * Math.min(rate / 6.5, pitch + (slideTo - pitch) * t)) / rate);
    low += cutoff * band;
    band += cutoff * (hiss() - low - 0.45 * band);
    put(band * Math.sin(Math.PI * t) ** 1.4 * 0.8);
  }
};

const instruments: Record<string, Player> = {
  zither: string(0.55, 1.3),
  lute: string(0.8, 0.5),
  bass: string(0.2, 0.9),
  flute: partials(
    [
      [1, 0.62, 0],
      [2, 0.16, 0],
      [3, 0.06, 0],
    ],
    0.05,
    0.14,
    0.006,
    0.05,
  ),
  voice: partials(
    [
      [1, 0.5, 0],
      [2, 0.34, 0],
      [3, 0.16, 0],
      [4, 0.08, 0],
    ],
    0.02,
    0.08,
    0.014,
    0.04,
  ),
  pad: partials(
    [
      [1, 0.34, 0],
      [2, 0.14, 0],
      [3, 0.05, 0],
    ],
    0.5,
    0.9,
  ),
  bell: partials(
    [
      [1, 0.5, 2.6],
      [2.76, 0.22, 4.5],
      [5.4, 0.1, 8],
      [0.5, 0.12, 2],
    ],
    0.002,
    1.2,
  ),
  chime: partials(
    [
      [1, 0.45, 5],
      [2, 0.2, 7],
      [4.1, 0.14, 12],
    ],
    0.002,
    0.5,
  ),
  drum: drum(1.1, 9, 0.5),
  taiko: drum(0.7, 5, 0.35),
  wood: drum(0.25, 42, 0.35),
  shaker: drum(0, 60, 1.6),
  rush,
};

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

/** A sound file of one byte a sample, companded: every browser plays it, whatever its name ends in. */
export function soundFile(samples: Float32Array, rate: number): Buffer {
  const head = Buffer.alloc(58);
  head.write("RIFF", 0, "latin1");
  head.writeUInt32LE(50 + samples.length + (samples.length % 2), 4);
  head.write("WAVEfmt ", 8, "latin1");
  head.writeUInt32LE(18, 16);
  head.writeUInt16LE(7, 20); // mu-law
  head.writeUInt16LE(1, 22);
  head.writeUInt32LE(rate, 24);
  head.writeUInt32LE(rate, 28);
  head.writeUInt16LE(1, 32);
  head.writeUInt16LE(8, 34);
  head.write("fact", 38, "latin1");
  head.writeUInt32LE(4, 42);
  head.writeUInt32LE(samples.length, 46);
  head.write("data", 50, "latin1");
  head.writeUInt32LE(samples.length, 54);
  const body = Buffer.alloc(samples.length + (samples.length % 2), 0xff);
  // What rounding took from one sample goes to the next: the hiss moves up, where it is hardly heard.
  let error = 0;
  for (let i = 0; i < samples.length; i++) {
    const wanted = samples[i] + error;
    body[i] = compand(wanted);
    error = (wanted - expand(body[i])) * 0.85;
  }
  return Buffer.concat([head, body]);
}

function compand(sample: number): number {
  const size = Math.min(32635, Math.round(Math.abs(sample) * 32767)) + 132;
  const exponent = Math.floor(Math.log2(size)) - 7;
  const mantissa = (size >> (exponent + 3)) & 15;
  return ~((sample < 0 ? 128 : 0) | (exponent << 4) | mantissa) & 255;
}

export function expand(byte: number): number {
  const value = ~byte & 255;
  const size = ((((value & 15) << 3) + 132) << ((value >> 4) & 7)) - 132;
  return (value & 128 ? -size : size) / 32768;
}
