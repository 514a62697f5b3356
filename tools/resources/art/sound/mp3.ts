import { Mp3Encoder } from "@breezystack/lamejs";

/** Low enough to leave most of the bits to what is heard, and one at which all frames have the same length. */
export const MP3_RATE = 16000;
const KBPS = 48;
/** In samples. */
const FRAME = 576;
const ENCODER_DELAY = 576;
const DECODER_DELAY = 529;

const bytesOf = (kbps: number) => (72_000 * kbps) / MP3_RATE;

/**
 * Music that goes round without a gap: the file says where its first and its last sample are. For players that don't
 * read that, the loop also goes on around them.
 */
export function mp3Loop(samples: Float32Array): Buffer {
  // Frames that hold nothing but the encoder's delay are left out; a decoder needs the two before the first sample.
  const empty = 2;
  const before = 2;
  const frames = before + Math.ceil(samples.length / FRAME);
  const lead = (empty + before) * FRAME - ENCODER_DELAY - DECODER_DELAY;
  const round = new Int16Array((empty + frames + 4) * FRAME).map(
    (_, i) => samples[(i - lead + samples.length) % samples.length] * 32767,
  );
  const encoded = new Mp3Encoder(1, MP3_RATE, KBPS).encodeBuffer(round);
  const size = bytesOf(KBPS);
  const sound = Uint8Array.from(encoded).subarray(empty * size, (empty + frames) * size);
  const start = before * FRAME - DECODER_DELAY;
  return Buffer.concat([infoFrame(frames, sound.length, start, frames * FRAME - samples.length - start), sound]);
}

/** A silent frame in front of the others, which tells how much of them is to be heard. */
function infoFrame(frames: number, bytes: number, start: number, end: number): Buffer {
  const frame = Buffer.alloc(bytesOf(64));
  frame.writeUInt32BE(0xfff388c0); // MPEG 2, layer 3, 64 kbit/s, 16 kHz, one channel
  const info = frame.subarray(13);
  info.write("Info", "latin1");
  info.writeUInt32BE(15, 4); // all four parts follow
  info.writeUInt32BE(frames, 8);
  info.writeUInt32BE(frame.length + bytes, 12);
  for (let i = 0; i < 100; i++) info[16 + i] = i * 2.56; // where each percent of the time begins
  info.write("LAME", 120, "latin1");
  info.writeUIntBE((start << 12) | end, 141, 3);
  return frame;
}
