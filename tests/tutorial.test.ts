import { expect, test } from "vitest";
import { openPage } from "./browser";
import { follow } from "./led";

/** WHOLE_ROAD=1 plays on to the end, which takes some minutes. */
const isWhole = !!process.env.WHOLE_ROAD;

test("a new account is led from the first fight to its friends, and goes on where it was after a reload", async () => {
  const page = await openPage(`/?as=new${Date.now()}`);
  const places: string[] = [];
  await follow(
    page,
    ({ chapter }) => chapter >= 5,
    ({ chapter, step }) => void places.push(`${chapter}.${step}`),
  );
  expect([...new Set(places)]).toEqual(
    expect.arrayContaining(["2.2", "2.4", "3.1", "3.2", "3.3", "4.2", "4.3", "4.4", "4.5"]),
  );
  await page.reload();
  await follow(page, ({ chapter }) => !isWhole && chapter >= 6);
}, 600_000);
