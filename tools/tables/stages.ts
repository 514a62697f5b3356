import { LANDS } from "../resources/art/journey/chapters";
import { WAYS } from "../resources/art/journey/ways";
import { demonSet } from "./books";
import { cast, initialValues, spiritOf } from "./cast";
import { levelAtStage, stageExp, stageGold, stageLessons, tidy } from "./formulas";
import { parseRewards } from "./rewards";
import { byId, type Row, type Tables } from "./sheet";
import { type Source, words } from "./source";

/** Opponents: a spirit as it is met, the same as a leader, and the great beasts. */
const npc = (spirit: number) => 100_000 + spirit;
const leader = (chief: number) => (chief < 10 ? 300_000 + chief : 200_000 + chief);

/** Leaders have a passive skill that is awake, and the gift of an incanter that suits their kind. */
const CHARMS = [1, 3, 4, 2, 5];
const leaderGifts = (likeness: number, type: number) => ({ PassiveSkill: likeness * 10 + 4, Charm: CHARMS[type] });

export function npcRows(): Row[] {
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
    const likeness = [31800, 32800, 34000, 31100][id - 1];
    const skills = { ActiveSkill: likeness * 10 + 1, NormalSkill: likeness * 10 + 1, FurySkill: likeness * 10 + 3 };
    const strength = { InitialATK: 260, InitialDEF: 110, InitialHP: 4200, Speed: 96, InitialPower: 2000 };
    return {
      id: leader(id),
      Name_l: name,
      // the last one comes for everybody: its life is the event's
      Hptype: id === 4 ? 4 : 3,
      ShikiModelId: 900 + id,
      Type: 0,
      Grade: 5,
      Quality: 6,
      ...skills,
      ...strength,
      ...leaderGifts(likeness, id),
    };
  });
  return [...met, ...beasts];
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

/** Beside a leader, somebody waits to step in. */
const FIRST_WITH_RESERVES = 3;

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

/** Levels mean little at first, so opponents of the first chapters are stronger for theirs. */
const EARLY_STRENGTH = [6500, 5600];
/**
 * The first ones are but two. They last until the player's spirits are furious, who learns to time that, and still leave a
 * chance in the second fight to a spirit that is alone.
 */
const FIRST_STRENGTH = [9000, 8000, 11_000];

/** In ten-thousandths of a well-kept spirit of the same level. Chiefs are strong by themselves, great beasts most of all. */
function strength(number: number, chapter: number, isLast: boolean, isBeast: boolean): number {
  const rising = Math.min(10000, 4000 + number * 20);
  const early = FIRST_STRENGTH[number - 1] ?? EARLY_STRENGTH[chapter - 1] ?? 0;
  const usual = isLast && (isBeast || chapter > 1) ? rising : Math.max(rising, early);
  return usual + (isLast ? 800 : 0);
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
  return `${lessons(stageLessons(number) / 2)} ${material} equip:${series}0${1 + (place % 4)}`;
}

const preview = (found: string) => {
  const things = parseRewards(found);
  return { PreviewType: things.map(([type]) => type), PreviewItem: things.map(([, id]) => id) };
};

export function stageTables(source: Source): Tables {
  const { sheet, material, gifts, drops } = source;
  const pageAt = pageFinder(source);
  const chapters = material("chapters");
  const scenes = material("scenes");
  const stories = new Set(sheet("story_data").map(({ DialogueGroup }) => Number(DialogueGroup)));
  const normal: Row[] = [];
  const special: Row[] = [];
  const names: Row[] = [];
  const campaigns: Row[] = [];
  const dialogs = new Map([106, 206, 306, 406].map((scene, i) => [scene, i]));

  scenes.forEach((scene, n) => {
    const key = Number(scene.id);
    const chapter = Math.floor(key / 100);
    const { foes, backdrop } = chapters[chapter - 1];
    const pool = words(foes).map(Number);
    const chief = Number(scene.chief);
    const background = [Number(backdrop), Number(backdrop)];
    const level = Math.floor(levelAtStage(n * SCENE_STAGES + 1));
    campaigns.push({
      id: key,
      name_l: scene.name,
      levelLimit: Math.max(1, Math.floor(level * 0.75)),
      bigpic: mapOf(chapter),
    });

    words(scene.stages).forEach((name, i) => {
      const number = n * SCENE_STAGES + i + 1;
      const id = key * 100 + i + 1;
      const last = i === SCENE_STAGES - 1;
      const trace = i === LAIR ? ` beastpiece:${cast.guardians[n % cast.guardians.length].id}` : "";
      const found = finds(chapter, i + 1, number) + trace + pageAt(chapter, key % 100, i + 1);
      const book = key * 10 + (last ? 2 : 1);
      const told = (last || i === 0) && stories.has(book);
      normal.push({
        id,
        name_l: name,
        reqStage: normal.at(-1)?.id ?? 0,
        vitality: 6,
        dayAtkCount: last ? 10 : -1,
        resetCount: last ? 2 : 0,
        resetCost: last ? [50, 100] : [],
        background,
        bookShowTime: [told ? (last ? 2 : 1) : 0],
        bookId: [told ? book : 0],
        starReward: last
          ? gifts.id(`cash*${20 + chapter * 5} 1003*${chapter} gold*${tidy(stageGold(number) * 5)}`)
          : -1,
        FirstGift: gifts.id(`${lessons(stageLessons(number))}${last ? ` cash*${10 + chapter * 2} 1014*1` : ""}`),
        exp: stageExp(number),
        expSweep: stageExp(number),
        gold: stageGold(number),
        exploreGold: tidy(stageGold(number) / 6),
        exploreExp: Math.max(5, Math.round(stageExp(number) / 12)),
        ...preview(found),
        dropId: drops.id(found),
        npcList: [
          ...lineUp(pool, number, Math.min(5, 2 + Math.floor(number / 4)), last ? chief : undefined),
          ...(last && chapter >= FIRST_WITH_RESERVES ? [npc(pool[number % pool.length])] : []),
        ],
        npcLevel: Math.max(1, Math.floor(levelAtStage(number)) - 1),
        npcRate: strength(number, chapter, last, chief < 10),
      });
      names.push(nameRow(1, id, last ? titleOf(chief) : String(scene.name), last ? dialogs.get(key) : undefined));
    });

    const id = 1_000_000 + key * 100 + 1;
    const prize = chief < 10 ? [31800, 32800, 34000, 31100][chief - 1] : chief;
    const found = `piece:${prize} 1029 1027`;
    special.push({
      id,
      name_l: `${scene.name}·夜`,
      reqSpecialStage: special.at(-1)?.id ?? 0,
      reqStage: key * 100 + SCENE_STAGES,
      vitality: 12,
      dayAtkCount: 3,
      resetCost: [50, 50, 100, 100, 150, 150, 200, 200],
      background,
      specialBg: `assets/bigpic/bg_juexing${1 + (chapter % 4)}.jpg`,
      leaderPos: leader(prize),
      gold: stageGold(n * SCENE_STAGES + SCENE_STAGES) * 2,
      exp: stageExp(n * SCENE_STAGES + SCENE_STAGES) * 2,
      firstRewardGift: gifts.id(`piece:${prize}*5 cash*30`),
      ...preview(found),
      dropId: drops.id(found),
      starReward: gifts.id(`1015*1 cash*${50 + chapter * 10} 1027*${chapter * 2}`),
      npcList: [...lineUp(pool, n, 5, chief), npc(pool[(n + 1) % pool.length])],
      npcLevel: level + 4,
      npcRate: 10000,
    });
    names.push(nameRow(2, id, titleOf(chief)));
  });

  const areas = chapters.map(({ id, name }): Row => {
    const spots = WAYS[Number(id) - 1].map(([x, y], i) => [`coordinate${i}`, [x - ICON_MIDDLE[0], y - ICON_MIDDLE[1]]]);
    const { air } = LANDS[Number(id) - 1];
    return { id, name_l: name, icon: mapOf(Number(id)), air, ...Object.fromEntries(spots) };
  });
  return {
    npc_data: byId(npcRows()),
    npc_name: byId(names),
    area_data: byId(areas),
    campaign_data: byId(campaigns),
    stage_data: byId(normal),
    stage_special_data: byId(special),
  };
}

const titleOf = (chief: number) => (chief < 10 ? cast.bosses[chief - 1].name : spiritOf(chief).name);

/** The other side's name, and what is said in which round. */
function nameRow(battle: number, stage: number, name_l: string, dialog?: number): Row {
  const lines = dialog === undefined ? [] : dialog === 0 ? [1, 1, 3, 2] : [1, dialog + 2];
  return { id: battle * 10_000_000 + stage, name_l, BattleDialog: lines };
}
