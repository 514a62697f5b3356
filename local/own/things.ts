/*
 * Moves rewards and prices in and out of a player's belongings. What is gained goes through `add`,
 * which picks the place by the kind of thing; `pay` first checks the whole price and then calls
 * the same `add` with negative amounts. Lists drawn from a pool and prices are merged first, so
 * that equal things are handled as one sum.
 */
import type { PlayerCurrency } from "#protocol";
import { BagRefusal } from "#protocol/requests/bag";
import { Refusal } from "#protocol/requests/common";
import { Currency, currencies, DropType } from "#rules/drop-type";
import { anyOf } from "../game/chance";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import { bagOf } from "./bag";
import { addPiece, equipmentOf } from "./equipment";
import { guardiansOf } from "./guardians";
import { addIncanter } from "./incanters";
import { looksOf } from "./looks";
import { pagesOf } from "./pages";
import { gainExp, recordOf } from "./record";
import { newSpirit, spiritsOf } from "./spirits";
import { did } from "./tally";

/** A reward or a price, as it travels in lists of drops. */
export interface Thing {
  type: DropType;
  index: number;
  amount: number;
  /** Pieces that stand for a whole spirit. */
  trans: boolean;
}

/**
 * Each unit of these kinds is made in a loop of its own, so `add` limits their amount to
 * MOST_AT_ONCE.
 */
const madeOneByOne = new Set([DropType.Spirit, DropType.Equipment, DropType.Incanter]);
const MOST_AT_ONCE = 1000;
const PAGE_INK = 30;

export const thing = (type: DropType, index: number, amount = 1): Thing => ({ type, index, amount, trans: false });

/**
 * The field of the purse that holds this thing. Undefined sends the caller on to its other kinds.
 */
function currency({ type, index }: Thing): keyof PlayerCurrency | undefined {
  if (type === DropType.Cash) return "cash";
  if (type === DropType.RechargeCash) return "rechargecash";
  if (type === DropType.Gold) return "gold";
  return type === DropType.Currency ? currencies[index] : undefined;
}

/** What a gift holds; a missing one is empty. */
export function gift(id: number | undefined): Thing[] {
  return rows("gift_data")
    .filter(({ GiftID }) => GiftID === id)
    .map(({ Type, Item, Count }) => thing(Type, Item, Count));
}

/** Some things of a pool, each as likely as the others. */
export function draw(dropId: number, count: number): Thing[] {
  const pool = rows("drop_data").filter(({ DropID }) => DropID === dropId);
  // Picks are made with replacement, and merging may leave fewer entries than `count`: three times
  // the same row comes as one entry with three times its Count. An empty pool gives an empty list
  // without asking `anyOf`.
  const picks = Array.from({ length: pool.length ? count : 0 }, () => anyOf(pool));
  return merged(picks.map(({ Type, Item, Count }) => thing(Type, Item, Count)));
}

/** The same things with one entry each. */
export function merged(things: Thing[]): Thing[] {
  const sums = new Map<string, Thing>();
  for (const one of things) {
    // Pieces that stand for a spirit stay apart from ordinary pieces of the same index. The first
    // entry of a key is copied, so that summing doesn't change the caller's things.
    const key = `${one.type}_${one.index}_${one.trans}`;
    const sum = sums.get(key);
    if (sum) sum.amount += one.amount;
    else sums.set(key, { ...one });
  }
  return [...sums.values()];
}

/**
 * Rounds each entry down, as `count` may be a fraction: 5 things 1.5 times are 7.
 */
export const times = (things: Thing[], count: number) =>
  things.map((one) => ({ ...one, amount: Math.floor(one.amount * count) }));

export function owned(player: Player, one: Thing): number {
  const { type, index } = one;
  const money = currency(one);
  if (money) return recordOf(player).purse[money];
  if (type === DropType.Spirit) return spiritsOf(player).list.filter(({ tid }) => tid === index).length;
  if (type === DropType.Guardian) return index in guardiansOf(player).owned ? 1 : 0;
  if (type === DropType.Equipment) return equipmentOf(player).pieces.filter(({ tid }) => tid === index).length;
  return bagOf(player).stacks[type]?.[index] ?? 0;
}

/** Refuses who can't pay. The codes are those of each kind's own text. */
export function demand(player: Player, price: Thing[], code?: number): void {
  // Merging matters here: two entries of 60 gold would each pass with 100 in the purse, but
  // together they need 120.
  const missing = merged(price).find((one) => owned(player, one) < one.amount);
  if (missing) refuse(code ?? shortage(missing));
}

/** Takes all of it, or refuses. */
export function pay(player: Player, price: Thing[], code?: number): void {
  // Comes before anything is taken, so a price that can't be met in full costs nothing.
  demand(player, price, code);
  for (const one of merged(price)) {
    if (one.amount > 0) add(player, { ...one, amount: -one.amount });
    // Only Cash counts as spent; RechargeCash doesn't.
    if (one.type === DropType.Cash) did(player, "spent", one.amount);
  }
}

function shortage({ type, index }: Thing): number {
  if (type === DropType.Currency && index === Currency.Stamina) return Refusal.NoStamina;
  if (type === DropType.Cash) return Refusal.NoCash;
  return type === DropType.Gold ? Refusal.NoGold : BagRefusal.NotEnough;
}

/** Gives things to the player and returns them as they turned out: a second spirit of a kind comes as its pieces. */
export function gain(player: Player, things: Thing[]): Thing[] {
  // Entries of zero are dropped, such as the ink of a single new page. One thing may come back as
  // several, hence flatMap.
  return things.filter(({ amount }) => amount > 0).flatMap((one) => add(player, one));
}

function add(player: Player, one: Thing): Thing[] {
  const { type, index, amount } = one;
  const money = currency(one);
  // Checked before the first change, so that too large an amount doesn't leave a part behind.
  if (madeOneByOne.has(type) && amount > MOST_AT_ONCE) refuse(Refusal.Invalid);
  // The amount is negative when `pay` calls. Money comes first, and the bag at the end takes the
  // kinds that no branch has claimed.
  if (money) recordOf(player).purse[money] += amount;
  else if (type === DropType.Currency && index === Currency.Experience) gainExp(recordOf(player), amount);
  else if (type === DropType.Spirit) return addSpirits(player, index, amount);
  else if (type === DropType.Equipment) {
    repeat(amount, () => addPiece(player, known("equipment", index)));
    did(player, "geared", amount);
  } else if (type === DropType.Incanter) repeat(amount, () => addIncanter(player, known("incanter_data", index)));
  else if (type === DropType.Role) include(looksOf(player).suits, known("lead_person_data", index));
  else if (type === DropType.HeadFrame) include(looksOf(player).frames, known("picture_frame", index));
  else if (type === DropType.Guardian) guardiansOf(player).owned[known("guardian_data", index)] ??= 0;
  else if (type === DropType.DemonSetPiece) return addPages(player, known("all_demon_set_debris", index), amount);
  else addToStack(player, one);
  return [one];
}

function addToStack(player: Player, { type, index, amount }: Thing): void {
  // The table, by DropType, that must have the index before a stack of it is changed.
  const tables = { 1: "item", 6: "spirits_piece_data", 8: "equipment", 13: "guardian_data" } as const;
  const stack = bagOf(player).stacks[type] ?? refuse(Refusal.Invalid);
  known(tables[type as keyof typeof tables], index);
  const left = (stack[index] ?? 0) + amount;
  // A stack that is used up loses its entry, so the bag keeps no zeros.
  if (left > 0) stack[index] = left;
  else delete stack[index];
}

function addSpirits(player: Player, tid: number, amount: number): Thing[] {
  const { list } = spiritsOf(player);
  const pieces = row("spirits_data", tid)?.fragmentNumber ?? refuse(Refusal.Invalid);
  // The list is searched anew for each one, because the first may have just joined it. Three of a
  // new kind with 20 pieces each return one spirit and two entries of 20 pieces.
  return Array.from({ length: amount }, () => {
    if (!list.some((spirit) => spirit.tid === tid)) {
      list.push(newSpirit(tid));
      return thing(DropType.Spirit, tid);
    }
    const instead = { ...thing(DropType.SpiritPiece, tid, pieces), trans: true };
    addToStack(player, instead);
    return instead;
  });
}

/** Pages that the book has already are washed for their ink. */
function addPages(player: Player, id: number, amount: number): Thing[] {
  const { pages } = pagesOf(player);
  // A page is had as soon as its id is there, even while its value is false. Three of a new page
  // give the page and 2 * 30 ink; three of a known one give 90 ink.
  const missing = id in pages ? 0 : 1;
  if (missing) pages[id] = false;
  const ink = thing(DropType.Currency, Currency.IncanterExp, (amount - missing) * PAGE_INK);
  return [...(missing ? [thing(DropType.DemonSetPiece, id)] : []), ...gain(player, [ink])];
}

/** The id, when its table has it. */
function known(table: Parameters<typeof row>[0], id: number): number {
  // Refuses ids without a row, so that they don't get into the player's belongings.
  return row(table, id) ? id : refuse(Refusal.Invalid);
}

function repeat(count: number, act: () => void): void {
  for (let i = 0; i < count; i++) act();
}

/**
 * Keeps the list free of duplicates; a second copy changes nothing.
 */
function include(list: number[], id: number): void {
  if (!list.includes(id)) list.push(id);
}
