import { reportFailure } from "#framework";
import { edition } from "../editions/edition";
import { report } from "./marks";

/** Of an app's shell that has no list of plugins; nothing is wrong then. */
const SHELL_NOISE = "/plugin_list/error";

/** The page's own address may hold an account and its token, and stands in the traces of its scripts. */
const withoutQueries = (text = "") => text.replace(/(https?:[^\s?]+)\?[^\s:)]*/g, "$1");

/** From now on the exception log hears of every error that nobody caught, once; the page's console shows it as ever. */
export function reportPageErrors(page: EventTarget = globalThis as EventTarget): void {
  const reported = new Set<string>();
  page.addEventListener("error", (event) => {
    const { message: msg, filename, lineno: line, colno, error } = event as ErrorEvent;
    const [url, stack] = [filename, error?.stack].map(withoutQueries);
    const record = JSON.stringify({ msg, url, line, colno, stack, uid: edition().uid });
    if (msg.includes(SHELL_NOISE) || reported.has(record)) return;
    reported.add(record);
    report(edition(), record);
  });
  page.addEventListener("unhandledrejection", (event) => {
    event.preventDefault();
    reportFailure((event as PromiseRejectionEvent).reason);
  });
}
