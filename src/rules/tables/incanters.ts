/** Rows of the tables about incanters; further columns are added as in ./things. */

export interface IncanterRow {
  id: number;
  name_l: string;
  suit: number;
  incanterType: number;
  quality: number;
  /** Which of the experience columns it goes by, from 1. */
  exp: number;
  levelBuffId: number;
}

export interface IncanterSuitRow {
  id: number;
  icon: string;
  showLabel_l: string;
}

export interface IncanterTypeRow {
  /** Highest level; -1 for none of its own. */
  levelMax: number;
  /** By the refine level. */
  remouldCostPoint: number[];
}

export interface IncanterColorRow {
  /** Highest refine level. */
  limitLevel: number;
  startGroup: number;
}

/** By growth group and level: 1000 * group + level. What each type of incanter gives. */
export type IncanterGrowupRow = Record<`startBuff_${number}`, number>;

/** By level. */
export interface IncanterExpRow {
  /** By the incanter's `exp`. */
  exp: number[];
}

export interface IncanterBaseRow {
  /** The player levels that open the places. */
  openlevel: number[];
  costMoney: number;
  costGold: number[];
}

declare module "#protocol/table-head" {
  interface TableRows {
    incanter_data: IncanterRow;
    incanter_suit_data: IncanterSuitRow;
    incanter_type: IncanterTypeRow;
    incanter_color: IncanterColorRow;
    incanter_growup: IncanterGrowupRow;
    incanter_exp_data: IncanterExpRow;
    incanter_base: IncanterBaseRow;
  }
}
