import { ItemId } from "#protocol/requests/bag";
import { SLOT_TIMES, SQUARES, Square } from "#protocol/requests/games";
import { anyOf, shuffled } from "../game/chance";
import { rows } from "../game/tables";
import { type Thing, thing } from "./things";

// What chance decides in the games of the events.

/** As many tickets as each one's share. */
const tickets = <T>(list: readonly T[], shareOf: (one: T) => number) =>
  list.flatMap((one) => Array<T>(shareOf(one)).fill(one));

/** The lucky cat gives half of the price at least; the more, the rarer. */
export const catPrize = (cost: number, most: number) => Math.round(cost / 2 + (most - cost / 2) * Math.random() ** 2);

/** What lies on the place where the light of the pine cones' wheel stops. */
export function coneThing(item: number): Thing | undefined {
  const places = rows("pinecone_data").filter(({ Pinecone_type }) => Pinecone_type === item - ItemId.Pinecone + 1);
  if (!places.length) return undefined;
  const { Type, Item, Count } = anyOf(tickets(places, ({ Share }) => Share));
  return thing(Type, Item, Count);
}

export function fallenThing(pool: number, isLucky: boolean): Thing {
  const things = rows("drop_data").filter(({ DropID }) => DropID === pool);
  const place = anyOf(tickets(rows("spirit_fall_chances"), ({ share, lucky }) => (isLucky ? lucky : share))).id - 1;
  const { Type, Item, Count } = things[place];
  return thing(Type, Item, Count);
}

/** Three things, and how many times they are given. */
export function slotSpin(mode: number): { things: Thing[]; times: number } {
  const pool = rows("luck_double_client_drop").filter((one) => one.mode === mode);
  const shown = Array.from({ length: 3 }, () => anyOf(pool));
  const kinds = new Set(shown).size;
  const times = kinds === 3 ? 1 : SLOT_TIMES[kinds === 2 ? "two" : shown[0].jackpot ? "jackpot" : "three"];
  return { things: shown.map(({ type, item, count }) => thing(type, item, count)), times };
}

/** The kinds of the dice board's squares for a new lap. The first one stays empty. */
export function newBoard(): number[] {
  const kinds = tickets(rows("monopoly_board"), ({ share }) => share).map(({ id }) => id);
  const empty = Array<number>(Math.max(0, SQUARES - 1 - kinds.length)).fill(Square.Empty);
  return [Square.Empty, ...shuffled([...kinds, ...empty]).slice(0, SQUARES - 1)];
}
