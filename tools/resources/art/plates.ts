/*
 * Builds interface art as SVG strings: plaques, round medals, head frames, chests, digits and
 * small battle pictures. Helpers such as plaque and medal return bare markup, and the group
 * functions wrap it in Picture records that hold a path, a size and optional extras. platePictures
 * calls those groups in turn and joins their arrays. Many file names end in a number computed from
 * the same array index that picks the colour, so reordering a colour or name list changes which
 * drawing lands under which path.
 */
import { icon } from "./icons";
import { centred, lettering } from "./lettering";
import type { Picture } from "./raster";
import { ellipse, INK, mix, Sketch, star } from "./sketch";

/** White, green, blue, purple, orange, red. */
export const QUALITIES = ["#cfd3e6", "#6cc97a", "#5aa9ee", "#ad74e8", "#f4a13a", "#ec5850"];

/**
 * The ornate frames read this while the module loads, so it has to be declared above them.
 */
const GOLD = "#f0b84a";
const TYPES = ["攻", "守", "控", "辅", "疾"];
/**
 * Runs parallel to TYPES, but the five colours also serve incanter, guild and town medals. The
 * guild badges wrap round with a literal 5, which must follow this length.
 */
const TYPE_COLORS = ["#e8604c", "#5a8fd8", "#9a68d8", "#54b078", "#e8a03c"];

/**
 * Stacks three rounded rectangles inset by 2, 4 and 7 units, leaving an ink edge of 2 and a rim of
 * 3 around the gradient face. The corner radius shrinks along with the inset: 14 gives 14, 12 and
 * 10. The colour must be a hex string with a leading #.
 */
function plaque(width: number, height: number, color: string, radius = 14, rim = GOLD): string {
  // Dropping the # gives a plain id: #6cc97a becomes p6cc97a. Since the gradient depends on the
  // colour alone, two plaques sharing an id in one SVG also share the same gradient.
  const id = `p${color.slice(1)}`;
  return (
    `<defs><linearGradient id="${id}" x2="0" y2="1"><stop offset="0" stop-color="${mix(color, "#ffffff", 0.28)}"/><stop offset="1" stop-color="${mix(color, "#2a1c55", 0.5)}"/></linearGradient></defs>` +
    `<rect x="2" y="2" width="${width - 4}" height="${height - 4}" rx="${radius}" fill="${INK}"/><rect x="4" y="4" width="${width - 8}" height="${height - 8}" rx="${radius - 2}" fill="${rim}"/>` +
    `<rect x="7" y="7" width="${width - 14}" height="${height - 14}" rx="${radius - 4}" fill="url(#${id})"/><path d="M${radius + 4},10H${width - radius - 4}" stroke="#fff" stroke-width="2" opacity="0.45" stroke-linecap="round"/>`
  );
}

/**
 * Content must be drawn around the origin, because it is moved to the centre of the disc. An icon
 * of size 78 is therefore passed with offsets of -39, and it is painted last so that it lies on
 * top.
 */
function medal(size: number, color: string, content: string): string {
  const r = size / 2;
  // All measures follow the size, so small and large medals keep the same proportions. At 120 the
  // radii are 54 for the ring, 45.6 for the face and 49.8 for the pale line, halfway between the
  // two.
  const sketch = new Sketch(size * 0.05)
    .fill(ellipse(r, r, r * 0.9), mix(color, GOLD, 0.65))
    .inside(ellipse(r, r, r * 0.76), color)
    .line(ellipse(r, r, r * 0.83), "#fff3c8", size * 0.015);
  return `${sketch.svg()}<g transform="translate(${r} ${r})">${content}</g>`;
}

/**
 * Passes make the index and nothing else, from 0 to count - 1, so range(10, String) gives "0" to
 * "9". A count of 0 gives an empty array.
 */
const range = <T>(count: number, make: (i: number) => T): T[] => Array.from({ length: count }, (_, i) => make(i));
/**
 * The dimensions come from lettering, not from the caller. The path is used as given, so it must
 * include assets/ and the extension.
 */
const word = (path: string, text: string, size: number, style = "gold"): Picture => ({
  path,
  ...lettering(text, size, style),
});

/**
 * The spirit types and the Juage letters count from 0, the other series from 1, so the offset in
 * one path cannot be copied to another series unchecked.
 */
function badges(): Picture[] {
  // The index is shifted by one into QUALITIES: N takes the second colour and UR, at index 4, the
  // sixth and last. A longer list would run past the colours.
  const grades = ["N", "R", "SR", "SSR", "UR"];
  const box = (path: string, size: number, svg: string): Picture => ({ path, width: size, height: size, svg });
  // The order of the tests picks the letter style: S comes first, so "S-" is gold; "A" and "A+"
  // are then fall; other letters are rise, and "-" at index 0 is paper. Seven championship grades
  // share six colours, so the index is capped at 5 and grades 6 and 7 differ only by trophy and
  // crown.
  return [
    ...grades.flatMap((text, i): Picture[] => [
      {
        path: `assets/icon/spirit/spirits_evaluate_${i + 1}.png`,
        width: 92,
        height: 48,
        svg: `${plaque(92, 48, QUALITIES[i + 1], 22)}<g transform="translate(46 26)">${centred(text, 32, "paper")}</g>`,
      },
      word(`assets/icon/spirit/summon_evaluate_${i + 1}.png`, text, 54, i > 2 ? "gold" : "paper"),
    ]),
    ...TYPES.flatMap((text, type) => [
      box(`assets/icon/spirit/spirit_job_${type}.png`, 56, medal(56, TYPE_COLORS[type], centred(text, 32, "paper"))),
      box(`assets/icon/spirit/spirit_zhiye_${type}.png`, 44, medal(44, TYPE_COLORS[type], centred(text, 25, "paper"))),
      box(
        `assets/battle_ui/battle_sprite_type_${type}_small.png`,
        28,
        medal(28, TYPE_COLORS[type], centred(text, 16, "paper")),
      ),
    ]),
    ...["-", "A", "B", "C", "D", "S", "SS", "A+", "S-", "S+"].map((text, i) =>
      word(
        `assets/icon/spirit/Juage_${i}.png`,
        text,
        34,
        /S/.test(text) ? "gold" : /A/.test(text) ? "fall" : i ? "rise" : "paper",
      ),
    ),
    ...range(4, (i) =>
      box(
        `assets/ui/spirits/skill_logobackground_${i + 1}.png`,
        64,
        medal(64, ["#5a8fd8", "#54b078", "#e8604c", "#9a68d8"][i], ""),
      ),
    ),
    ...range(6, (i) =>
      box(
        `assets/ui/spirits_star/ui_spirits_star_star${i + 1}.png`,
        52,
        new Sketch(4)
          .fill(star(26, 28, 22, 10.5, 5), ["#ffd25a", "#ff9a4a", "#f26a8a", "#b080f0", "#6ab8f2", "#ec5850"][i])
          .inside(star(26, 28, 13, 6, 5), "#fff3c8")
          .svg(),
      ),
    ),
    ...range(6, (i) =>
      box(
        `assets/ui/spirits_star/ui_spirits_star_starbg${i + 1}.png`,
        52,
        new Sketch(3).fill(star(26, 28, 22, 10.5, 5), mix("#5b5488", QUALITIES[i], 0.2)).svg(),
      ),
    ),
    ...range(5, (i) =>
      box(
        `assets/icon/incanter/incanter_type${i + 1}.png`,
        34,
        medal(
          34,
          TYPE_COLORS[i],
          icon(["fire-silhouette", "big-wave", "mountains", "lightning-storm", "moon"][i], "paper", 22, -11, -11),
        ),
      ),
    ),
    ...range(5, (i) =>
      box(
        `assets/ui/incanter/ui_incanter_type${i + 1}.png`,
        44,
        medal(
          44,
          TYPE_COLORS[i],
          icon(["fire-silhouette", "big-wave", "mountains", "lightning-storm", "moon"][i], "paper", 28, -14, -14),
        ),
      ),
    ),
    ...range(6, (i) =>
      box(`assets/ui/incanter/ui_incanter_typebg${i + 1}.png`, 100, plaque(100, 100, QUALITIES[i], 48)),
    ),
    ...range(5, (i) =>
      box(
        `assets/ui/incanter/ui_incanter_littlebg${i + 1}.png`,
        60,
        `<g transform="translate(30 30)">${centred("一二三四五"[i], 42, "gold")}</g>`,
      ),
    ),
    ...range(7, (i) =>
      box(
        `assets/ui/champtionships/grade_${i + 1}.png`,
        120,
        medal(
          120,
          QUALITIES[Math.min(5, i)],
          icon(i < 3 ? "laurels" : i < 6 ? "trophy" : "crown", "gold", 78, -39, -39),
        ),
      ),
    ),
    ...range(7, (i) =>
      box(
        `assets/ui/champtionships/grade_${i + 1}_off.png`,
        120,
        medal(120, "#5b5488", icon("padlock", "silver", 66, -33, -33)),
      ),
    ),
    ...range(7, (i) => word(`assets/ui/champtionships/name_${i + 1}.png`, `${"一二三四五六七"[i]}阶`, 40)),
  ];
}

/** Round frames with something that grows, hangs or burns on them. */
const ORNAMENTS: [color: string, icon: string, palette: string][] = [
  ["#f48fae", "flowers", "rose"],
  ["#5fc98a", "lotus-flower", "jade"],
  ["#62bff2", "big-wave", "sky"],
  ["#f2704a", "fire-silhouette", "ember"],
  ["#b580f0", "moon", "violet"],
  ["#f5bd45", "crown", "gold"],
];

/**
 * Evaluated once at load, so repeated calls of frames return the same six objects. Numbering
 * starts at 7 because the plain frames occupy 1 to 6; a seventh quality colour would make both
 * claim character_headbg_7.
 */
const ornate = ORNAMENTS.map(([color, name, palette], i): Picture => {
  // The beads sit at radius 50, outside the hole of 43. Even ones are large and tinted, odd ones
  // small and cream: k = 1 lands at 106.2, 79.1 with radius 2.6.
  const beads = Array.from({ length: 16 }, (_, k) => {
    // Sixteen steps of π/8 make one full turn, so the bead count and this divisor must change
    // together.
    const a = (k * Math.PI) / 8;
    // One decimal drops floating point residue: at k = 4 the cosine is not exactly zero, yet the
    // centre is written as 60.0, 110.0.
    return `<circle cx="${(60 + Math.cos(a) * 50).toFixed(1)}" cy="${(60 + Math.sin(a) * 50).toFixed(1)}" r="${k % 2 ? 2.6 : 4}" fill="${k % 2 ? "#fff3c8" : mix(color, "#ffffff", 0.4)}"/>`;
  }).join("");
  // Star and ellipse share one path so that evenodd cuts the ellipse out as a hole. Rim line,
  // beads and icons follow in the string and are therefore painted over the band.
  return {
    path: `assets/frames/character_headbg_${i + 7}.png`,
    width: 120,
    height: 120,
    svg:
      `<path fill-rule="evenodd" d="${star(60, 60, 58, 54, 20)}${ellipse(60, 60, 43)}" fill="${mix(color, INK, 0.15)}" stroke="${INK}" stroke-width="4"/>` +
      `<path d="${ellipse(60, 60, 45.5)}" fill="none" stroke="${GOLD}" stroke-width="3"/>${beads}${icon(name, palette, 34, 43, -2)}${icon(name, palette, 26, 8, 84)}${icon(name, palette, 26, 86, 84)}`,
  };
});

function frames(): Picture[] {
  const plain = QUALITIES.flatMap((color, i): Picture[] => {
    const q = i + 1;
    // The first two qualities get a plain circle. From the third on it is a star outline whose
    // last argument grows with q: 12 at q = 3, 18 at q = 6.
    const petals = q > 2 ? star(60, 60, 58, 52, 6 + q * 2) : ellipse(60, 60, 56);
    // The head frame's studs stand a quarter turn apart at radius 50. Head frame and battle head
    // base both need evenodd to keep their middle open. The lineup name background is mixed with
    // ink before it reaches plaque, so it also gets a gradient id of its own.
    return [
      {
        path: `assets/frames/character_headbg_${q}.png`,
        width: 120,
        height: 120,
        svg: `<path fill-rule="evenodd" d="${petals}${ellipse(60, 60, 43)}" fill="${mix(color, GOLD, 0.35)}" stroke="${INK}" stroke-width="4"/><path d="${ellipse(60, 60, 48)}" fill="none" stroke="#fff3c8" stroke-width="2.5"/>${range(4, (k) => `<circle cx="${60 + Math.cos((k * Math.PI) / 2) * 50}" cy="${60 + Math.sin((k * Math.PI) / 2) * 50}" r="5" fill="${color}" stroke="${INK}" stroke-width="2"/>`).join("")}`,
      },
      {
        path: `assets/icon/spirit/card_${q}.png`,
        width: 190,
        height: 270,
        svg: `${plaque(190, 270, color, 18)}<path d="${star(95, 120, 74, 62, 16)}" fill="#fff" opacity="0.12"/>`,
      },
      { path: `assets/icon/spirit/spirits_fate_bg${q}.png`, width: 300, height: 142, svg: plaque(300, 142, color) },
      {
        path: `assets/icon/spirit/spirits_lineup_headbg_${q}.png`,
        width: 112,
        height: 112,
        svg: medal(112, color, ""),
      },
      {
        path: `assets/icon/spirit/spirits_lineup_namebg_${q}.png`,
        width: 124,
        height: 34,
        svg: plaque(124, 34, mix(color, INK, 0.35), 16),
      },
      {
        path: `assets/battle_ui/battle_spriteheadbase_${q}.png`,
        width: 124,
        height: 124,
        svg: `<path fill-rule="evenodd" d="${ellipse(62, 62, 59)}${ellipse(62, 62, 48)}" fill="${mix(color, GOLD, 0.25)}" stroke="${INK}" stroke-width="4"/><path d="${ellipse(62, 62, 53.5)}" fill="none" stroke="#fff" stroke-width="2" opacity="0.7"/>`,
      },
      {
        path: `assets/ui/get_spirit/ui_summon_quality${q}.png`,
        width: 220,
        height: 310,
        svg: `${plaque(220, 310, color, 20)}<g transform="translate(110 155)" opacity="0.9">${centred("灵", 120, "title")}</g>`,
      },
    ];
  });
  return [...plain, ...ornate];
}

function battle(): Picture[] {
  // Adds prefix and extension: at("star") gives assets/battle_ui/battle_star.png, so callers pass
  // the bare name.
  const at = (name: string) => `assets/battle_ui/battle_${name}.png`;
  // The stars stand at x 30, 62 and 94, symmetric about the middle of the 124 wide canvas, the
  // second one 10 units lower. They are drawn around the origin so the translate alone places
  // them.
  const stars = (color: string) =>
    range(
      3,
      (i) =>
        `<g transform="translate(${30 + i * 32} ${i === 1 ? 30 : 20})">${new Sketch(3).fill(star(0, 0, 14, 6, 5), color).svg()}</g>`,
    ).join("");
  // Nearly clear up to 60 percent of the radius and denser towards the edge, so the middle stays
  // see-through. The gradient id is a constant, so one SVG should hold a single bubble. At size
  // 190 the radius is 93 and the shine runs from 38, 68.4 to 95, 22.8.
  const bubble = (color: string, size: number) =>
    `<defs><radialGradient id="b"><stop offset="0.6" stop-color="${color}" stop-opacity="0.05"/><stop offset="0.9" stop-color="${color}" stop-opacity="0.6"/><stop offset="1" stop-color="#fff" stop-opacity="0.85"/></radialGradient></defs><circle cx="${size / 2}" cy="${size / 2}" r="${size / 2 - 2}" fill="url(#b)"/><path d="M${size * 0.2},${size * 0.36}Q${size * 0.3},${size * 0.16} ${size * 0.5},${size * 0.12}" fill="none" stroke="#fff" stroke-width="${size * 0.035}" stroke-linecap="round" opacity="0.8"/>`;
  // Each kind has eleven glyphs, ten digits and a minus sign. The sign is spelled out in the path,
  // so "-" gives crit_minus while "7" gives crit_7.
  const digits = (["damage", "crit"] as const).flatMap((kind) =>
    [...range(10, String), "-"].map((char) =>
      word(
        at(`${kind}_${char === "-" ? "minus" : char}`),
        char,
        kind === "crit" ? 74 : 52,
        kind === "crit" ? "gold" : "fall",
      ),
    ),
  );
  const mark = (name: string, glyph: string, palette: string): Picture => ({
    path: at(name),
    width: 36,
    height: 36,
    svg: icon(glyph, palette, 36),
  });
  // The speech shape needs its full canvas height: the box ends at y 120, the tail reaches 144 and
  // the picture is 150 high.
  const pictures: Picture[] = [
    {
      path: at("shadow"),
      width: 170,
      height: 52,
      svg: `<defs><radialGradient id="s"><stop offset="0" stop-color="#140c2c" stop-opacity="0.6"/><stop offset="1" stop-color="#140c2c" stop-opacity="0"/></radialGradient></defs><ellipse cx="85" cy="26" rx="84" ry="25" fill="url(#s)"/>`,
      trueColor: true,
      groups: ["preload"],
    },
    {
      path: at("dialougebg"),
      width: 190,
      height: 150,
      svg: new Sketch(5)
        .fill(
          "M20,6L170,6Q184,6 184,22L184,104Q184,120 170,120L84,120L64,144L60,120L20,120Q6,120 6,104L6,22Q6,6 20,6Z",
          "#fff6e2",
          0.4,
        )
        .svg(),
    },
    {
      path: at("halfblack_bg"),
      width: 16,
      height: 16,
      svg: `<rect width="16" height="16" fill="#0e0a20" opacity="0.5"/>`,
      scale: 1,
    },
    { path: at("namebg"), width: 66, height: 240, svg: plaque(66, 240, "#4b3a86", 20) },
    { path: at("dizzyown"), width: 124, height: 56, svg: stars("#ffd25a") },
    { path: at("dizzyenemy"), width: 124, height: 56, svg: stars("#ffd25a") },
    { path: at("shieldown"), width: 190, height: 190, svg: bubble("#7fd0ff", 190), trueColor: true },
    { path: at("shieldenemy"), width: 230, height: 230, svg: bubble("#7fd0ff", 230), trueColor: true },
    {
      path: at("spriteheaddied"),
      width: 100,
      height: 100,
      svg: medal(100, "#4a4468", icon("tombstone", "silver", 60, -30, -30)),
    },
    { path: at("star"), width: 20, height: 20, svg: new Sketch(2).fill(star(10, 11, 8.5, 4, 5), "#ffd25a").svg() },
    { path: at("ui_sheet"), width: 32, height: 32, svg: new Sketch(2).fill(star(16, 17, 13, 6, 5), GOLD).svg() },
    ...range(
      5,
      (i): Picture => ({
        path: at(`emptyposion${i + 1}`),
        width: 100,
        height: 100,
        svg: medal(100, "#3f3870", `<g opacity="0.7">${centred("一二三四五"[i], 50, "paper")}</g>`),
      }),
    ),
    mark("mark_atkup", "sword-brandish", "jade"),
    mark("mark_atkdown", "sword-break", "ember"),
    mark("mark_defup", "shield-reflect", "jade"),
    mark("mark_defdown", "cracked-shield", "ember"),
    mark("mark_dizzyresist", "third-eye", "sky"),
    mark("mark_hitdebuff", "archery-target", "ember"),
    ...digits,
  ];
  // The default group stands before the spread so that a picture's own groups win. The shadow
  // stays in preload; with the order reversed it would be moved to ui_battle.
  return pictures.map((picture) => ({ groups: ["ui_battle"], ...picture }));
}

/**
 * The cup is drawn anew for each size instead of being scaled. Further paths for the same picture
 * go under also, so one place covers seven paths through three records.
 */
function medals(): Picture[] {
  const places = ["1st", "2nd", "3rd"];
  const metal = ["#f5bd45", "#c3cde4", "#cf9259"];
  const cup = (i: number, size: number) => medal(size, metal[i], centred(String(i + 1), size * 0.62, "paper"));
  return places.flatMap((place, i): Picture[] => [
    {
      path: `assets/ui/rank/ui_rank_${place}.png`,
      also: [`assets/icon/rank/ui_rank_st_${i + 1}.png`, `assets/ui/demon_disrupt/ui_demon_disrupt_rank${i + 1}.png`],
      width: 72,
      height: 72,
      svg: cup(i, 72),
    },
    {
      path: `assets/ui/monopoly/monopoly_rank_big${i + 1}.png`,
      also: [`assets/common/common_monopoly_rank_big${i + 1}.png`],
      width: 84,
      height: 84,
      svg: cup(i, 84),
    },
    {
      path: `assets/ui/monopoly/monopoly_rank_small${i + 1}.png`,
      also: [`assets/common/common_monopoly_rank_small${i + 1}.png`],
      width: 48,
      height: 48,
      svg: cup(i, 48),
    },
  ]);
}

/** Things with three looks: not yet, ready, taken. */
function boxes(): Picture[] {
  // State 1 is the open treasure chest and 2 a faded open one; anything else falls through to the
  // locked chest. The faded look is silver whatever palette is passed.
  const chest = (path: string, state: number, palette: string, size = 96): Picture => ({
    path,
    width: size,
    height: size,
    svg:
      state === 1
        ? icon("open-treasure-chest", palette, size)
        : state === 2
          ? `<g opacity="0.65">${icon("open-chest", "silver", size)}</g>`
          : icon("locked-chest", palette, size),
  });
  // The first three series add 1 to the state in their names, the challenge boxes use it as it is.
  // The troop_recommend box has two files only, and doubling the state maps 0 to locked and 1 to
  // taken, skipping the ready look.
  return range(3, (state) => state).flatMap((state) => [
    chest(`assets/ui/all_demon_set/ui_all_demon_set_areaBoxBtn${state + 1}.png`, state, "gold"),
    chest(`assets/ui/everyday_task/task_BoxBtn${state + 1}.png`, state, "bronze", 80),
    chest(`assets/ui/everyday_task/task_superBoxBtn${state + 1}.png`, state, "gold", 96),
    chest(`assets/ui/challenge_task/challenge_box1_${state}.png`, state, "bronze", 80),
    chest(`assets/ui/challenge_task/challenge_box2_${state}.png`, state, "gold", 96),
    ...(state < 2
      ? [chest(`assets/ui/troop_recommend/ui_troop_recommend_box2_${state}.png`, state * 2, "violet", 80)]
      : []),
  ]);
}

function numbers(): Picture[] {
  // Centres the text in a fixed canvas, unlike word. The lettering size is not checked against the
  // box, so raise them together.
  const box = (path: string, text: string, width: number, height: number, size: number, style = "gold"): Picture => ({
    path,
    width,
    height,
    svg: `<g transform="translate(${width / 2} ${height / 2})">${centred(text, size, style)}</g>`,
  });
  // A column of the digits 0 to 9 in cells of 90 units: 0 is centred at y 45 and 9 at y 855,
  // filling the 900 exactly. The second file is blurred by 14 vertically but only 1 sideways. Its
  // filter region reaches past the edges, since blur outside the region is cut off.
  const strip = (blurred: boolean): Picture => ({
    path: `assets/ui/lucky_cat/ui_lucky_cat_number${blurred ? 2 : 1}.png`,
    width: 64,
    height: 900,
    svg: `${blurred ? '<defs><filter id="b" x="-20%" y="-5%" width="140%" height="110%"><feGaussianBlur stdDeviation="1 14"/></filter></defs>' : ""}<g${blurred ? ' filter="url(#b)"' : ""}>${range(10, (i) => `<g transform="translate(32 ${i * 90 + 45})">${centred(String(i), 78, "gold")}</g>`).join("")}</g>`,
  });
  // Starting values differ: timed_gift begins at 0, the counters at 1 and luck_double at 2, where
  // nine entries run from x2 to x10 and the file number equals the factor shown.
  return [
    strip(false),
    strip(true),
    ...range(10, (i) => box(`assets/ui/timed_gift/timed_gift_number${i}.png`, String(i), 29, 54, 46)),
    ...range(7, (i) =>
      box(`assets/ui/continue_online/ui_continue_online_number${i + 1}.png`, "一二三四五六七"[i], 64, 64, 56),
    ),
    ...range(6, (i) => box(`assets/ui/town/town_count_${i + 1}.png`, String(i + 1), 52, 64, 58)),
    ...range(3, (i) => box(`assets/ui/town_turnup/town_countdown_${i + 1}.png`, String(i + 1), 120, 140, 130)),
    ...range(3, (i) => box(`assets/ui/landmice/landmice_countdown_${i + 1}.png`, String(i + 1), 120, 140, 130)),
    ...range(9, (i) => word(`assets/ui/luck_double/luck_double_bj${i + 2}.png`, `x${i + 2}`, 90)),
  ];
}

/** Lies over the map's preview: what is found on which island. */
function treasures(): string {
  // Rows hold icon name, palette, x and y, and are read by position. With icons of 84 on the 640
  // canvas, a coordinate above 556 would be cut off; the lowest icon ends at 614.
  const places: [string, string, number, number][] = [
    ["log", "bronze", 130, 60],
    ["ore", "silver", 440, 130],
    ["wheat", "gold", 160, 370],
    ["gems", "violet", 430, 530],
  ];
  return places.map(([name, palette, x, y]) => icon(name, palette, 84, x, y)).join("");
}

/**
 * The short series match names, icons and palettes by index alone, so an entry added to one array
 * must be added to its partners and to the count.
 */
function singles(): Picture[] {
  // Adds assets/ and the extension itself, while the word calls in the same list must spell them
  // out. Extras are spread last and can override the fields before them.
  const one = (path: string, width: number, height: number, svg: string, more: Partial<Picture> = {}): Picture => ({
    path: `assets/${path}.png`,
    width,
    height,
    svg,
    ...more,
  });
  const glyph = (path: string, name: string, palette: string, size: number) =>
    one(path, size, size, icon(name, palette, size));
  // The strip is 542 wide on a base of 560 by 20, so 18 units of the base stay visible at the
  // right and 3 above and below.
  const bar = (color: string) =>
    `<rect x="0" y="3" width="542" height="14" rx="7" fill="${color}"/><rect x="6" y="5" width="530" height="4" rx="2" fill="#fff" opacity="0.45"/>`;
  // The guild grades copy QUALITIES before reversing, because reverse works in place and would
  // flip the exported array for its other users. grade_1 thus gets the last colour and grade_5 the
  // second. Guild badges wrap round the type colours: badge_6, at index 5, starts again at colour
  // 0. The shop backgrounds skip two qualities, so blue reads index 2.
  return [
    one("bigpic/ui_world_map_resources2", 640, 640, treasures(), { scale: 1 }),
    one("ui/story_stage/ui_story_stage_gray", 100, 30, `<rect y="11" width="100" height="8" fill="#8b86a8"/>`),
    one(
      "ui/story_stage/ui_story_stage_red",
      100,
      30,
      `<rect y="9" width="100" height="12" fill="#e8604c"/><rect y="11" width="100" height="3" fill="#ffc0a8"/>`,
    ),
    one(
      "ui/story_stage/ui_story_stage_yellow",
      100,
      30,
      `<rect y="9" width="100" height="12" fill="${GOLD}"/><rect y="11" width="100" height="3" fill="#fff3c8"/>`,
    ),
    ...range(4, (i) =>
      one(
        `ui/battle_statistics/battle_statistics_blood${i + 1}`,
        156,
        16,
        `<rect width="156" height="16" rx="8" fill="${["#e8604c", "#5a8fd8", "#54b078", "#e8a03c"][i]}"/><rect x="6" y="3" width="144" height="4" rx="2" fill="#fff" opacity="0.4"/>`,
      ),
    ),
    one(
      "ui/loadingres/loadingres_bg",
      582,
      40,
      `<rect x="1" y="1" width="580" height="38" rx="19" fill="${INK}"/><rect x="4" y="4" width="574" height="32" rx="16" fill="#3a2f6e" stroke="${GOLD}" stroke-width="2"/>`,
    ),
    one("ui/loadingres/loadingres_bg2", 560, 20, `<rect width="560" height="20" rx="9" fill="#c9762a"/>${bar(GOLD)}`),
    one("ui/loadingres/loadingres", 60, 60, icon("wolf-head", "paper", 60)),
    one(
      "ui/mian/whitewolf1",
      190,
      190,
      medal(190, "#4b3a86", `<path d="${star(0, 0, 66, 52, 12)}" fill="${GOLD}" opacity="0.35"/>`),
    ),
    one(
      "ui/mian/whitewolf2",
      190,
      190,
      `${icon("wolf-head", "paper", 110, 40, 18)}<g transform="translate(95 146)">${centred("唤醒", 36, "gold")}</g>`,
    ),
    one(
      "icon/battle_guardian/battle_guardian_empty",
      120,
      120,
      medal(120, "#3f3870", icon("paw-print", "night", 70, -35, -35)),
    ),
    one(
      "common/iconPiece",
      30,
      30,
      new Sketch(3)
        .fill("M12,3L25,9L23,20L13,27L5,17Z", GOLD)
        .inside("M12,3L25,9L15,15Z", "#fff3c8", 0)
        .inside("M15,15L13,27L5,17Z", "#c9762a", 0)
        .svg(),
    ),
    glyph("common/common_up", "upgrade", "jade", 32),
    word("assets/common/common_power_ts.png", "战力", 40),
    word("assets/common/common_new_e.png", "新", 28, "fall"),
    one("common/common_contentbg_2", 120, 60, plaque(120, 60, "#4b3a86")),
    one(
      "common/common_add",
      36,
      36,
      new Sketch(3)
        .fill(ellipse(18, 18, 15), "#54b078")
        .line("M10,18H26M18,10V26", "#fff", 4)
        .svg(),
    ),
    one("common/common_star_small", 20, 20, new Sketch(2).fill(star(10, 11, 8.5, 4, 5), "#ffd25a").svg()),
    one("common/ui_guild_background", 660, 160, plaque(660, 160, "#4b3a86", 20)),
    one("common/ui_tip", 80, 80, plaque(80, 80, "#2a2350", 14)),
    ...[1, 2, 3].map((i) =>
      one(
        `icon/gulid/ui_guild_icon_diban${i}`,
        640,
        110,
        plaque(640, 110, ["#6a5aa8", "#5a5094", "#b8863c"][i - 1], 18),
      ),
    ),
    ...["crown", "laurels", "scroll-quill", "asian-lantern", "person"].map((name, i) =>
      one(
        `icon/gulid/grade_${i + 1}`,
        72,
        72,
        medal(72, [...QUALITIES].reverse()[i], icon(name, i ? "paper" : "gold", 46, -23, -23)),
      ),
    ),
    ...range(8, (i) =>
      one(
        `icon/gulid/badge_${i + 1}`,
        96,
        96,
        medal(
          96,
          TYPE_COLORS[i % 5],
          icon(
            ["wolf-head", "lotus-flower", "dragon-head", "big-wave", "fire-silhouette", "mountains", "swan", "moon"][i],
            "paper",
            60,
            -30,
            -30,
          ),
        ),
      ),
    ),
    ...range(6, (i) =>
      one(
        `icon/gulid/ground_${i + 1}`,
        110,
        130,
        new Sketch(5)
          .fill("M12,10L98,10L98,90Q84,116 55,124Q26,116 12,90Z", QUALITIES[i])
          .line("M22,20L88,20L88,86Q76,106 55,113Q34,106 22,86Z", "#fff3c8", 3)
          .svg(),
      ),
    ),
    ...range(8, (i) =>
      one(
        `ui/story/story_look_${i + 1}`,
        80,
        80,
        new Sketch(4).fill("M12,40Q12,8 42,8Q72,8 72,40Q72,66 44,68L26,76L28,64Q12,60 12,40Z", "#fffaf0", 0.3).svg() +
          icon(
            ["music-spell", "burning-embers", "droplets", "sparkles", "uncertainty", "drop", "night-sleep", "hearts"][
              i
            ],
            ["gold", "ember", "sky", "gold", "violet", "sky", "night", "rose"][i],
            44,
            20,
            16,
          ),
      ),
    ),
    ...["town_character", "town_character_sum", "town_character_girl"].map((name, i) =>
      one(
        `ui/town/${name}`,
        64,
        64,
        medal(64, TYPE_COLORS[i], icon(["person", "team-idea", "flowers"][i], "paper", 40, -20, -20)),
      ),
    ),
    ...["explore", "blow", "gift", "talk", "fight", "shop", "food", "luck"].map((name, i) =>
      one(
        `ui/town/event_${name}`,
        80,
        80,
        icon(
          ["magnifying-glass", "wind-slap", "present", "talk", "crossed-swords", "shop", "bowl-of-rice", "clover"][i],
          ["gold", "jade", "ember", "sky", "ember", "jade", "paper", "jade"][i],
          80,
        ),
      ),
    ),
    ...range(8, (i) =>
      one(
        `ui/monopoly/monopoly_icon${i + 1}`,
        76,
        76,
        icon(
          [
            "coins",
            "gem-pendant",
            "present",
            "dice-six-faces-five",
            "wolf-head",
            "uncertainty",
            "scroll-unfurled",
            "crown",
          ][i],
          ["gold", "jade", "ember", "paper", "violet", "sky", "bronze", "gold"][i],
          76,
        ),
      ),
    ),
    ...["mole", "gold_mole", "bomb"].flatMap((name, i) => [
      one(`ui/landmice/${name}`, 130, 130, mole(i, false)),
      one(`ui/landmice/${name}_dizzy`, 130, 130, mole(i, true)),
    ]),
    ...range(3, (i) =>
      one(
        `ui/exercise_area/ui_exercise_area_icon${i + 1}`,
        90,
        90,
        icon(["coins", "book-aura", "anvil"][i], ["gold", "sky", "silver"][i], 90),
      ),
    ),
    ...range(4, (i) =>
      one(
        `ui/exercise_area/ui_exercise_awaken_icon${i + 1}`,
        90,
        90,
        icon(["fire-gem", "droplets", "tornado", "mountains"][i], ["ember", "sky", "jade", "bronze"][i], 90),
      ),
    ),
    one(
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
    one(
      "ui/one_in_more/one_in_more_choose",
      200,
      280,
      `<rect x="5" y="5" width="190" height="270" rx="22" fill="none" stroke="${GOLD}" stroke-width="9"/><rect x="5" y="5" width="190" height="270" rx="22" fill="none" stroke="#fff3c8" stroke-width="3"/>`,
    ),
    glyph("ui/spirit_target/ui_spirit_target_lock", "padlock", "silver", 60),
    one(
      "ui/troop_recommend/ui_troop_recommend_bg4",
      100,
      100,
      `<rect x="2" y="2" width="96" height="96" rx="16" fill="#0e0a20" opacity="0.5"/>${icon("check-mark", "jade", 60, 20, 20)}`,
    ),
    ...["blue", "purple", "orange"].map((name, i) =>
      one(`ui/shop/ui_shop_bg${name}`, 210, 270, plaque(210, 270, QUALITIES[i + 2], 18)),
    ),
    ...["1", "3", "5"].map((state, i) =>
      one(
        `ui/login_select/ui_login_select_state${state}`,
        28,
        28,
        new Sketch(3).fill(ellipse(14, 14, 10), ["#5fd08c", "#f2b03c", "#e8604c"][i]).svg(),
      ),
    ),
    ...["noon", "evening", "night"].flatMap((name, i) => {
      // Built once and used for both pictures, so the normal and the faded version cannot drift
      // apart.
      const food = icon(["bowl-of-rice", "teapot", "dumpling"][i], ["ember", "jade", "paper"][i], 150);
      return [
        one(`ui/power_recovery/${name}`, 150, 150, food),
        one(`ui/power_recovery/${name}_over`, 150, 150, `<g opacity="0.4">${food}</g>`),
      ];
    }),
  ];
}

/**
 * The kind is the index in the name list of singles: 0 mole, 1 gold_mole, 2 bomb. Coordinates are
 * fixed for a 130 unit square and mirrored about x 65, so another size needs new paths.
 */
function mole(kind: number, dizzy: boolean): string {
  const fur = ["#9a6a4a", "#f0b84a", "#4a4468"][kind];
  // The ears are added before the body so that the body overlaps them.
  const sketch = new Sketch(5)
    .fill(`${ellipse(34, 40, 14)}${ellipse(96, 40, 14)}`, fur)
    .fill("M20,128Q14,26 65,24Q116,26 110,128Z", fur)
    .inside(ellipse(65, 92, 28, 22), "#ffe2c4")
    .raw(`<path d="${ellipse(65, 76, 8, 6)}" fill="${INK}"/>`)
    .line("M65,84Q56,98 48,92M65,84Q74,98 82,92", INK, 3);
  // The crosses are centred on 47, 61 and 83, 61, exactly where the open eyes sit, so both faces
  // line up. The return value is ignored, which relies on the sketch being changed in place.
  if (dizzy) sketch.line("M40,54L54,68M54,54L40,68M76,54L90,68M90,54L76,68", INK, 5);
  else
    sketch.raw(
      `<path d="${ellipse(47, 61, 6, 8)}${ellipse(83, 61, 6, 8)}" fill="${INK}"/><circle cx="49" cy="58" r="2.4" fill="#fff"/><circle cx="85" cy="58" r="2.4" fill="#fff"/>`,
    );
  // The bomb alone gets a cord, starting at 65, 24, the top of the body outline.
  if (kind === 2) sketch.cord("M65,24Q70,8 86,10", "#f2704a", 5);
  return sketch.svg();
}

/**
 * The lists are rebuilt on each call, apart from the shared ornate frames. Nothing filters
 * duplicate paths, so two groups must not claim the same one.
 */
export const platePictures = (): Picture[] => [
  ...badges(),
  ...frames(),
  ...battle(),
  ...medals(),
  ...boxes(),
  ...numbers(),
  ...singles(),
];
