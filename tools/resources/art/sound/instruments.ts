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

/** By how many times the pitch they sound: the loudness, and how fast they fade if they do. */
type Partials = Record<number, number | [gain: number, decay: number]>;

/** Sines above each other. Those that don't fade are whole multiples and read from a table. */
function partials(parts: Partials, attack: number, release: number, { vibrato = 0, breath = 0 } = {}): Player {
  const steady = new Float32Array(TABLE);
  const fading: [ratio: number, gain: number, decay: number][] = [];
  for (const [key, part] of Object.entries(parts)) {
    const ratio = Number(key);
    if (typeof part !== "number") fading.push([ratio, ...part]);
    else for (let i = 0; i < TABLE; i++) steady[i] += Math.sin((i / TABLE) * Math.PI * 2 * ratio) * part;
  }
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

export const instruments: Record<string, Player> = {
  zither: string(0.55, 1.3),
  lute: string(0.8, 0.5),
  bass: string(0.2, 0.9),
  flute: partials({ 1: 0.62, 2: 0.16, 3: 0.06 }, 0.05, 0.14, { vibrato: 0.006, breath: 0.05 }),
  voice: partials({ 1: 0.5, 2: 0.34, 3: 0.16, 4: 0.08 }, 0.02, 0.08, { vibrato: 0.014, breath: 0.04 }),
  pad: partials({ 1: 0.34, 2: 0.14, 3: 0.05 }, 0.5, 0.9),
  bell: partials({ 0.5: [0.12, 2], 1: [0.5, 2.6], 2.76: [0.22, 4.5], 5.4: [0.1, 8] }, 0.002, 1.2),
  chime: partials({ 1: [0.45, 5], 2: [0.2, 7], 4.1: [0.14, 12] }, 0.002, 0.5),
  drum: drum(1.1, 9, 0.5),
  taiko: drum(0.7, 5, 0.35),
  wood: drum(0.25, 42, 0.35),
  shaker: drum(0, 60, 1.6),
  rush,
};
