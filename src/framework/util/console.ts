/*
 * Writes prefixed lines to the browser console, as long as `Config.IsDebug` is set; the flag is
 * read at each call, so a change works at once.
 */
import { classNameOf } from "#engine";
import { Config } from "./config";

/** The diagnostic log; it writes in debug mode only. */
export function log(first: unknown, ...rest: unknown[]): void {
  if (Config.IsDebug) console.log(line(first, rest));
}

export function error(first: unknown, ...rest: unknown[]): void {
  if (Config.IsDebug) console.error(line(first, rest));
}

function line(first: unknown, rest: unknown[]): string {
  return `TAMSK ${head(first)}${rest.join(",")}`;
}

/**
 * An object with a dotted class name shows as that name in brackets. Other values get a comma even
 * when nothing follows: 5 gives "5,".
 */
function head(value: unknown): string {
  if (value === null || value === undefined || value === "") return `${value} `;
  const className = typeof value === "object" ? classNameOf(value) : "";
  return className.includes(".") ? `[${className}] ` : `${value},`;
}
