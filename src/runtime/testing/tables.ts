import { CfgHead, type TableName, type TableRow } from "#protocol";
import { GameConfigData } from "../config/game-config-data";
import { Game } from "../game";

/** Rows by id, with the columns that a test needs. */
export type TestTables = { [N in TableName]?: Record<number, Partial<TableRow<N>>> };

export const byId = <T extends { id: number }>(rows: readonly T[]): Record<number, T> =>
  Object.fromEntries(rows.map((row) => [row.id, row]));

/** Fills the configuration with these tables; all others are empty. */
export function useTables(tables: TestTables): void {
  // without what the store remembers of earlier ones
  Object.assign(Game.ConfigData, new GameConfigData());
  for (const name of Object.keys(CfgHead) as TableName[]) Game.ConfigData.addConfig(name, tables[name] ?? {});
}
