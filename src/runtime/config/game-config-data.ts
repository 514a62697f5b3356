import { Clock, registered } from "#engine";
import { audio, HttpRequest, Load, reportException } from "#framework";
import { CfgHead, type TableHead, type TableRow } from "#protocol";
import { CloseAlert } from "../closing-dialog";
import { text } from "../language";
import { readFile } from "./archive";

type Table<N extends string = string> = Record<string, TableRow<N>>;

const ARCHIVE = "cfg/config.zip";

/**
 * The configuration tables, also known as `Game.ConfigData`. Rows come in the order of their ids and are shared: copy
 * a list before sorting or changing it. A missing row is nothing special to `getValue`; the searches report it.
 */
@registered("game.common.GameConfigData")
export class GameConfigData {
  private readonly tables = new Map<string, Table>();
  private readonly arrays = new Map<string, readonly unknown[]>();
  /** What was found last: most searches are a question whether there is a row, then one for the row itself. */
  private last: { table: string; field: string; value: unknown; row: unknown } | null = null;

  /** Unpacks the loaded archive. A damaged one is fetched anew, and a second one ends the game. */
  async init(): Promise<void> {
    const start = Clock.now();
    try {
      await this.unpack().catch(async () => {
        HttpRequest.damagedCopies.add(ARCHIVE);
        await new Promise((resolve) => Load.Ins().load(ARCHIVE, resolve, null, false));
        await this.unpack();
      });
    } catch (error) {
      CloseAlert(text("common.confirm_damaged"));
      throw error;
    }
    for (const row of this.getTableArray(CfgHead.audio_volume)) audio.volumes.set(row.Audio_name, row.Audio_volume);
    console.log(`TAMSK initial config time => ${Math.round(Clock.now() - start)}`);
  }

  private async unpack(): Promise<void> {
    const archive = new Uint8Array(Load.Ins().getRes<ArrayBuffer>(ARCHIVE) ?? []);
    Load.Ins().remove(ARCHIVE, true);
    const tables: Record<string, Table> = JSON.parse(await readFile(archive, "allcfg.json"));
    for (const [name, table] of Object.entries(tables)) this.addConfig(name, table);
  }

  addConfig(name: string, table: Table): void {
    this.tables.set(name, table);
    this.arrays.delete(name);
    this.last = null;
  }

  contains(table: TableHead, id: number | string): boolean {
    return !!this.tables.get(table.name)?.[id];
  }

  getValue<N extends string>(table: TableHead<N>, id: number | string): TableRow<N> | undefined {
    const rows = this.tables.get(table.name) as Table<N> | undefined;
    if (!rows) warn(table, `:id=${id}`);
    return rows?.[id];
  }

  /** The rows by id. */
  getTable<N extends string>(table: TableHead<N>): Readonly<Table<N>> | undefined {
    const rows = this.tables.get(table.name) as Table<N> | undefined;
    if (!rows) warn(table);
    return rows;
  }

  getTableArray<N extends string>(table: TableHead<N>): readonly TableRow<N>[] {
    let rows = this.arrays.get(table.name) as readonly TableRow<N>[] | undefined;
    if (!rows) {
      rows = Object.values((this.tables.get(table.name) ?? {}) as Table<N>).filter(Boolean);
      this.arrays.set(table.name, rows);
      if (!rows.length) warn(table);
    }
    return rows;
  }

  containsValueByKey<N extends string>(
    table: TableHead<N>,
    field: keyof TableRow<N> & string,
    value: unknown,
  ): boolean {
    return this.find(table, field, value) !== undefined;
  }

  /** The first row whose field has the value; a number equals its text, and a list another with the same items. */
  getValueByKey<N extends string>(
    table: TableHead<N>,
    field: keyof TableRow<N> & string,
    value: unknown,
  ): TableRow<N> | undefined {
    const row = this.find(table, field, value);
    if (!row) warn(table, `,key=${field},value=${value}`);
    return row;
  }

  getValueByArray<N extends string>(
    table: TableHead<N>,
    field: keyof TableRow<N> & string,
    value: unknown,
  ): TableRow<N> | undefined {
    return this.getValueByKey(table, field, value);
  }

  /** All rows whose field has the value. */
  getValueByKeys<N extends string>(
    table: TableHead<N>,
    field: keyof TableRow<N> & string,
    value: unknown,
  ): TableRow<N>[] {
    const rows = this.rows(table).filter((row) => isSame(row[field], value));
    if (!rows.length) warn(table, `,key=${field},value=${value}`);
    return rows;
  }

  private find<N extends string>(
    table: TableHead<N>,
    field: keyof TableRow<N> & string,
    value: unknown,
  ): TableRow<N> | undefined {
    const { last } = this;
    if (last?.table === table.name && last.field === field && last.value === value) return last.row as TableRow<N>;
    const matches = Array.isArray(value)
      ? (row: TableRow<N>) => String(row[field]) === String(value)
      : (row: TableRow<N>) => isSame(row[field], value);
    const row = this.rows(table).find(matches);
    // a list may hold other items the next time
    if (row && !Array.isArray(value)) this.last = { table: table.name, field, value, row };
    return row;
  }

  /** As `getTableArray`, but a missing table is left to whoever searches in it. */
  private rows<N extends string>(table: TableHead<N>): readonly TableRow<N>[] {
    return this.tables.has(table.name) ? this.getTableArray(table) : [];
  }
}

function isSame(a: unknown, b: unknown): boolean {
  // biome-ignore lint/suspicious/noDoubleEquals: tables and messages give the same id as a number here, as a text there
  return a == b;
}

function warn(table: TableHead, what = ""): void {
  reportException(`warning:${table.name}${what},data = null`);
}

export const configData = new GameConfigData();
