const HEADER = 30;
const MARK = 0x04034b50;
const DEFLATED = 8;

/**
 * The text of an archive's first file. The browser unpacks it beside the main thread; only old ones, which can't, load
 * code for it.
 */
export async function readFirst(archive: Uint8Array<ArrayBuffer>): Promise<string> {
  const header = new DataView(archive.buffer, archive.byteOffset, HEADER);
  const size = header.getUint32(18, true);
  const start = HEADER + header.getUint16(26, true) + header.getUint16(28, true);
  if (header.getUint32(0, true) !== MARK || header.getUint16(8, true) !== DEFLATED || start + size > archive.length)
    throw new Error("This is no archive.");
  const packed = archive.subarray(start, start + size);
  const unpacking = nativeStream();
  if (!unpacking) {
    const { inflateSync, strFromU8 } = await import("fflate");
    return strFromU8(inflateSync(packed));
  }
  return new Response(new Blob([packed]).stream().pipeThrough(unpacking)).text();
}

function nativeStream(): DecompressionStream | null {
  try {
    return new DecompressionStream("deflate-raw");
  } catch {
    return null;
  }
}
