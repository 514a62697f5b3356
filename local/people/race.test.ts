/*
 * Takes four players through the end of a run and checks letters and ranks. The rules read
 * `points` at each pass, so changing it afterwards shows whether payment uses the value noted
 * during the run.
 */
import { mkdtempSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, expect, test, vi } from "vitest";
import { Saves } from "../game/saves";
import { refreshTables, rows } from "../game/tables";
import { World } from "../game/world";
import { mailboxOf } from "./mailbox";
import { Race } from "./race";

const SLOTS = 45;
const DAY = 86_400_000;

afterEach(() => void vi.useRealTimers());

test("places are paid once and by what counted at the end, also to those who are away when the next race has begun", () => {
  refreshTables();
  vi.useFakeTimers({ toFake: ["Date"] });
  const world = new World([], new Saves(mkdtempSync(join(tmpdir(), "players-"))));
  const points: Record<string, number> = { anna: 30, bert: 20, cleo: 0, dora: 10 };
  const race = new Race({
    group: SLOTS,
    places: () => [
      { rank: 1, rank_1: 1, gift: rows("luck_double_rank")[0].giftid, least: 25 },
      { rank: 2, rank_1: 3, gift: rows("luck_double_rank")[1].giftid, least: 15 },
    ],
    value: ({ account }) => points[account],
    rival: () => 0,
  });
  const players = Object.keys(points).map((account) => world.byAccount(account));
  for (const player of players) race.pass(player);
  expect(race.ranking(players[1]).selfrank).toBe(2);

  // The faked Date stands still, so only this jump ends the run. Bert drops to 1 before his next
  // pass, which must still pay for his noted 20.
  vi.setSystemTime(Date.now() + 9 * DAY);
  points.bert = 1;
  for (let i = 0; i < 3; i++) race.pass(players[1]);
  race.pass(players[0]);
  const letters = players.map((player) =>
    mailboxOf(player)
      .mails.filter(({ title }) => title === "三连好运")
      .map(({ paramlist }) => paramlist[0].param),
  );
  // Bert's first pass pays Anna too. Dora is third with 10, within ranks 2 to 3, but `least` asks
  // for 15.
  expect(letters).toEqual([["1"], ["2"], [], []]);
  expect(race.ranking(players[1]).selfrank).toBe(2);
});
