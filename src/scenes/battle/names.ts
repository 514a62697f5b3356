/** The battle's effect animations. */
export const EnumRes = {
  new_dead_effect: "battle_dead",
  new_atk1_effect: "atk1_effect",
  new_battle_effect_activeskill: "battle_effect_activeskill",
  new_battle_effect_activeskill_baodian: "battle_effect_activeskill_baodian",
  new_gethit_effect: "gethit1_effect",
  furyreadyEffect: "battle_furyready",
  new_furyup_effect: "furyup",
  new_hpup_effect: "hpup",
  shuidu: "huadong_shifa_shuidi",
  nuqi_difang_jineng: "difangnuqi",
  baiguang: "huadong_shifa_baiguang",
  furyin: "battle_effect_furyin",
  kuosan: "huadong_shifa_kuosan",
  battle_mpskillbase: "battle_mpskillbase",
  jineng_shanghaibaoji: "shanghaibaoji",
} as const;

/** The battle's events on the bus. */
export const EventType = {
  /** [position, HP, maximum HP] of a defender. */
  DefHpEventChange: "HpEventChange",
  /** [position, fury points] of a defender. */
  DefMpEventChange: "MpEventChange",
  /** The position that the camera moved to. */
  SceneMoveComplateEvent: "SceneMoveComplateEvent",
} as const;
