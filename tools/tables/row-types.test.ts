/*
 * Checks the type text made from a small Markdown text, through parsing and rowTypes, which also
 * reads the real notes under resource.
 */
import { expect, test } from "vitest";
import { rowTypes } from "./row-types";
import { byId, parseSheets } from "./sheet";

const sheets = `
## shop

| Name_l | price | days | gift1 | gift2 | tab |
|---|---|---|---|---|---|
| 100 | 5 | [1,2] | 7 | 8 | bag |
| 灯 | | [] | 9 | 9 | 3 |

## a_made_one

- \`Type\`: a note alone makes no table
`;

test("row types are read off the rows", () => {
  const tables = Object.fromEntries([...parseSheets(sheets, {})].map(([name, rows]) => [name, byId(rows)]));
  // Folding white space and turning `${number}` into <number> lets the expectation be one plain
  // string.
  const types = rowTypes(tables)
    .replace(/\s+/g, " ")
    .replace(/\$\{(\w+)\}/g, "<$1>");
  expect(types).toContain(
    "{ shop: { id: number; Name_l: string; price?: number; days: number[]; " +
      "[column: `gift<number>`]: number; tab: number | string; }; }",
  );
});
