/*
 * Writes the TypeScript source that lists the game's table names and types their rows. rowTypes
 * takes the parsed tables, joins them with the notes that readNotes collects from the Markdown
 * files, and has columnsOf print the columns of each table. A column's type travels as a string in
 * which a trailing " | undefined" means that some row lacks it; only when printed does that become
 * a "?".
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import type { Row, Table, Tables, Value } from "./sheet";

const resources = join(import.meta.dirname, "../../resource");

/** What stands between a table's heading and its rows: a sentence, and "- `column`: …" for columns that need a word. */
interface Notes {
  about?: string;
  columns: Map<string, Note>;
}

interface Note {
  /** Given where the rows don't tell all: for a column that none of them fills yet, say. */
  type?: string;
  text: string;
}

/** Types of all rows, read off the rows themselves: a column that some row leaves out is optional. */
export function rowTypes(tables: Tables): string {
  // Names announced here, one to a line, enter tableNames at once, but TableRows has an entry only
  // for tables that were passed in.
  const coming = readFileSync(join(resources, "coming/tables.txt"), "utf8").trim().split("\n");
  const names = [...new Set([...Object.keys(tables), ...coming])].sort();
  const notes = readNotes();
  const types = Object.entries(tables)
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([name, table]) => {
      const { about, columns } = notes.get(name) ?? { columns: new Map() };
      return `${comment("  ", about)}  ${name}: {\n${columnsOf(table, columns).join("")}  };\n`;
    });
  return `// Written by the build from resource/tables and tools/tables.
import type { PanelName, PanelPath } from "./classes";

export const tableNames = [
${names.map((name) => `  "${name}",\n`).join("")}] as const;

export interface TableRows {
${types.join("")}}
`;
}

function readNotes(): Map<string, Notes> {
  const notes = new Map<string, Notes>();
  const folder = join(resources, "tables");
  for (const file of readdirSync(folder).filter((name) => name.endsWith(".md"))) {
    for (const section of readFileSync(join(folder, file), "utf8").split(/^## /m).slice(1)) {
      const [heading, ...lines] = section.split("\n");
      const name = heading.trim();
      // a table may go on in other files
      const known = notes.get(name);
      // A copy of what earlier files noted, so that a later section adds columns or replaces
      // single notes.
      const columns = new Map(known?.columns);
      for (const line of lines) {
        // The type is one word without spaces, as in "- `tab` number|string: …"; lines of another
        // form give no column.
        const [, column, type, text] = /^- `([^`]+)`(?: (\S+))?: (.+)$/.exec(line) ?? [];
        if (column) columns.set(column, { type, text });
      }
      const about = /^(?:[^|\s-].*\n)+/m.exec(lines.join("\n"))?.[0];
      notes.set(name, { about: about?.trim().replaceAll("\n", " ") ?? known?.about, columns });
    }
  }
  return notes;
}

const isPanel = (value: Value) => typeof value === "string" && /^game\.(ui|scene)\./.test(value);

const comment = (indent: string, text?: string) => (text ? `${indent}/** ${text} */\n` : "");

function columnsOf(table: Table, notes: Notes["columns"]): string[] {
  const rows = Object.values(table);
  const columns = new Map<string, string>();
  for (const column of new Set(rows.flatMap((row) => Object.keys(row)))) columns.set(column, typeOf(rows, column));
  // A noted type replaces the whole type read off the rows, the mark for optional included, so it
  // has to say "|undefined" itself to keep that. A column that no row fills is added at the end,
  // as optional.
  for (const [column, { type }] of notes)
    if (type) columns.set(column, columns.has(column) ? type.replace("|", " | ") : `${type} | undefined`);

  const families = new Map<string, string[]>();
  for (const column of columns.keys()) {
    // "$$" in a replacement stands for one dollar sign: gift1 and gift2 both become
    // `gift${number}`. Only the first run of digits counts.
    const family = column.replace(/\d+/, "$${number}");
    families.set(family, [...(families.get(family) ?? []), column]);
  }
  return [...families].flatMap(([family, members]) => {
    // Types are compared with their " | undefined", so a required gift1 and an optional gift2 are
    // printed one by one.
    const types = new Set(members.map((column) => columns.get(column)));
    // what is numbered is read by number
    const isFamily = members.length > 1 && types.size === 1;
    if (isFamily)
      return `${comment("    ", notes.get(members[0])?.text)}    [column: \`${family}\`]: ${[...types][0]};\n`;
    return members.map((column) => {
      const type = columns.get(column) as string;
      const filled = type.replace(/ \| undefined$/, "");
      return `${comment("    ", notes.get(column)?.text)}    ${column}${filled === type ? "" : "?"}: ${filled};\n`;
    });
  });
}

function typeOf(rows: Row[], column: string): string {
  const values = rows.map((row): Value | undefined => row[column]);
  const filled = values.filter((value) => value !== undefined);
  // readRow leaves empty cells out: a price of 5 in one row and none in the next gives "number |
  // undefined".
  return filled.length < values.length ? `${union(filled)} | undefined` : union(filled);
}

function union(values: Value[]): string {
  // The length is asked first because every() is true for an empty list.
  if (values.length && values.every(isPanel)) return "PanelName";
  if (values.length && values.every((value) => Array.isArray(value) && isPanel(value[0]))) return "PanelPath";
  const lists = values.filter((value) => Array.isArray(value));
  const types = new Set<string>(values.filter((value) => !Array.isArray(value)).map((value) => typeof value));
  if (lists.length) {
    // All lists of a column are judged together: [1,2] and [] give number[]. If all are empty, the
    // items count as numbers.
    const items = union(lists.flat()) || "number";
    types.add(items.includes("|") ? `(${items})[]` : `${items}[]`);
  }
  return [...types].sort().join(" | ");
}
