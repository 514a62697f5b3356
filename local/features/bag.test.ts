/*
 * Runs the use handler over the item table and checks what surplus pages turn into. Both tests
 * work on a player from lonePlayer; the first calls the handler directly and reads its answer from
 * a spied send.
 */
import { beforeAll, expect, test, vi } from "vitest";
import type { DseUseItem } from "#protocol";
import { DropType } from "#rules/drop-type";
import { refreshTables, rows } from "../game/tables";
import { gain, type Thing, thing } from "../own/things";
import { lonePlayer } from "../testing/player";
import bag from "./bag";

beforeAll(refreshTables);

/** `Type` of what has its use elsewhere: tickets, marches; research has to be running. */
const NOT_USED_HERE = [3, 8, 9];

test("whatever the bag offers to use brings something", () => {
  const player = lonePlayer("oldopener");
  const send = vi.spyOn(player, "send").mockReturnValue();
  const offered = rows("item").filter(({ Type, Aims }) => !Aims && !NOT_USED_HERE.includes(Type));
  // An empty table or too strict a filter would leave nothing to try, and the test would pass
  // without testing anything.
  expect(offered.length).toBeGreaterThan(40);
  const useless = offered.filter(({ id: tid }) => {
    gain(player, [thing(1, tid, 1)]);
    bag.on.DceUseItem(player, { tid, amount: 1, msgType: 1, param: 1 });
    const answer = send.mock.lastCall?.[1] as DseUseItem | undefined;
    return answer?.code !== 0 || !answer.list?.drops.length;
  });
  expect(useless.map(({ Name_l }) => Name_l)).toEqual([]);
});

test("of equal pages one goes into the book, and each other one becomes ink", () => {
  const player = lonePlayer("reader");
  const id = rows("all_demon_set_debris").at(-1)?.id ?? 0;
  const amountOf = ({ amount }: Thing) => amount;
  // Both gains go to one player, in order. Of three pages one stays and two become 60 ink, so the
  // next two, finding the page owned, become 60 as well.
  const gained = [3, 2].map((amount) => gain(player, [thing(DropType.DemonSetPiece, id, amount)]).map(amountOf));
  expect(gained).toEqual([[1, 60], [60]]);
});
