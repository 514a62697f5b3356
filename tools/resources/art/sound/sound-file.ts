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
