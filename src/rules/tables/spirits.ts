/** Rows of the tables about spirits; further columns are added as in ./things. */

/** Values separated by "|"; a single one may be a number. */
export type TextList = string | number;

export interface SpiritRow {
  id: number;
  Name_l: string;
  Remak_l: string;
  Describe_l: string;
  Des_l: string;
  explore_show_l: string;
  /** 1 to 4: its job. */
  Type: number;
  Grade: number;
  Rank: number;
  /** By advance stage. */
  Quality: TextList;
  /** Talent ids by advance stage. */
  Talent: TextList;
  SpiritsModelId: number;
  /** Its look once awakened; 0 for none. */
  AwakSpiritsModelId: number;
  NormalSkill: number;
  ActiveSkill: number;
  FurySkill: number;
  PassiveSkill: number;
  InitialATK: number;
  InitialDEF: number;
  InitialHP: number;
  InitialPower: number;
  Speed: number;
  SpeedCoe: number;
  IfAdvance: number;
  FateID: number[];
  FateBuff: number[];
  FateValue: number[];
  /** Pieces that make the spirit. */
  fragmentNumber: number;
  /** What as many pieces of an owned spirit turn into. */
  DecCount: number;
  IsLimited: number;
  radar_hp: number;
  radar_atk: number;
  radar_def: number;
  radar_speed: number;
  radar_decri: number;
  radar_cri: number;
  explore_addition: number;
  high: string;
  weight: string;
  birthday: string;
}

export interface SpiritModelRow {
  id: number;
  SpiritsID: number;
  HalfLengthPhoto: string;
  SpiritsHeadSculp: string;
  /** "x|y|scale" */
  OffsetSpirits: string;
  SpiritsModelName_1: string;
  SpiritsModel: string;
  TextureCounts: number;
  ClickDubbing: string;
  FuryDubbing: string;
  SummonDubbing: string;
  Offset: string;
  OffsetEnemyFury: string;
  FurySkillPosHead: number[];
  FurySkillPosChest: number[];
  fightEffect?: string[];
}

export interface SpiritPieceRow {
  id: number;
  name_l: string;
  Quality: number;
  /** The spirit whose picture it shows. */
  iconId: number;
  desc_l: string;
  Grade: number;
  GetWays_1: number[];
  GetWays_2: number;
  GetWays_3: number[];
  GetWays_4: number;
  GetWays_5: number;
  GetWays_6: number;
  GetWays_7: number;
  GetWays_8: number[];
  GetWays_13: number;
}

export interface SpiritCollectRow {
  id: number;
  SkinsID: number;
  hdpic: string;
  OffsetSpirits: number[];
  collectbuff: number;
  collectbuffvalue: number;
  grade: number;
  order: number;
}

export interface TalentRow {
  TalentDesc: string;
  AttackPlus: number;
  DefensePlus: number;
  BloodPlus: number;
}

export interface SpiritExpRow {
  Exp: number;
}

export interface SpiritReformRow {
  /** The highest level of that step. */
  Level: number;
  Power: number;
  ReformTime: number;
}

export interface BreakRateRow {
  id: number;
  ATKRate: number;
  DEFRate: number;
  HPRate: number;
  InitialRate: number;
  SpeedRate: number;
  NeedLevel: number[];
  // costs; -1 for none
  BreakCostPiece: number;
  AdvanceCostItemID: number;
  AdvanceCostItemCount: number;
  AdvanceCostTokenType: number;
  AdvanceCostTokenID: number;
  AdvanceCostTokenCount: number;
  AdvanceCostGoldCount: number;
}

export interface BuffDepictRow {
  id: number;
  /** 0 for plain values; others are hundredths of a percent. */
  Type: number;
  depict_l: string;
  depictAll_l: string;
  rise_l: string;
  descend_l: string;
  Pic: string;
}

declare module "#protocol/table-head" {
  interface TableRows {
    spirits_data: SpiritRow;
    spirits_model: SpiritModelRow;
    spirits_piece_data: SpiritPieceRow;
    spirit_collect_data: SpiritCollectRow;
    talent: TalentRow;
    spirits_exp: SpiritExpRow;
    spirits_reform: SpiritReformRow;
    break_rate: BreakRateRow;
    buff_depict: BuffDepictRow;
  }
}
