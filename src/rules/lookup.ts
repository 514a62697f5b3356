import type { TableHead, TableRow } from "#protocol";
import { Game } from "#runtime";

// Ways to rows and entries that cost the same however long the list is; each is prepared at its first use.

type Index = Map<unknown, unknown[]>;

const columns = new WeakMap<readonly unknown[], Map<string, Index>>();
const none: readonly never[] = [];

/** All rows with that value in a column, in the order of their ids. The list is shared: copy it before a change. */
export function rowsBy<N extends string>(
  table: TableHead<N>,
  column: keyof TableRow<N> & string,
  value: number | string | undefined,
): readonly TableRow<N>[] {
  const rows = Game.ConfigData.getTableArray(table);
  const indexes = columns.get(rows) ?? new Map<string, Index>();
  columns.set(rows, indexes);
  let index = indexes.get(column);
  if (!index) {
    index = new Map();
    for (const row of rows) {
      const key = String(row[column]);
      const found = index.get(key);
      if (found) found.push(row);
      else index.set(key, [row]);
    }
    indexes.set(column, index);
  }
  return (index.get(String(value)) as TableRow<N>[] | undefined) ?? none;
}

/** The first row with that value in a column. */
export function rowBy<N extends string>(
  table: TableHead<N>,
  column: keyof TableRow<N> & string,
  value: number | string | undefined,
): TableRow<N> | undefined {
  return rowsBy(table, column, value)[0];
}

const places = new WeakMap<readonly object[], { length: number; byId: Map<unknown, number> }>();

/**
 * The first entry of a list with that id. The list may grow, and an entry may make way for a newer one with its id; for
 * other changes make a new list. Each list is asked for one kind of id.
 */
export function entryById<T extends object, K extends keyof T>(
  list: readonly T[] | undefined,
  field: K,
  id: T[K],
): T | undefined {
  if (!list) return undefined;
  let known = places.get(list);
  if (known?.length !== list.length) {
    known = { length: list.length, byId: new Map() };
    for (const [place, entry] of list.entries()) {
      if (!known.byId.has(entry[field])) known.byId.set(entry[field], place);
    }
    places.set(list, known);
  }
  const place = known.byId.get(id);
  return place === undefined ? undefined : list[place];
}
