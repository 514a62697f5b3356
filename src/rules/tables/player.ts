/** Rows of the tables about players and guilds; further columns are added as in ./things. */

export interface LevelRow {
  /** To the next level. */
  exp: number;
  vitalityLimit: number;
  /** Pictures of what the level opens. */
  desc_img: string[];
  id: number;
  nextFunction: number;
  desc_l: string;
  jumpView1?: string[];
  jumpView2?: string[];
}

export interface HeadRow {
  headSculp: string;
  id: number;
  headName_l: string;
  unlock_l: string;
  haveTime_l: string;
}

export interface PictureFrameRow {
  id: number;
  name_l: string;
  resources: string;
  quality: number;
  describe_l: string;
  /** Animation around the icon. */
  effects: string;
  validity_period: number;
}

export interface LeadPersonRow {
  suitName_l: string;
  suiticon: string;
  showLabel_l: string;
  HalfLengthPhoto: string;
  id: number;
  quality: number;
  getLabel_l: string;
  SpiritsModel: string;
  runner: string;
  datumModel: string;
}

export interface VipPrivilegeRow {
  id: number;
  /** By VIP level. */
  number: number[];
  display: number;
  percentage: number;
  describe_l: string;
}

export interface GlobalOptionRow {
  id: number;
  Num: number;
  Des_l: string;
  Tips_l: string;
}

export interface GlobalOptionsArrayRow {
  id: number;
  Num: number[];
}

export interface GuildLevelRow {
  /** Needed to reach the level. */
  exp: number;
  /** Members it may have. */
  number: number;
  id: number;
}

export interface GuildIconRow {
  id: number;
  /** 1 emblem, 2 background. */
  type: number;
  icon: string;
}

export interface GuildPermissionsRow {
  name_l: string;
  icon: string;
  permissions: number[];
}

declare module "#protocol/table-head" {
  interface TableRows {
    level_data: LevelRow;
    user_head_data: HeadRow;
    picture_frame: PictureFrameRow;
    lead_person_data: LeadPersonRow;
    vip_privilege: VipPrivilegeRow;
    global_options: GlobalOptionRow;
    global_options_array: GlobalOptionsArrayRow;
    guild_level: GuildLevelRow;
    guild_icon: GuildIconRow;
    guild_permissions: GuildPermissionsRow;
  }
}
