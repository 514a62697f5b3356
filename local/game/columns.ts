/** What is given, and what it is worth to the guild and to the donor. */
type DonationRow = Record<"id" | "type" | "Item" | "Count" | "contribution" | "currency", number>;

/** What a skill does in a fight. */
export interface SkillEffect {
  /** Whom it meets: "front", "weak", "two", "three" or "all" of the enemies, "ally", "allies" or "self". */
  Aim: string;
  /** Share of the attack, in ten-thousandths. */
  Power: number;
  /** What it does besides, how strongly (in ten-thousandths) and for how many turns. */
  Buff: number;
  BuffValue: number;
  Rounds: number;
}

/**
 * Columns that the server reads and the client's row types do not have, or need not have. They join those types, so a
 * screen may describe a table as it likes.
 */
export interface Columns {
  all_demon_set_chapter: { gift: number };
  all_demon_set_debris: { id: number; chapter: number; spirit: number };
  awaken_everyday_reward_data: { id: number; giftid: number };
  awaken_star_data: Record<"id" | "starNum" | "freeReward" | "buyReward" | "buyType" | "bugNum", number>;
  challenge_task: { id: number; Counts: string; Number: number; Reward: number };
  challenge_task_star: { id: number; ReqStar: number; Reward: number };
  equip_refining_growth: Record<`percentage_${number}`, number[] | undefined>;
  explore_base_data: { hurryCostItem: number; hurryCostMoney: number[] };
  explore_level_limit: { levelLimit: number };
  explore_talk_data: { id: number };
  guild_donation_magatama: DonationRow & { number: number };
  guild_donation_material: DonationRow;
  guild_level: { id: number };
  guardian_consumption: Record<"type_1" | "item_1" | "type_2" | "item_2", number> &
    Record<"number_1" | "number_2", number[]>;
  guardian_data: { PieceNum: number };
  incanter_base: { dropId: number[] };
  incanter_get_data: { cost: number; dropId: number };
  modul_guide_chapter: { ChapterGift: number };
  modul_guide_task: { id: number; chapter: number; Reward: number; Progress: number } & Record<
    "Task_goalN" | "Task_goalX" | "Task_goalY",
    number | undefined
  >;
  newplayer_guide: { Step: number };
  newplayer_guide_step: { KeyStep: number };
  npc_data: Record<"InitialATK" | "InitialDEF" | "InitialHP" | "InitialPower" | "Speed", number>;
  one_in_more: { gift_list: number[] };
  online_reward_data: { unlockTime: number; gift: number };
  refining_equipment: Record<`upCost${number}`, number[] | undefined>;
  skill_data: SkillEffect;
  skill_passive_data: { Buff: number; BuffValue: number };
  spirit_star_item: { id: number; replace: number[] };
  spirits_data: { explore_addition: number };
  stage_data: { dropId: number };
  stage_special_data: { dropId: number };
  stage_fight_reward: { id: number; stages: number; giftId: number };
  story_reward: { daymin: number; daymax: number; gift1: number };
  suit_exchange: Record<"id" | "itemtype" | "itemid" | "costitemid" | "costcount" | "limittimes", number>;
  summon_expend_data: { id: number; freeSummon: number; freeSummonNumebei: number } & Record<
    `${"once" | "times"}Consume${"Type" | "Id" | "Number"}${"First" | "Second"}`,
    number
  >;
  troop_recommend_data: { spiritId: number[]; rewardid: number };
  vip_level: { exp: number };
}
