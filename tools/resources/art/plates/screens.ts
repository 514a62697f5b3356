/*
 * Makes the pictures for chests, bars, marks, board icons and other small parts of the screens.
 * Small builders each return the pictures of one topic, and screens() strings them together.
 * chests() is exported separately and is not part of that list, so a caller who wants both has to
 * call both. Most builders place SVG through the shared helpers; the speech bubble writes its
 * record by hand because it lies outside "assets".
 */
import { emblem, icon } from "../icons";
import { centred, written } from "../lettering";
import type { Picture } from "../raster";
import { ellipse, INK, Sketch, star } from "../sketch";
import { GOLD, glyph, glyphs, panel, picture, range, token, word } from "./draw";

/** Things with three looks: not yet, ready, taken. */
export function chests(): Picture[] {
  // State 0 is a locked chest and state 1 an open one full of treasure, both in the given palette.
  const chest = (path: string, state: number, palette: string, size = 96): Picture => {
    // The taken look ignores the palette: an empty chest in silver, faded to 0.65.
    if (state === 2) return picture(path, size, size, `<g opacity="0.65">${icon("open-chest", "silver", size)}</g>`);
    return glyph(path, size, state ? "open-treasure-chest" : "locked-chest", palette);
  };
  // Most names count from 1, but the last box counts from 0 and has no ready look: state * 2 turns
  // its 0 and 1 into locked and taken. The two chests inside the condition therefore get two files
  // each, the others three.
  return [0, 1, 2].flatMap((state) => [
    chest(`ui/all_demon_set/ui_all_demon_set_areaBoxBtn${state + 1}`, state, "gold"),
    chest(`ui/everyday_task/task_BoxBtn${state + 1}`, state, "bronze", 80),
    ...(state < 2
      ? [
          chest(`ui/everyday_task/task_superBoxBtn${state + 1}`, state, "gold", 96),
          chest(`ui/troop_recommend/ui_troop_recommend_box2_${state}`, state * 2, "violet", 80),
        ]
      : []),
  ]);
}

/** The town's money: two coins with a square hole, one behind the other. */
function coins(): string {
  // All inner measures are shares of r, so both coins keep the same proportions. With r at 19 the
  // hole is about 10.3 wide, and the copy shifted by (1, 3) beneath gives the coin its thickness.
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
  // The smaller coin comes first so that the larger one overlaps it. Together with their edges
  // they stay inside the 56 by 56 picture that uses them.
  return coin(36, 18, 14) + coin(23, 30, 19);
}

/** The way between the stages of a scene. */
function stageWays(): Picture[] {
  // The bars reach from edge to edge, so pieces laid side by side leave no gap. The grey one is 8
  // high and the coloured ones 12, yet all are centred on y 15 and meet in line.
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
  ];
}

/** Of the lives in the statistics of a battle. */
function lifeBars(): Picture[] {
  // These names count from 0, unlike most numbered pictures here, and the index also picks the
  // colour.
  return [
    ...range(4, (i) =>
      picture(
        `ui/battle_statistics/battle_statistics_blood${i}`,
        156,
        16,
        `<rect width="156" height="16" rx="8" fill="${["#e8604c", "#5a8fd8", "#54b078", "#e8a03c"][i]}"/><rect x="6" y="3" width="144" height="4" rx="2" fill="#fff" opacity="0.4"/>`,
      ),
    ),
  ];
}

function loadingBar(): Picture[] {
  // The corner radius of 7 is half the height of 14, which makes the ends fully round.
  const bar = (color: string) =>
    `<rect x="0" y="3" width="542" height="14" rx="7" fill="${color}"/><rect x="6" y="5" width="530" height="4" rx="2" fill="#fff" opacity="0.45"/>`;
  // The trough is 582 by 40; the 560 by 20 filling is smaller, which leaves the trough's edge
  // visible around it.
  return [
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
  ];
}

/** What the wolf in the title's picture says to those who wait for the first time. It sits above. */
function firstTip(): Picture {
  // The picture is slightly larger than the bubble, whose body spans x 6 to 324 and y 28 to 140.
  const [width, height] = [330, 146];
  // The part from 240 over (262, 4) to 272 is the tail, which points up out of the top edge.
  const bubble = new Sketch(5)
    .fill("M22,28H240L262,4L272,28H308Q324,28 324,44V124Q324,140 308,140H22Q6,140 6,124V44Q6,28 22,28Z", "#fff6e2", 0.2)
    .svg();
  // The lines are broken by hand, since nothing here wraps text. Nine signs of size 30 take about
  // 270, which from x 28 ends just before the bubble's right edge; a longer line would run out of
  // it.
  const lines = ["头一回点灯要久些，", "以后一亮就进来。"];
  // The two lines are placed at y 76 and 118.
  const text = lines.map((line, i) => written(line, 30, "#4a2f5c", 28, 76 + i * 42)).join("");
  return { path: "web/viptip.png", width, height, svg: bubble + text };
}

/** Somebody sleeps at home until the player wakes them. */
function sleeperAtHome(): Picture[] {
  // The two pictures are equally large, a glowing plate and a sleep sign with its caption. An icon
  // of 130 in a width of 190 leaves 60, hence the offset of 30 on the left, and the caption at y
  // 160 falls below the icon.
  return [
    token("ui/mian/whitewolf1", 190, "#4b3a86", `<path d="${star(0, 0, 66, 52, 12)}" fill="${GOLD}" opacity="0.35"/>`),
    picture(
      "ui/mian/whitewolf2",
      190,
      190,
      `${icon("night-sleep", "sky", 130, 30, 4)}<g transform="translate(95 160)">${centred("叫醒伙伴", 34, "gold")}</g>`,
    ),
  ];
}

/** Small marks that many screens share. */
function marks(): Picture[] {
  // Lettered marks take their measures from their text, so changing a word also changes the size
  // of its picture.
  return [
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
    picture("common/common_star_small", 20, 20, new Sketch(2).fill(star(10, 11, 8.5, 4, 5), "#ffd25a").svg()),
    panel("common/ui_tip", 80, 80, "#2a2350", 14),
  ];
}

/** What the squares of the dice board and the grounds hold. */
function gameGlyphs(): Picture[] {
  // The position of a key becomes the number in the file name: "coins" is monopoly_icon1 and
  // "crown" monopoly_icon8. Add new icons at the end, or the later ones are renumbered. An icon
  // cannot appear twice in one list, because the keys of an object are unique.
  return [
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
  ];
}

/** One screen each. */
function singlePieces(): Picture[] {
  // The state in the name is not the index: 1, 3 and 5 take the first, second and third colour,
  // green, amber and red.
  return [
    glyph("ui/spirit_target/ui_spirit_target_lock", 60, "padlock", "silver"),
    ...["1", "3", "5"].map((state, i) =>
      picture(
        `ui/login_select/ui_login_select_state${state}`,
        28,
        28,
        new Sketch(3).fill(ellipse(14, 14, 10), ["#5fd08c", "#f2b03c", "#e8604c"][i]).svg(),
      ),
    ),
  ];
}

export const screens = (): Picture[] => [
  ...stageWays(),
  ...lifeBars(),
  ...loadingBar(),
  firstTip(),
  ...sleeperAtHome(),
  ...marks(),
  ...gameGlyphs(),
  ...singlePieces(),
];
