/** Rows of the tables about skills, fighters and challenges; further columns are added as in ./things. */

import type { TextList } from "./spirits";

export interface PassiveSkillRow {
  id: number;
  SkillIcon: string;
  SkillName_l: string;
  /** "{0}" is the place for what a reform adds. */
  SkillMark_l: string;
}

export interface SkillRow extends PassiveSkillRow {
  /** As `Skill.Type`. */
  SkillType: number;
  /** 4: each target has a cartoon of its own. */
  FurySkillType: number;
  /** "-1" for none. */
  SkillCartoon: string;
  /** More than one: the cartoons of several targets come one after another. */
  ATKTimes: number;
}

/** A fury skill's own show. All lists go by its strikes. */
export interface SkillCartoonRow {
  /** Its figure. */
  name_l: string;
  frames: number[];
  /** Of the damage, in percent. */
  percentage: number[];
  /** Milliseconds. */
  shake: number[];
  /** Where it strikes an enemy: 1 head, 2 chest. */
  FurySkillPos: number;
}

/** An opponent that is no player; by 10000000 × type of the fight + its id. */
export interface NpcNameRow {
  name_l: string;
  /** Pairs of a round and the group of lines that are said in it. */
  BattleDialog: number[];
}

export interface BattleDialogRow {
  DialogGroup: number;
  /** 1: the enemy speaks. */
  Camp: number;
  /** 1 to 5. */
  Position: number;
  Txt_l: string;
  /** Milliseconds. */
  Interval: number;
  Dubbing?: string;
}

export interface BuffEventRow {
  /** The event is announced by its name. */
  showName?: number;
}

/** By spirit; both lists go by the reform step. */
export interface ReformSkillRow {
  SkillId: number[];
  /** Hundredths of a percent. */
  EnemyDamage: number[];
}

export interface FightingBuffNameRow {
  id: number;
  [name: `name_${number}_l`]: string;
}

export interface NpcRow {
  id: number;
  Name_l: string;
  /** 1 to 4: its job. */
  Type: number;
  Quality: TextList;
  /** Its model. */
  ShikiModelId: number;
  NormalSkill: number;
  ActiveSkill: number;
  FurySkill: number;
  /** How its hit points are shown. */
  Hptype: number;
}

export interface AwakenStageRow {
  id: number;
  /** The line it belongs to, 1 to 4, and its place in it. */
  type: number;
  levelNum: number;
  /** -1 for the last. */
  nextStage: number;
  giftid: number;
  npcList: number[];
}

export interface TowerStageRow {
  /** The floor. */
  id: number;
  /** Special gift for the first one to pass; 0 for none. */
  fiveFirst: number;
  gift: number;
  firstGift: number;
  npcList: number[];
  leaderPos: number;
}

declare module "#protocol/table-head" {
  interface TableRows {
    skill_data: SkillRow;
    skill_passive_data: PassiveSkillRow;
    spirits_reform_skill: ReformSkillRow;
    fighting_buff_name: FightingBuffNameRow;
    skill_cartoon: SkillCartoonRow;
    npc_data: NpcRow;
    npc_name: NpcNameRow;
    first_battle_dialog: BattleDialogRow;
    buff_battle_event: BuffEventRow;
    awaken_new_data: AwakenStageRow;
    tower_stage_data: TowerStageRow;
  }
}
