import { type TableRows, tableNames } from "../generated/tables";

// biome-ignore lint/suspicious/noExplicitAny: a table without rows yet
export type UntypedRow = Record<string, any>;

/** The row type of a table, as its sources have it: `TableRow<"item">`. */
export type TableRow<N extends string = string> = N extends keyof TableRows ? TableRows[N] : UntypedRow;

/** Names a configuration table; its `name` also stands for the type of its rows. */
export interface TableHead<N extends string = string> {
  readonly name: N;
}

export type TableName = (typeof tableNames)[number];

export const CfgHead = Object.fromEntries(tableNames.map((name) => [name, { name }])) as {
  readonly [N in TableName]: TableHead<N>;
};
