import { whiteWolf } from "../cast";
import { beastHead } from "../figure/beast";
import { emblem, icon } from "../icons";
import { centred } from "../lettering";
import type { Picture } from "../raster";
import { ellipse, INK, mix, Sketch, star } from "../sketch";
import { GOLD, glyph, glyphs, panel, picture, QUALITIES, range, TYPE_COLORS, token, word } from "./draw";

/** Curled up around its tail. */
function sleepingWolf(): string {
  const [fur, shade] = whiteWolf.colors;
  const body = new Sketch(7)
    .fill("M-118,28Q-130,-62 -30,-78Q92,-92 122,-14Q138,62 40,72Q-96,84 -118,28Z", fur)
    .line("M96,-36Q112,2 88,34M70,-52Q86,-38 88,-24", mix(shade, INK, 0.2), 4)
    .fill("M112,10Q150,58 70,88Q-10,108 -66,84Q-20,82 -18,62Q30,66 66,40Q92,20 112,10Z", mix(fur, shade, 0.25))
    .inside("M-66,84Q-20,82 -18,62Q8,64 26,58Q24,82 -8,94Q-40,94 -66,84Z", shade);
  const head = beastHead({ ...whiteWolf, mien: "asleep" });
  const breath = new Sketch(5).cord("M-9,-9H9L-9,9H9", "#e6f4ff", 5).svg();
  return `<g transform="translate(96 84) scale(0.68)">${body.svg()}<g transform="translate(-52 18) rotate(-10) scale(0.98)">${head.svg()}</g></g><g transform="translate(142 26)">${breath}</g><g transform="translate(166 12) scale(0.7)">${breath}</g>`;
}

const [CLAY, CLAY_SHADE] = ["#d8584e", "#8a2f48"];
const [JADE, JADE_SHADE] = ["#5bb78e", "#2c6f68"];
const CRUMB = "#fff1dc";
const crumbs = (...places: [x: number, y: number][]) => places.map(([x, y]) => ellipse(x, y, 4, 2.6)).join("");

/** What is left of the three meals of a day. */
function emptyBowl(): string {
  return new Sketch(5)
    .fill("M54,116H96V128H54Z", CLAY_SHADE)
    .fill("M18,66Q22,116 62,120H88Q128,116 132,66Z", CLAY)
    .fill(ellipse(75, 66, 57, 17), mix(CLAY, "#ffffff", 0.35))
    .fill(ellipse(75, 69, 45, 11), CLAY_SHADE)
    .raw(`<path d="${crumbs([62, 72], [84, 74], [96, 68])}" fill="${CRUMB}"/>`)
    .cord("M12,50L138,40M12,58L138,52", "#c98a52", 5)
    .svg();
}

function emptyCup(): string {
  return new Sketch(5)
    .fill(ellipse(75, 112, 58, 17), mix(JADE, "#ffffff", 0.35))
    .cord("M108,66Q138,66 132,86Q126,102 102,98", JADE, 9)
    .fill("M34,52Q36,112 62,114H88Q114,112 116,52Z", JADE)
    .fill(ellipse(75, 52, 41, 13), mix(JADE, "#ffffff", 0.35))
    .fill(ellipse(75, 55, 31, 8), JADE_SHADE)
    .raw(`<path d="M62,56Q70,48 80,56Q70,60 62,56Z" fill="#9fc77a"/>`)
    .svg();
}

function emptySteamer(): string {
  const [straw, band] = ["#c9a878", "#8a6a4a"];
  return new Sketch(5)
    .fill("M14,66V104Q20,128 75,130Q130,128 136,104V66Z", straw)
    .line("M16,92Q30,112 75,113Q120,112 134,92", band, 6)
    .fill(ellipse(75, 66, 61, 22), mix(straw, "#ffffff", 0.35))
    .fill(ellipse(75, 68, 50, 15), band)
    .line("M38,62L112,62M30,69L120,69M40,76L110,76", straw, 3)
    .raw(`<path d="${crumbs([58, 66], [88, 72], [100, 64])}" fill="${CRUMB}"/>`)
    .svg();
}

/** Things with three looks: not yet, ready, taken. */
export function chests(): Picture[] {
  const chest = (path: string, state: number, palette: string, size = 96): Picture => {
    if (state === 2) return picture(path, size, size, `<g opacity="0.65">${icon("open-chest", "silver", size)}</g>`);
    return glyph(path, size, state ? "open-treasure-chest" : "locked-chest", palette);
  };
  return [0, 1, 2].flatMap((state) => [
    chest(`ui/all_demon_set/ui_all_demon_set_areaBoxBtn${state + 1}`, state, "gold"),
    chest(`ui/everyday_task/task_BoxBtn${state + 1}`, state, "bronze", 80),
    chest(`ui/everyday_task/task_superBoxBtn${state + 1}`, state, "gold", 96),
    chest(`ui/challenge_task/challenge_box1_${state}`, state, "bronze", 80),
    chest(`ui/challenge_task/challenge_box2_${state}`, state, "gold", 96),
    ...(state < 2 ? [chest(`ui/troop_recommend/ui_troop_recommend_box2_${state}`, state * 2, "violet", 80)] : []),
  ]);
}

function mole(kind: number, dizzy: boolean): string {
  const fur = ["#9a6a4a", "#f0b84a", "#4a4468"][kind];
  const sketch = new Sketch(5)
    .fill(`${ellipse(34, 40, 14)}${ellipse(96, 40, 14)}`, fur)
    .fill("M20,128Q14,26 65,24Q116,26 110,128Z", fur)
    .inside(ellipse(65, 92, 28, 22), "#ffe2c4")
    .raw(`<path d="${ellipse(65, 76, 8, 6)}" fill="${INK}"/>`)
    .line("M65,84Q56,98 48,92M65,84Q74,98 82,92", INK, 3);
  if (dizzy) sketch.line("M40,54L54,68M54,54L40,68M76,54L90,68M90,54L76,68", INK, 5);
  else
    sketch.raw(
      `<path d="${ellipse(47, 61, 6, 8)}${ellipse(83, 61, 6, 8)}" fill="${INK}"/><circle cx="49" cy="58" r="2.4" fill="#fff"/><circle cx="85" cy="58" r="2.4" fill="#fff"/>`,
    );
  if (kind === 2) sketch.cord("M65,24Q70,8 86,10", "#f2704a", 5);
  return sketch.svg();
}

/** The town's money: two coins with a square hole, one behind the other. */
function coins(): string {
  const coin = (x: number, y: number, r: number) =>
    new Sketch(4)
      .fill(ellipse(x + 1, y + 3, r), "#b5652a")
      .fill(ellipse(x, y, r), "#f5bd45")
      .line(ellipse(x, y, r * 0.76), "#c9762a", 2)
      .line(`M${x - r * 0.8},${y - r * 0.3}A${r * 0.86},${r * 0.86} 0 0,1 ${x + r * 0.1},${y - r * 0.86}`, "#fff3c4", 3)
      .raw(
        `<rect x="${x - r * 0.27}" y="${y - r * 0.27}" width="${r * 0.54}" height="${r * 0.54}" rx="1" fill="${INK}"/>`,
      )
      .svg();
  return coin(36, 18, 14) + coin(23, 30, 19);
}

export function screens(): Picture[] {
  const bar = (color: string) =>
    `<rect x="0" y="3" width="542" height="14" rx="7" fill="${color}"/><rect x="6" y="5" width="530" height="4" rx="2" fill="#fff" opacity="0.45"/>`;
  return [
    picture("ui/story_stage/ui_story_stage_gray", 100, 30, `<rect y="11" width="100" height="8" fill="#8b86a8"/>`),
    picture(
      "ui/story_stage/ui_story_stage_red",
      100,
      30,
      `<rect y="9" width="100" height="12" fill="#e8604c"/><rect y="11" width="100" height="3" fill="#ffc0a8"/>`,
    ),
    picture(
      "ui/story_stage/ui_story_stage_yellow",
      100,
      30,
      `<rect y="9" width="100" height="12" fill="${GOLD}"/><rect y="11" width="100" height="3" fill="#fff3c8"/>`,
    ),
    ...range(4, (i) =>
      picture(
        `ui/battle_statistics/battle_statistics_blood${i}`,
        156,
        16,
        `<rect width="156" height="16" rx="8" fill="${["#e8604c", "#5a8fd8", "#54b078", "#e8a03c"][i]}"/><rect x="6" y="3" width="144" height="4" rx="2" fill="#fff" opacity="0.4"/>`,
      ),
    ),
    picture(
      "ui/loadingres/loadingres_bg",
      582,
      40,
      `<rect x="1" y="1" width="580" height="38" rx="19" fill="${INK}"/><rect x="4" y="4" width="574" height="32" rx="16" fill="#3a2f6e" stroke="${GOLD}" stroke-width="2"/>`,
    ),
    picture(
      "ui/loadingres/loadingres_bg2",
      560,
      20,
      `<rect width="560" height="20" rx="9" fill="#c9762a"/>${bar(GOLD)}`,
    ),
    glyph("ui/loadingres/loadingres", 60, "wolf-head", "paper"),
    token("ui/mian/whitewolf1", 190, "#4b3a86", `<path d="${star(0, 0, 66, 52, 12)}" fill="${GOLD}" opacity="0.35"/>`),
    picture(
      "ui/mian/whitewolf2",
      190,
      190,
      `${sleepingWolf()}<g transform="translate(95 166)">${centred("唤醒", 32, "gold")}</g>`,
    ),
    token("icon/battle_guardian/battle_guardian_empty", 120, "#3f3870", emblem("paw-print", "night", 70)),
    picture(
      "common/iconPiece",
      30,
      30,
      new Sketch(3)
        .fill("M12,3L25,9L23,20L13,27L5,17Z", GOLD)
        .inside("M12,3L25,9L15,15Z", "#fff3c8", 0)
        .inside("M15,15L13,27L5,17Z", "#c9762a", 0)
        .svg(),
    ),
    glyph("common/common_up", 32, "upgrade", "jade"),
    word("common/common_power_ts", "战力", 40),
    word("common/common_new_e", "新", 28, "fall"),
    picture("icon/currency/icon_gold", 56, 56, coins()),
    panel("common/common_contentbg_2", 120, 60, "#4b3a86"),
    picture(
      "common/common_add",
      36,
      36,
      new Sketch(3)
        .fill(ellipse(18, 18, 15), "#54b078")
        .line("M10,18H26M18,10V26", "#fff", 4)
        .svg(),
    ),
    picture("common/common_star_small", 20, 20, new Sketch(2).fill(star(10, 11, 8.5, 4, 5), "#ffd25a").svg()),
    panel("common/ui_guild_background", 660, 160, "#4b3a86", 20),
    panel("common/ui_tip", 80, 80, "#2a2350", 14),
    ...[1, 2, 3].map((i) =>
      panel(`icon/gulid/ui_guild_icon_diban${i}`, 640, 110, ["#6a5aa8", "#5a5094", "#b8863c"][i - 1], 18),
    ),
    ...["crown", "laurels", "scroll-quill", "asian-lantern", "person"].map((name, i) =>
      token(`icon/gulid/grade_${i + 1}`, 72, [...QUALITIES].reverse()[i], emblem(name, i ? "paper" : "gold", 46)),
    ),
    ...range(8, (i) =>
      token(
        `icon/gulid/badge_${i + 1}`,
        96,
        TYPE_COLORS[i % 5],
        emblem(
          ["wolf-head", "lotus-flower", "dragon-head", "big-wave", "fire-silhouette", "mountains", "swan", "moon"][i],
          "paper",
          60,
        ),
      ),
    ),
    ...range(6, (i) =>
      picture(
        `icon/gulid/ground_${i + 1}`,
        110,
        130,
        new Sketch(5)
          .fill("M12,10L98,10L98,90Q84,116 55,124Q26,116 12,90Z", QUALITIES[i])
          .line("M22,20L88,20L88,86Q76,106 55,113Q34,106 22,86Z", "#fff3c8", 3)
          .svg(),
      ),
    ),
    ...["town_character", "town_character_sum", "town_character_girl"].map((name, i) =>
      token(`ui/town/${name}`, 64, TYPE_COLORS[i], emblem(["person", "team-idea", "flowers"][i], "paper", 40)),
    ),
    glyph("ui/town_guess/rock", 150, "rock", "bronze"),
    glyph("ui/town_guess/cloth", 150, "paper", "paper"),
    glyph("ui/town_guess/scissors", 150, "scissors", "silver"),
    glyph("ui/town/event_explore", 80, "magnifying-glass", "gold"),
    glyph("ui/town/event_blow", 80, "wind-slap", "jade"),
    glyph("ui/town/event_gift", 80, "present", "ember"),
    glyph("ui/town/event_talk", 80, "talk", "sky"),
    glyph("ui/town/event_fight", 80, "crossed-swords", "ember"),
    glyph("ui/town/event_shop", 80, "shop", "jade"),
    glyph("ui/town/event_food", 80, "bowl-of-rice", "paper"),
    glyph("ui/town/event_luck", 80, "clover", "jade"),
    ...glyphs("ui/monopoly/monopoly_icon", 76, {
      coins: "gold",
      "gem-pendant": "jade",
      uncertainty: "violet",
      present: "ember",
      footsteps: "sky",
      "running-shoe": "sky",
      "scroll-unfurled": "bronze",
      crown: "gold",
    }),
    ...["mole", "gold_mole", "bomb"].flatMap((name, i) => [
      picture(`ui/landmice/${name}`, 130, 130, mole(i, false)),
      picture(`ui/landmice/${name}_dizzy`, 130, 130, mole(i, true)),
    ]),
    glyph("ui/landmice/mole_box", 130, "locked-chest", "gold"),
    glyph("ui/landmice/mole_box_open", 130, "open-treasure-chest", "gold"),
    ...glyphs("ui/exercise_area/ui_exercise_area_icon", 90, {
      coins: "gold",
      "book-aura": "sky",
      anvil: "silver",
      "star-swirl": "violet",
      mountaintop: "jade",
    }),
    ...glyphs("ui/exercise_area/ui_exercise_awaken_icon", 90, {
      "fire-gem": "ember",
      droplets: "sky",
      tornado: "jade",
      mountains: "bronze",
    }),
    picture(
      "ui/everyday_gift/everyday_gift_denglong3",
      110,
      150,
      `<circle cx="55" cy="72" r="54" fill="#ffb35a" opacity="0.25"/>${new Sketch(4)
        .fill("M24,44Q55,30 86,44Q104,74 86,104Q55,118 24,104Q6,74 24,44Z", "#f2604a")
        .inside(ellipse(55, 74, 24, 28), "#fff0b0", 0.2)
        .fill("M34,32L76,32L72,42L38,42ZM36,106L74,106L70,116L40,116Z", GOLD)
        .cord("M55,118L55,140", GOLD, 5)
        .svg()}`,
    ),
    picture(
      "ui/one_in_more/one_in_more_choose",
      200,
      280,
      `<rect x="5" y="5" width="190" height="270" rx="22" fill="none" stroke="${GOLD}" stroke-width="9"/><rect x="5" y="5" width="190" height="270" rx="22" fill="none" stroke="#fff3c8" stroke-width="3"/>`,
    ),
    glyph("ui/spirit_target/ui_spirit_target_lock", 60, "padlock", "silver"),
    picture(
      "ui/troop_recommend/ui_troop_recommend_bg4",
      100,
      100,
      `<rect x="2" y="2" width="96" height="96" rx="16" fill="#0e0a20" opacity="0.5"/>${icon("check-mark", "jade", 60, 20, 20)}`,
    ),
    ...["blue", "purple", "orange"].map((name, i) =>
      panel(`ui/shop/ui_shop_bg${name}`, 210, 270, QUALITIES[i + 2], 18),
    ),
    ...["1", "3", "5"].map((state, i) =>
      picture(
        `ui/login_select/ui_login_select_state${state}`,
        28,
        28,
        new Sketch(3).fill(ellipse(14, 14, 10), ["#5fd08c", "#f2b03c", "#e8604c"][i]).svg(),
      ),
    ),
    ...["noon", "evening", "night"].flatMap((name, i) => {
      const food = icon(["bowl-of-rice", "teapot", "dumpling"][i], ["ember", "jade", "paper"][i], 150);
      return [
        picture(`ui/power_recovery/${name}`, 150, 150, food),
        picture(`ui/power_recovery/${name}_over`, 150, 150, [emptyBowl, emptyCup, emptySteamer][i]()),
      ];
    }),
  ];
}
