import { readdirSync, statSync } from "node:fs";
import { join } from "node:path";
import type { TableName, TableRow } from "#protocol";
import type { Option, OptionList, Privilege } from "#protocol/requests/options";
import { buildTables } from "../../tools/tables/build";

const folder = join(import.meta.dirname, "../../resource/tables");
let tables: ReturnType<typeof buildTables> = {};
let builtFrom = 0;

/** Reads the tables again if their sources have changed. */
export function refreshTables(): void {
  const changed = Math.max(...readdirSync(folder).map((file) => statSync(join(folder, file)).mtimeMs));
  if (changed === builtFrom) return;
  builtFrom = changed;
  try {
    tables = buildTables();
  } catch (error) {
    console.error("[game server] the tables stay as they were:", error);
  }
}

/** The features load before the tables are read. */
function read(table: TableName) {
  if (!builtFrom)
    throw new Error(
      `Nobody has read the table ${table} yet: ask for its rows in a function, not at the top of a file.`,
    );
  return tables[table];
}

export function row<N extends TableName>(table: N, id: number | string): TableRow<N> | undefined {
  return read(table)?.[id] as TableRow<N> | undefined;
}

const lists = new WeakMap<object, unknown[]>();

/** In the order of their ids. Everybody gets the same list. */
export function rows<N extends TableName>(table: N): readonly TableRow<N>[] {
  const all = read(table) ?? {};
  const list = lists.get(all) ?? Object.values(all);
  lists.set(all, list);
  return list as TableRow<N>[];
}

/** A number of `global_options`. */
export function option(id: Option): number {
  return row("global_options", id)?.Num ?? 0;
}

/** A list of `global_options_array`. */
export function optionList(id: OptionList): readonly number[] {
  return row("global_options_array", id)?.Num ?? [];
}

/** What a VIP level gives. */
export function privilege(id: Privilege, vip: number): number {
  return row("vip_privilege", id)?.number[vip] ?? 0;
}
