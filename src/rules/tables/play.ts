/** Rows of the tables about stages, research and activities; further columns are added as in ./things. */

interface AnyStageRow {
  id: number;
  name_l: string;
  vitality: number;
  /** Attempts a day; -1 without limit. */
  dayAtkCount: number;
  resetCost: number[];
  /** The two pictures behind the battle. */
  background: number[];
  /** Gift of the star box. */
  starReward: number;
  gold: number;
  exp: number;
  PreviewType: number[];
  PreviewItem: number[];
  dropId: number;
  npcList: number[];
  npcLevel: number;
  npcRate: number;
}

export interface StageRow extends AnyStageRow {
  /** The stage before it. */
  reqStage: number;
  resetCount: number;
  /** A first value of 1: a story before the first fight. */
  bookShowTime: number[];
  bookId: number[];
  FirstGift: number;
  expSweep: number;
  exploreGold: number;
  exploreExp: number;
}

export interface StageSpecialRow extends AnyStageRow {
  /** The elite stage before it, and the normal stage that opens it. */
  reqSpecialStage: number;
  reqStage: number;
  specialBg: string;
  leaderPos: number;
  firstRewardGift: number;
}

export interface CampaignRow {
  id: number;
  name_l: string;
  levelLimit: number;
  bigpic: string;
}

export interface AreaRow {
  id: number;
  name_l: string;
  icon: string;
  coordinate0: number[];
  coordinate1: number[];
  coordinate2: number[];
  coordinate3: number[];
  coordinate4: number[];
  coordinate5: number[];
}

/** Lists go by the research's current level. */
export interface StudyRow {
  id: number;
  Name_l: string;
  Info_l: string;
  Icon: string;
  /** 1 development, 2 economy, 3 hunting. */
  Type: number;
  Level: number;
  CostTime: number[];
  CostItemID: number;
  CostItemCount: number[];
  /** Research that must come first; -1 for an empty place. */
  PreStudy: number[];
  PreStudyLevel1: number[];
  PreStudyLevel2: number[];
  PreStudyLevel3: number[];
  ReqLevel: number;
  DevelopBuffType: number;
  DevelopBuffValue: number[];
  /** 1 percent, 2 number, 3 item. */
  BonusType: number;
  AdditionNumber: number[];
  /** The item's drop type, and its id: the names are the wrong way round. */
  AdditionItem: number[];
  AdditionType: number[];
  Remarks_l: string;
}

export interface ActivityRow {
  id: number;
  Rank: number;
  /** The hub's tab: 2 the fourth, 1 or none the first. */
  actType?: number;
  /** Picture, and the end of the entry's skin name. */
  Entrance: string[];
  /** Class name of the panel, and its tab. */
  PanelID: string[];
  special_effects?: number;
}

export interface OnlineRewardRow {
  id: number;
  /** Seconds online. */
  unlockTime: number;
}

declare module "#protocol/table-head" {
  interface TableRows {
    stage_data: StageRow;
    stage_special_data: StageSpecialRow;
    campaign_data: CampaignRow;
    area_data: AreaRow;
    study_data: StudyRow;
    funcswitch_client: ActivityRow;
    online_reward_data: OnlineRewardRow;
  }
}
