const WHITESPACE = /[ \t\r\n\f]/;
const CHAT_BLOCKED = /[`~@$^&*=|{}':;,[\]<>/￥—【】‘“”]/g;

/**
 * Fills "{0}", "{1}" … with the values, or with the items of a single list. Each value is put in on its own pass, so a
 * value that holds "{1}" is filled too.
 */
export function Format(text: string | null | undefined, ...values: unknown[]): string {
  const list = values.length === 1 && Array.isArray(values[0]) ? values[0] : values;
  return list.reduce<string>((result, value, n) => result.replaceAll(`{${n}}`, () => String(value)), text ?? "");
}

export function getColorHtmlStr(text: unknown, color: string | number): string {
  return `<font color='${color}'>${text}</font>`;
}

/** What a player wrote, made safe for a styled template: markup shows as typed and braces are no placeholders. */
export function escapeText(text: string): string {
  return text.replace(/[{}]/g, "").replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;");
}

export function isSpecificCharacter(ch: string): boolean {
  return ch.length === 1 && WHITESPACE.test(ch);
}

/** Whether there is any whitespace in the text. */
export function isTrims(text: string): boolean {
  return WHITESPACE.test(text);
}

/** Without blanks anywhere; other whitespace stays. */
export function Trims(text: string): string {
  return text.replaceAll(" ", "");
}

export function Trim(text: string | null | undefined): string {
  return (text ?? "").replace(/^[ \t\r\n\f]+|[ \t\r\n\f]+$/g, "");
}

/** Without the characters that chat doesn't carry. */
export function Stripscript(text: string): string {
  return text.replace(CHAT_BLOCKED, "");
}

export function GenerateChar(count: number, character = "*"): string {
  return character.repeat(Math.max(0, count));
}

export function checkStrOrNum(text: string): boolean {
  return /^[A-Za-z0-9]*$/.test(text);
}

export function getObjectLength(value: unknown): number {
  if (typeof value === "string" || Array.isArray(value)) return value.length;
  if (typeof value === "number") return String(value).length;
  return value && typeof value === "object" ? Object.keys(value).length : 0;
}

/** "a=1;b=2" gives its names and values in a row; a text that doesn't pair up gives none. */
export function ParamsToArray(text: string | null | undefined): string[] {
  if (!text || text.length < 3) return [];
  const pieces = text.replace(/;$/, "").split(/[=;]/);
  return pieces.length % 2 ? [] : pieces;
}
