/*
 * Follows the tutorial with a new account and records where the player had to act, as
 * "chapter.step". The first test stops at chapter 5, reloads and checks that the lead resumes
 * there; the long one runs if WHOLE_ROAD is set, optionally with late answers or with reloads on
 * the way.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { openPage } from "./browser";
import { follow, type Turn } from "./led";

/** The sub-steps at which the player has done something. */
async function placesUntil(page: Page, isThere: (turn: Turn) => boolean): Promise<string[]> {
  // The set drops repeats and keeps the order of first visits, which the exact comparison after
  // the reload relies on.
  const places = new Set<string>();
  await follow(page, isThere, ({ chapter, step }) => void places.add(`${chapter}.${step}`));
  return [...places];
}

test("a new account is led from the first fight to its friends, and goes on where it was after a reload", async () => {
  const page = await openPage(`/?as=new${Date.now()}`);
  const places = await placesUntil(page, ({ chapter }) => chapter >= 5);
  expect(places).toEqual(expect.arrayContaining(["2.2", "2.4", "3.1", "3.2", "3.3", "4.2", "4.3", "4.4", "4.5"]));
  await page.reload();
  expect(await placesUntil(page, ({ chapter }) => chapter >= 6)).toEqual(["5.1", "5.2"]);
});

/** One account from the first tap to the last takes some minutes: WHOLE_ROAD=1, =late or =reload. */
const road = process.env.WHOLE_ROAD;

test.runIf(road)(
  "the whole road",
  async () => {
    const page = await openPage();
    // The script affects pages loaded from now on, hence the goto after it.
    if (road === "late") await page.context().addInitScript(answerLate, 2000);
    await page.goto(new URL(`/?as=new${Date.now()}`, page.url()).href);
    const seen = new Set<string>();
    const reload = async ({ chapter, step }: Turn) => {
      const place = `${chapter}.${step}`;
      // A place is reloaded once; otherwise the same step could be reloaded over and over.
      if (road !== "reload" || seen.has(place)) return;
      seen.add(place);
      await page.reload();
    };
    await follow(page, () => false, reload);
  },
  1_800_000,
);

/** Whatever the server says is heard so much later. */
function answerLate(ms: number): void {
  const Real = WebSocket;
  globalThis.WebSocket = class extends Real {
    /**
     * With the same delay for each message, they keep their order.
     */
    override set onmessage(hear: (event: MessageEvent) => void) {
      super.onmessage = (event) => setTimeout(() => hear(event), ms);
    }
  };
}
