const OUTSIDE_ALPHABET = /[^A-Za-z0-9+/]/g;

/** UTF-8 text from Base64; characters outside the alphabet are ignored. */
export function decode(text: string): string {
  return new TextDecoder().decode(decodeBytes(text));
}

export function decodeBytes(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text.replace(OUTSIDE_ALPHABET, "")), (char) => char.charCodeAt(0));
}
