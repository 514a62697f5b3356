import { LANDS } from "../resources/art/journey/chapters";
import { WAYS } from "../resources/art/journey/ways";
import { demonSet } from "./books";
import { beastId, cast, initialValues, LIKENESSES, spiritOf } from "./cast";
import {
  CHAPTER_STAGES,
  levelAtStage,
  PORTION_STAMINA,
  stageExp,
  stageGold,
  stageLessons,
  stagePortions,
  sweepShare,
  tidy,
} from "./formulas";
import { parseRewards } from "./rewards";
import { byId, type Row, type Tables } from "./sheet";
import { type Source, words } from "./source";

/** Opponents: a spirit as it is met, the same as a leader, and the great beasts. */
const npc = (spirit: number) => 100_000 + spirit;
const leader = (chief: number) => (chief < 10 ? 300_000 + chief : 200_000 + chief);

/** The last of the beasts also comes for everybody: then its life is the event's. */
export const EVENT_BEAST = 300_100;

/** Leaders have a passive skill that is awake, and the gift of an incanter that suits their kind. */
const CHARMS = [1, 3, 4, 2, 5];
const leaderGifts = (likeness: number, type: number) => ({ PassiveSkill: likeness * 10 + 4, Charm: CHARMS[type] });

function npcRows(): Row[] {
  const met = cast.spirits.flatMap((spirit): Row[] => {
    const { id, name, type, grade } = spirit;
    const skills = { ActiveSkill: id * 10 + 1, NormalSkill: id * 10 + 1, FurySkill: id * 10 + 3 };
    const base = {
      ShikiModelId: id,
      Type: type,
      Grade: grade,
      Quality: grade + 1,
      ...skills,
      ...initialValues(spirit),
    };
    return [
      { id: npc(id), Name_l: name, Hptype: 1, ...base },
      { id: leader(id), Name_l: name, Hptype: 2, ...base, ...leaderGifts(id, type) },
    ];
  });
  const beasts = cast.bosses.map(({ id, name }): Row => {
    const skill = beastId(id) * 10;
    const strength = { InitialATK: 260, InitialDEF: 110, InitialHP: 4200, Speed: 96, InitialPower: 2000 };
    return {
      id: leader(id),
      Name_l: name,
      Hptype: 3,
      ShikiModelId: beastId(id),
      Type: 0,
      Grade: 5,
      Quality: 6,
      ActiveSkill: skill + 1,
      NormalSkill: skill + 1,
      FurySkill: skill + 3,
      ...strength,
      ...leaderGifts(LIKENESSES[id - 1], id),
    };
  });
  return [...met, ...beasts, { ...beasts[beasts.length - 1], id: EVENT_BEAST, Hptype: 4 }];
}

/** From the corner of a scene's icon on the map to its middle. */
const ICON_MIDDLE = [70, 90];
const mapOf = (chapter: number) => `assets/bigpic/bigpic_chapter${chapter}.jpg`;
const SCENE_STAGES = 6;
/** The stage of a scene where a guardian has left its trace. */
const LAIR = 4;
/** Slots in the order in which they fill: front, centre, centre, back, back. */
const SLOTS = [2, 1, 3, 0, 4];

function lineUp(foes: number[], first: number, count: number, chief?: number): number[] {
  const slots = [0, 0, 0, 0, 0];
  SLOTS.slice(0, count).forEach((slot, i) => {
    slots[slot] = chief && i === 0 ? leader(chief) : npc(foes[(first + i) % foes.length]);
  });
  return slots;
}

/** Somebody waits to step in: from these chapters on beside a leader, and at every stage. */
const RESERVE = { ofLeaders: 3, ofAll: 7 };

/** What spirits learn from, and how much they learn. */
const BOOKS = [
  [1005, 10_000],
  [1004, 2000],
  [1003, 500],
  [1002, 100],
];

/** So much experience in books, the large ones from two on. */
function lessons(exp: number): string {
  const [id, worth] = BOOKS.find(([, worth]) => exp >= 2 * worth) ?? BOOKS[BOOKS.length - 1];
  return `${id}*${Math.max(1, Math.round(exp / worth))}`;
}

/** Opponents of the first chapter: nobody shall lose there. In ten-thousandths of a well-kept spirit of the same level. */
const EASY = 6200;
/**
 * The first ones are but two. They last until the player's spirits are furious, who learns to time that, and the first two
 * are won by a spirit that is alone.
 */
const FIRST_STRENGTH = [8500, 6500, 10_000];
/** The first great beast is strong by itself. */
const FIRST_BEAST = 5200;
/**
 * In the second chapter opponents catch up with players who grow, and from then on keep pace with them. In the last
 * chapters they need less of it: the rarest spirits are strong by themselves.
 */
const CATCH_UP = { from: 6200, step: 255 };
const FULL = { from: 12_300, step: 12 };
const RARE = { from: 18_700, step: -19 };
const LEADING = 500;
/**
 * Leaders of the second chapter stand far above the others. One of the first two beats whoever has taught nobody since the
 * middle of the first chapter, and hardly ever a well-kept team.
 */
const PEAKS = { from: 15_300, step: -58 };

function strength(number: number, isLast: boolean): number {
  const later = number - CHAPTER_STAGES;
  if (later === 0) return FIRST_BEAST;
  if (later < 0) return (FIRST_STRENGTH[number - 1] ?? EASY) + (isLast ? LEADING : 0);
  const along = ({ from, step }: typeof FULL) => from + step * later;
  const usual = Math.min(...[CATCH_UP, FULL, RARE].map(along));
  return isLast ? Math.max(usual + LEADING, along(PEAKS)) : usual;
}

/** Every other stage of a chapter hides a torn page, as long as there are any. */
function pageFinder(source: Source): (chapter: number, scene: number, place: number) => string {
  const pages = Object.values(demonSet(source).all_demon_set_debris);
  return (chapter, scene, place) => {
    const number = ((scene - 1) * SCENE_STAGES + place) / 2;
    const page = pages.filter((one) => Number(one.chapter) === chapter)[number - 1];
    return page ? ` page:${page.id}` : "";
  };
}

/** What can be found at a stage, by its place in the scene. */
function finds(chapter: number, place: number, number: number): string {
  const series = [501, 502, 503, 513, 504, 514, 524, 505, 515, 525][chapter - 1];
  const material = [1121, 1301, 1029, 1331, 1332, 1029][place - 1];
  const portions = stagePortions(chapter);
  const books = lessons((portions * stageLessons(number)) / 2);
  return `${books} ${material}*${portions} equip:${series}0${1 + (place % 4)}*${portions}`;
}

const preview = (found: string) => {
  const things = parseRewards(found);
  return { PreviewType: things.map(([type]) => type), PreviewItem: things.map(([, id]) => id) };
};

/** A scene of the map, and what its stages take from it. */
interface Scene {
  key: number;
  /** In the whole journey. */
  place: number;
  name: string;
  chapter: number;
  /** Who is met there, and who leads them. */
  foes: number[];
  chief: number;
  background: number[];
  stages: string[];
}

function sceneOf(row: Row, place: number, chapters: Row[]): Scene {
  const key = Number(row.id);
  const chapter = Math.floor(key / 100);
  const { foes, backdrop } = chapters[chapter - 1];
  return {
    key,
    place,
    name: String(row.name),
    chapter,
    foes: words(foes).map(Number),
    chief: Number(row.chief),
    background: [Number(backdrop), Number(backdrop)],
    stages: words(row.stages),
  };
}

/** The level at which players come to a scene. */
const levelAt = ({ place }: Scene) => Math.floor(levelAtStage(place * SCENE_STAGES + 1));

const campaignRow = (scene: Scene): Row => ({
  id: scene.key,
  name_l: scene.name,
  levelLimit: Math.max(1, Math.floor(levelAt(scene) * 0.65)),
  bigpic: mapOf(scene.chapter),
});

type PageFinder = ReturnType<typeof pageFinder>;

/** Where the first traces of each guardian lie. */
export function lairs({ material }: Source): string[] {
  const scenes = material("scenes").slice(0, cast.guardians.length);
  return scenes.map(({ name, stages }) => `${name}·${words(stages)[LAIR]}`);
}

/** What can be found at a stage: the usual, traces of guardians, torn pages. */
function treasures({ key, place, chapter }: Scene, i: number, pageAt: PageFinder): string {
  const trace = i === LAIR ? ` beastpiece:${cast.guardians[place % cast.guardians.length].id}` : "";
  return finds(chapter, i + 1, place * SCENE_STAGES + i + 1) + trace + pageAt(chapter, key % 100, i + 1);
}

/** The first stage of a scene may begin with a story, the last one may end with one. */
function storyOf({ key }: Scene, i: number, stories: Set<number>): Row {
  const when = i === 0 ? 1 : i === SCENE_STAGES - 1 ? 2 : 0;
  const isTold = when > 0 && stories.has(key * 10 + when);
  return { bookShowTime: [isTold ? when : 0], bookId: [isTold ? key * 10 + when : 0] };
}

function stageRow(scene: Scene, i: number, before: number, found: string, story: Row, { gifts, drops }: Source): Row {
  const { key, chapter, foes, chief, background } = scene;
  const number = scene.place * SCENE_STAGES + i + 1;
  const last = i === SCENE_STAGES - 1;
  const portions = stagePortions(chapter);
  // explorers bring more from each new land, and tell of it after its first scene: its arrival is to be seen alone
  const land = Math.max(0, Math.floor(((scene.place - 1) * SCENE_STAGES) / CHAPTER_STAGES));
  const explored = (land + 0.5) * CHAPTER_STAGES;
  return {
    id: key * 100 + i + 1,
    name_l: scene.stages[i],
    reqStage: before,
    vitality: portions * PORTION_STAMINA,
    dayAtkCount: last ? 10 : -1,
    resetCount: last ? 2 : 0,
    resetCost: last ? [50, 100] : [],
    background,
    ...story,
    starReward: last ? gifts.id(`cash*${20 + chapter * 5} 1003*${chapter} gold*${tidy(stageGold(number) * 5)}`) : -1,
    FirstGift: gifts.id(`${lessons(stageLessons(number))}${last ? ` cash*${10 + chapter * 2} 1014*1` : ""}`),
    exp: portions * stageExp(number),
    expSweep: Math.round(portions * stageExp(number) * sweepShare(chapter)),
    gold: portions * stageGold(number),
    exploreGold: tidy(stageGold(explored) / 6),
    exploreExp: Math.max(5, Math.round(stageExp(explored) / 12)),
    ...preview(found),
    dropId: drops.id(found),
    npcList: [
      ...lineUp(foes, number, Math.min(5, 2 + Math.floor(number / 4)), last ? chief : undefined),
      ...(chapter >= (last ? RESERVE.ofLeaders : RESERVE.ofAll) ? [npc(foes[number % foes.length])] : []),
    ],
    npcLevel: Math.max(1, Math.floor(levelAtStage(number)) - 1),
    npcRate: strength(number, last),
  };
}

/** Whoever leads a scene can be met there again at night. */
function nightRow(scene: Scene, before: number, { gifts, drops }: Source): Row {
  const { key, place, chapter, foes, chief, background } = scene;
  const prize = chief < 10 ? LIKENESSES[chief - 1] : chief;
  const found = `piece:${prize} 1029 1027`;
  const lastStage = (place + 1) * SCENE_STAGES;
  return {
    id: 1_000_000 + key * 100 + 1,
    name_l: `${scene.name}·夜`,
    reqSpecialStage: before,
    reqStage: key * 100 + SCENE_STAGES,
    vitality: 12,
    dayAtkCount: 3,
    resetCost: [50, 50, 100, 100, 150, 150, 200, 200],
    background,
    specialBg: `assets/bigpic/bg_juexing${1 + (chapter % 4)}.jpg`,
    leaderPos: leader(prize),
    gold: stageGold(lastStage) * 2,
    exp: stageExp(lastStage) * 2,
    firstRewardGift: gifts.id(`piece:${prize}*5 cash*30`),
    ...preview(found),
    dropId: drops.id(found),
    starReward: gifts.id(`1015*1 cash*${50 + chapter * 10} 1027*${chapter * 2}`),
    npcList: [...lineUp(foes, place, 5, chief), npc(foes[(place + 1) % foes.length])],
    npcLevel: levelAt(scene) + 4,
    npcRate: FULL.from,
  };
}

/** A chapter's map, with the places of its scenes. */
function areaRow({ id, name }: Row): Row {
  const spots = WAYS[Number(id) - 1].map(([x, y], i) => [`coordinate${i}`, [x - ICON_MIDDLE[0], y - ICON_MIDDLE[1]]]);
  const { air } = LANDS[Number(id) - 1];
  return { id, name_l: name, icon: mapOf(Number(id)), air, ...Object.fromEntries(spots) };
}

/** In some scenes the leader says something, in the order of the journey. */
const TALKING = [106, 206, 306, 406];

/** Who stands at the other side of a scene's stages. */
function namesOf({ key, name, chief, stages }: Scene): Row[] {
  const dialog = TALKING.indexOf(key);
  const byDay = stages.map((_, i) => {
    const isLast = i === SCENE_STAGES - 1;
    return nameRow(1, key * 100 + i + 1, isLast ? titleOf(chief) : name, isLast && dialog >= 0 ? dialog : undefined);
  });
  return [...byDay, nameRow(2, 1_000_000 + key * 100 + 1, titleOf(chief))];
}

export function stageTables(source: Source): Tables {
  const chapters = source.material("chapters");
  const scenes = source.material("scenes").map((row, i) => sceneOf(row, i, chapters));
  const stories = new Set(source.sheet("story_data").map(({ DialogueGroup }) => Number(DialogueGroup)));
  const pageAt = pageFinder(source);
  const byDay: Row[] = [];
  const byNight: Row[] = [];
  const before = (rows: Row[]) => Number(rows.at(-1)?.id ?? 0);
  for (const scene of scenes) {
    for (const i of scene.stages.keys()) {
      const found = treasures(scene, i, pageAt);
      byDay.push(stageRow(scene, i, before(byDay), found, storyOf(scene, i, stories), source));
    }
    byNight.push(nightRow(scene, before(byNight), source));
  }
  return {
    npc_data: byId(npcRows()),
    // the tutorial's fight first
    npc_name: byId([nameRow(12, 0, "吃影子的家伙"), ...scenes.flatMap(namesOf)]),
    area_data: byId(chapters.map(areaRow)),
    campaign_data: byId(scenes.map(campaignRow)),
    stage_data: byId(byDay),
    stage_special_data: byId(byNight),
  };
}

const titleOf = (chief: number) => (chief < 10 ? cast.bosses[chief - 1].name : spiritOf(chief).name);

/** The other side's name, and what is said in which round. */
function nameRow(battle: number, stage: number, name_l: string, dialog?: number): Row {
  const lines = dialog === undefined ? [] : dialog === 0 ? [1, 1, 3, 2] : [1, dialog + 2];
  return { id: battle * 10_000_000 + stage, name_l, BattleDialog: lines };
}
