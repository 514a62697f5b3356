/** Rows of the tables about the growth of spirits and equipment; further columns are added as in ./things. */

/** What a breakthrough of a spirit brings beside its growth. */
export interface BreakBuffRow {
  id: number;
  SpiritsID: number;
  /** The breakthrough's place in `break_rate`. */
  SpiritsCoe: number;
  BuffID: number;
  BuffValue: number;
  ToAll: number;
  /** It wakes the passive skill; it brings the awakened look. */
  IsPassive: number;
  IsSkin: number;
}

/** The lists belong together: one entry each for a cost. */
export interface SpiritStarRow {
  id: number;
  needLevel: number;
  costType: number[];
  costId: number[];
  costNumber: number[];
  buffNumber: number[];
}

/** By the level reached. */
export interface EquipStrengthenRow {
  upCost: number;
}

export interface CoefficientRow {
  coefficient: number;
}

declare module "#protocol/table-head" {
  interface TableRows {
    break_buff: BreakBuffRow;
    spirit_star_data: SpiritStarRow;
    equip_strengthen: EquipStrengthenRow;
    equip_type_coefficient: CoefficientRow;
    equip_quality_coefficient: CoefficientRow;
  }
}
