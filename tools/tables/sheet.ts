import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";

export type Value = string | number | Value[];
export type Row = Record<string, Value>;
/** Rows by id, in the order of the game: ids are whole numbers. */
export type Table = Record<string, Row>;
export type Tables = Record<string, Table>;

/** Turns a cell of a column "name:kind" into what the table holds. */
export type Kinds = Record<string, (text: string) => Value>;

function plain(column: string, text: string): Value {
  // texts for the player
  if (column.endsWith("_l") && !text.startsWith('["')) return text;
  if (/^-?\d+(\.\d+)?$/.test(text)) return Number(text);
  if (/^\[.*\]$/.test(text)) return JSON.parse(text) as Value;
  return text;
}

const cells = (line: string) =>
  line
    .replace(/^\||\|$/g, "")
    .split(/(?<!\\)\|/)
    .map((cell) => cell.trim().replaceAll("\\|", "|"));

/** The Markdown tables of a text by their headings. An empty cell leaves its column out; rows without an id are counted. */
export function parseSheets(text: string, kinds: Kinds): Map<string, Row[]> {
  const sheets = new Map<string, Row[]>();
  let name = "";
  let rows: Row[] = [];
  let columns: string[] | undefined;
  for (const line of text.split("\n")) {
    const heading = /^## (\w+)$/.exec(line.trim());
    if (heading) {
      name = heading[1];
      columns = undefined;
    } else if (line.startsWith("|")) {
      const values = cells(line.trim());
      if (!columns) {
        columns = values;
        rows = [];
        sheets.set(name, rows);
      } else if (!/^-+$/.test(values[0])) rows.push(readRow(columns, values, kinds, rows.length + 1));
    }
  }
  return sheets;
}

function readRow(columns: string[], values: string[], kinds: Kinds, number: number): Row {
  if (values.length !== columns.length) throw new Error(`${columns.length} columns, but: ${values.join(" | ")}`);
  const row: Row = columns.includes("id") ? {} : { id: number };
  columns.forEach((column, i) => {
    const [name, kind] = column.split(":");
    if (kind && !kinds[kind]) throw new Error(`"${column}": there are only :${Object.keys(kinds).join(" :")}`);
    if (values[i]) row[name] = kind ? kinds[kind](values[i]) : plain(name, values[i]);
  });
  return row;
}

export function readSheets(folder: string, kinds: Kinds): Map<string, Row[]> {
  const all = new Map<string, Row[]>();
  for (const file of readdirSync(folder)
    .filter((name) => name.endsWith(".md"))
    .sort()) {
    try {
      for (const [name, rows] of parseSheets(readFileSync(join(folder, file), "utf8"), kinds)) {
        // features add their rows to what all share, such as err_code
        const together = [...(all.get(name) ?? []), ...rows];
        const ids = together.map(({ id }) => id);
        const twice = ids.find((id, i) => ids.indexOf(id) < i);
        if (twice !== undefined) throw new Error(`the table ${name} has two rows ${twice}`);
        all.set(name, together);
      }
    } catch (error) {
      throw new Error(`${file}: ${(error as Error).message}`);
    }
  }
  return all;
}

export function byId(rows: Row[]): Table {
  return Object.fromEntries(rows.map((row) => [row.id, row]));
}
