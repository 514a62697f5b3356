/*
 * Gives the MD5 digest of a text as hexadecimal digits, through `blueimp-md5`.
 */
import md5 from "blueimp-md5";

export function hex_md5(text: string): string {
  return md5(text);
}
