/*
 * Checks the chances of the event games by playing each many times and comparing how often results
 * come with what the tables promise. Things are turned into text keys first, because a Map would
 * take equal objects for different results. The games use real randomness, so shares are compared
 * with a tolerance. The tables must be loaded before a test reads its rows.
 */
import { expect, test } from "vitest";
import { refreshTables, rows } from "../game/tables";
import { catPrize, coneThing, fallenThing, newBoard, slotSpin } from "./game-luck";
import { draw, type Thing } from "./things";

refreshTables();

/**
 * With this many draws a share of 50 strays by about 0.16 as its standard deviation, so the
 * tolerance of 0.8 is some five times that. Fewer draws would make the tests fail by chance.
 */
const DRAWS = 100_000;
const keyOf = ({ type, index, amount }: Thing) => `${type}_${index}_${amount}`;

/** How often each result came, in hundredths. */
function often<T>(play: () => T): Map<T, number> {
  const found = new Map<T, number>();
  for (let i = 0; i < DRAWS; i++) {
    const result = play();
    found.set(result, (found.get(result) ?? 0) + 100 / DRAWS);
  }
  return found;
}

/**
 * The promised shares are weights and needn't add up to 100: 1 and 3 become 25 and 75. Places with
 * the same thing are added together, since a draw can't tell them apart. Both sides must also have
 * the same keys, so a thing that never comes fails, as does one nobody promised.
 */
function expectShares(play: () => Thing | undefined, promised: (readonly [key: string, share: number])[]): void {
  const found = often(() => keyOf(play() as Thing));
  const all = promised.reduce((sum, [, share]) => sum + share, 0);
  const shares = new Map<string, number>();
  for (const [key, share] of promised) shares.set(key, (shares.get(key) ?? 0) + (share * 100) / all);
  expect([...found.keys()].sort()).toEqual([...shares.keys()].sort());
  for (const [key, share] of shares) expect(Math.abs((found.get(key) ?? 0) - share), key).toBeLessThan(0.8);
}

test.each([1038, 1039, 1040])("the wheel gives what its places promise for cone %i", (cone) => {
  // Cone 1038 belongs to type 1, 1039 to type 2 and 1040 to type 3.
  const places = rows("pinecone_data").filter(({ Pinecone_type }) => Pinecone_type === cone - 1037);
  expectShares(
    () => coneThing(cone),
    places.map(({ Type, Item = 0, Count, Share }) => [`${Type}_${Item}_${Count}`, Share]),
  );
});

const eventOf = (id: number) => rows("event_calendar").find((event) => event.id === id)?.param ?? [];
const poolOf = (id: number) =>
  rows("drop_data")
    .filter(({ DropID }) => DropID === id)
    .map(({ Type, Item, Count }) => `${Type}_${Item}_${Count}`);

test.each(["share", "lucky"] as const)("the falling lights keep to their chances: %s", (column) => {
  const pool = Number(eventOf(10001)[1]);
  // Pairs the chances with the pool by order, while `fallenThing` takes the row's id less one as
  // the place. The two agree as long as the ids run from 1 in table order.
  const chances = rows("spirit_fall_chances");
  expectShares(
    () => fallenThing(pool, column === "lucky"),
    poolOf(pool).map((key, i) => [key, chances[i][column]]),
  );
});

test.each([1, 2, 3])("each fish of bait %i bites as often as the others", (bait) => {
  const pool = Number(eventOf(460001)[bait]);
  expectShares(
    () => draw(pool, 1)[0],
    poolOf(pool).map((key) => [key, 1]),
  );
});

test.each([1, 2])("reels of mode %i match as often as their things allow", (mode) => {
  const pool = rows("luck_double_client_drop").filter((one) => one.mode === mode).length;
  const found = often(() => slotSpin(mode).times);
  // Ways out of pool³ for each multiplier, with one jackpot thing in the pool. For a pool of 5
  // that is 1 way for the jackpot, 4 for other triples and 60 for exactly two alike; the remaining
  // 60 of 125 are all different.
  const promised = { 30: 1, 6: pool - 1, 2: 3 * pool * (pool - 1) };
  for (const [times, ways] of Object.entries(promised)) {
    expect(Math.abs((found.get(Number(times)) ?? 0) - (100 * ways) / pool ** 3), times).toBeLessThan(0.8);
  }
});

test("the cat gives back half of the price or more, never above what it names", () => {
  for (const { cost, maxnumber } of rows("luckycat")) {
    // `catPrize` squares its random number, which crowds the prizes at the low end. The lowest one
    // is therefore expected exactly, the highest only within 3 percent.
    const prizes = [...often(() => catPrize(cost, maxnumber)).keys()];
    expect(Math.min(...prizes)).toBe(cost / 2);
    expect(Math.max(...prizes)).toBeLessThanOrEqual(maxnumber);
    expect(Math.max(...prizes)).toBeGreaterThan(maxnumber * 0.97);
  }
});

test("a new lap has its squares, and nothing where it begins", () => {
  const board = newBoard();
  expect([board.length, board[0]]).toEqual([30, 0]);
  for (const { id, share } of rows("monopoly_board")) expect(board.filter((kind) => kind === id)).toHaveLength(share);
});
