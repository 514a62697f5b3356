import type { Row } from "./sheet";

/** What a word in front of a reward stands for: its kind, and its id where the word says all. */
const KINDS: Record<string, [type: number, id?: number]> = {
  cash: [2, 0],
  jade: [3, 0],
  gold: [4, 0],
  spirit: [5],
  piece: [6],
  equip: [7],
  equippiece: [8],
  vitality: [9, 1],
  exp: [9, 2],
  decree: [9, 3],
  friendship: [9, 4],
  refine: [9, 5],
  arena: [9, 6],
  guildpoint: [9, 7],
  action: [9, 8],
  incant: [9, 9],
  remould: [9, 10],
  champion: [9, 11],
  tower: [9, 12],
  suit: [10],
  beast: [12],
  beastpiece: [13],
  frame: [16],
  incanter: [17],
  page: [18],
};

export type Reward = [type: number, id: number, count: number];

/** `gold*500`, `1003*2` (an item) or `spirit:30200*1`; the count may be left out. */
export function parseReward(text: string): Reward {
  const parts = /^(?:([a-z]+):?)?(\d+)?(?:\*(\d+))?$/.exec(text);
  const [type, own] = parts?.[1] ? (KINDS[parts[1]] ?? []) : [1];
  const id = own ?? (parts?.[2] ? Number(parts[2]) : undefined);
  if (!parts || type === undefined || id === undefined) throw new Error(`"${text}" is no reward`);
  return [type, id, Number(parts[3] ?? 1)];
}

export const parseRewards = (text: string) => text.trim().split(/\s+/).map(parseReward);

/** Gifts and drops are written where they are used; equal ones share a number. */
export class RewardList {
  private readonly ids = new Map<string, number>();

  /** @param column names the list's number in its table */
  constructor(
    private readonly column: string,
    private readonly first: number,
  ) {}

  id(text: string): number {
    const key = text.trim();
    if (/^(0|-1)$/.test(key)) return Number(key);
    if (/^\d+$/.test(key)) throw new Error(`"${key}" is no gift; one thing of that number is "${key}*1"`);
    const known = this.ids.get(key);
    if (known) return known;
    parseRewards(key);
    const id = this.first + this.ids.size;
    this.ids.set(key, id);
    return id;
  }

  rows(): Row[] {
    const rows = [...this.ids].flatMap(([text, list]) =>
      parseRewards(text).map(([Type, Item, Count]) => ({ [this.column]: list, Type, Item, Count })),
    );
    return rows.map((row, i) => ({ id: i + 1, ...row }));
  }
}
