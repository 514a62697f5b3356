import type { RewardList } from "./rewards";
import type { Row, Tables, Value } from "./sheet";

/** What the makers of tables work with. */
export interface Source {
  /** The rows of a sheet under resource/tables. */
  sheet(name: string): Row[];
  /** The same of a sheet that is only material, and no table of the game itself. */
  material(name: string): Row[];
  /** "bag/1": the class of a panel, and its tab. */
  panel(text: string): Value[];
  gifts: RewardList;
  drops: RewardList;
}

export type Maker = (source: Source) => Tables;

/** The words of a cell. */
export const words = (cell: unknown): string[] =>
  String(cell ?? "")
    .trim()
    .split(/\s+/)
    .filter(Boolean);

export const range = (from: number, to: number): number[] => Array.from({ length: to - from + 1 }, (_, i) => from + i);
