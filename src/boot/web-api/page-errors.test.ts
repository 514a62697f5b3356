/*
 * Checks with a stubbed fetch that an uncaught page error is sent to the log address once, as a
 * complete record without the addresses' query strings.
 */
import { expect, test, vi } from "vitest";
import { setPlatform } from "#framework";
import { PlatformWebMarlux } from "../editions/platform-web-marlux";
import { reportPageErrors } from "./page-errors";

test("an error that nobody caught reaches the exception log once, whole", () => {
  const asked = vi.fn(async (_address: string) => new Response("{}"));
  vi.stubGlobal("fetch", asked);
  setPlatform(Object.assign(new PlatformWebMarlux(), { uid: "7", activeUrl: "https://log.test" }));
  const page = new EventTarget();
  reportPageErrors(page);
  // The query is cut only up to the next colon or bracket, so the position ":3:4" behind it must
  // survive.
  const error = Object.assign(new Error("灯&灭"), {
    stack: "at lamp (https://site.test:80/?uid=anna&guid=secret:3:4)",
  });
  const raise = (message: string) =>
    page.dispatchEvent(
      Object.assign(new Event("error"), {
        message,
        filename: "https://site.test/?uid=anna&guid=secret",
        lineno: 3,
        colno: 4,
        error,
      }),
    );
  // The second event makes the same record as the first and is dropped as a duplicate; the third
  // has a new message but contains the noise text. That leaves one request.
  raise("灯&灭");
  raise("灯&灭");
  raise("shell/plugin_list/error");

  expect(asked).toHaveBeenCalledOnce();
  const { pathname, searchParams } = new URL(asked.mock.lastCall?.[0] ?? "");
  expect(pathname).toBe("/log/game_exception");
  expect(JSON.parse(searchParams.get("value") ?? "")).toEqual({
    ...{ msg: "灯&灭", url: "https://site.test/", line: 3, colno: 4 },
    ...{ stack: "at lamp (https://site.test:80/:3:4)", uid: "7" },
  });
});
