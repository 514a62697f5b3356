/*
 * Checks the first draws of a new player and the time told for the next free one. The tests call
 * the handlers directly on a player without a server. Tables are loaded first, since pools, prices
 * and rates are read from them.
 */
import { beforeAll, expect, test, vi } from "vitest";
import type { DseSummonInterface } from "#protocol";
import { Summon } from "#protocol/requests/summon";
import { DropType } from "#rules/drop-type";
import { randomFrom } from "../fight/random";
import { refreshTables } from "../game/tables";
import { bagOf } from "../own/bag";
import { spiritsOf } from "../own/spirits";
import { gain, thing } from "../own/things";
import { lonePlayer } from "../testing/player";
import summon from "./summon";

const LANTERN = 1015;
const TOWER = 3;

beforeAll(refreshTables);

test("the first to answer a newcomer is somebody new, and the first lantern brings more than pieces", () => {
  // Thirty seeds replace Math.random, so many different draws are tried and a failing one can be
  // run again.
  for (let seed = 1; seed <= 30; seed++) {
    vi.spyOn(Math, "random").mockImplementation(randomFrom(seed));
    const player = lonePlayer("newcomer");
    const call = () => summon.on.DceSummon(player, { id: TOWER, mode: Summon.One } as never);
    call();
    // The spirit a newcomer starts with, and one other.
    expect(spiritsOf(player).list).toHaveLength(2);
    // The free draw was just used and the next is not due yet, so the second call needs this to
    // pay with.
    gain(player, [thing(DropType.Item, LANTERN, 1)]);
    call();
    const pieces = Object.values(bagOf(player).stacks[DropType.SpiritPiece] ?? {});
    // who has come before leaves many
    expect(spiritsOf(player).list.length + pieces.filter((count) => count >= 20).length).toBe(3);
  }
});

test("the next free draw is never promised for a time when there is none", () => {
  const player = lonePlayer("newcomer");
  const told = vi.spyOn(player, "send");
  summon.on.DceSummon(player, { id: TOWER, mode: Summon.One } as never);
  summon.on.DceSummonInterface(player);
  const answer = told.mock.lastCall?.[1] as DseSummonInterface | undefined;
  // One draw uses up the free ones of this pool for today, so the time told must be the coming
  // midnight and not the end of the short pause.
  expect(answer?.pools.find(({ id }) => id === TOWER)?.next_free).toBe(String(player.world.midnight(1)));
});
