const END = 0x06054b50;
const ENTRY = 0x02014b50;
const HEADER = 30;
const DEFLATED = 8;

/**
 * The text of a file in an archive. The browser unpacks it beside the main thread; only old ones, which can't, load
 * code for it.
 */
export async function readFile(archive: Uint8Array<ArrayBuffer>, name: string): Promise<string> {
  const { data, isPacked } = findFile(archive, name);
  const unpacking = isPacked ? nativeStream() : null;
  if (!unpacking) {
    const { inflateSync, strFromU8 } = await import("fflate");
    return strFromU8(isPacked ? inflateSync(data) : data);
  }
  return new Response(new Blob([data]).stream().pipeThrough(unpacking)).text();
}

/** Goes by the list at the archive's end: before the files themselves not every packer tells their sizes. */
function findFile(
  archive: Uint8Array<ArrayBuffer>,
  name: string,
): { data: Uint8Array<ArrayBuffer>; isPacked: boolean } {
  const view = new DataView(archive.buffer, archive.byteOffset, archive.length);
  let end = archive.length - 22;
  while (end > 0 && view.getUint32(end, true) !== END) end--;
  let entry = view.getUint32(end + 16, true);
  while (view.getUint32(entry, true) === ENTRY) {
    const nameEnd = entry + 46 + view.getUint16(entry + 28, true);
    if (String.fromCharCode(...archive.subarray(entry + 46, nameEnd)) === name) {
      const header = view.getUint32(entry + 42, true);
      const start = header + HEADER + view.getUint16(header + 26, true) + view.getUint16(header + 28, true);
      const data = archive.subarray(start, start + view.getUint32(entry + 20, true));
      return { data, isPacked: view.getUint16(entry + 10, true) === DEFLATED };
    }
    entry = nameEnd + view.getUint16(entry + 30, true) + view.getUint16(entry + 32, true);
  }
  throw new Error(`The archive has no ${name}.`);
}

function nativeStream(): DecompressionStream | null {
  try {
    return new DecompressionStream("deflate-raw");
  } catch {
    return null;
  }
}
