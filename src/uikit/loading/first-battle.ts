/** What the first battle shows. The page fetches it beside the code, so nothing else is imported here. */
export const FIRST_BATTLE = {
  pictures: ["assets/battle_bg/battle_background7.jpg", "assets/battle_bg/battle_plate7.png"],
  figures: [
    "furyskill_bailang",
    "a31000bailang",
    "battle_furyready",
    "furyup",
    "hpup",
    "huadong_shifa_shuidi",
    "huadong_shifa_kuosan",
    "huadong_shifa_baiguang",
    "difangnuqi",
  ],
};
