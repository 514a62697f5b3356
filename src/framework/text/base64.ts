const OUTSIDE_ALPHABET = /[^A-Za-z0-9+/]/g;

/** UTF-8 text from Base64; characters outside the alphabet are ignored. */
export function decode(text: string): string {
  const bytes = Uint8Array.from(atob(text.replace(OUTSIDE_ALPHABET, "")), (char) => char.charCodeAt(0));
  return new TextDecoder().decode(bytes);
}
