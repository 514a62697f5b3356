/*
 * Makes the tables about spirits: talents, models, pieces, codex pages, breakthroughs and skills.
 * spiritTables joins the cast with the material sheets by spirit id and hands each spirit to the
 * row makers. The tables refer to each other by computed numbers: ten times a spirit's id plus 1,
 * 3 or 4 for its skills, and its id plus 1 for its awakened form. Such a formula is repeated
 * wherever a row is made or referred to, also in stages.ts, so the places have to change together.
 */
import { awakenedForms, beastId, buildOf, cast, initialValues, LIKENESSES, type Spirit, spiritOf } from "./cast";
import { byId, type Row, type Tables } from "./sheet";
import { ARENA_SHOP, soldAt } from "./shops";
import { skillRow } from "./skills";
import { range, type Source, words } from "./source";

/**
 * From this grade on a spirit has a second quality and talent to advance to, and the breakthroughs
 * with keys from 1010 up.
 */
const ADVANCING_GRADE = 3;

/** Quality of the first form: N green, R blue, SR purple, SSR orange, UR red. */
const qualityOf = ({ grade }: Spirit) => grade + 1;
const advances = ({ grade }: Spirit) => grade >= ADVANCING_GRADE;

/**
 * The last digit is the step, the one before it the type counted from 1: type 0 at step 4 is 1014,
 * type 4 at step 6 is 1056.
 */
const talentId = (type: number, step: number) => 1000 + 10 * (type + 1) + step;

/** One talent for each kind and step; an advance moves a spirit one step up. */
function talents(): Row[] {
  const steps = [300, 800, 1500, 2400, 3500, 5000];
  // A letter for every 800 points: 2400 / 800 = 3 gives "A", and from 4800 on it stays "SS".
  const letter = (plus: number) => ["D", "C", "B", "A", "A+", "S", "SS"][Math.min(6, Math.floor(plus / 800))];
  return range(0, 4).flatMap((type) =>
    steps.map((plus, i) => {
      const build = buildOf(type);
      const values = [build.attack, build.defence, build.health].map((share) => Math.round((plus * share) / 10) * 10);
      return {
        id: talentId(type, i + 1),
        AttackPlus: values[0],
        DefensePlus: values[1],
        BloodPlus: values[2],
        TalentDesc: values.map((value, axis) => `${axis + 1}|${letter(value)}`).join(","),
      };
    }),
  );
}

/** Ways to come by a spirit's pieces: the harder stages it leads, then closed (-1) or open ones. */
function pieceRow(spirit: Spirit, stages: number[], prizes: string[]): Row {
  const { id, name, grade } = spirit;
  // GetWays_5 follows the same rule that fills decree_shop_new. GetWays_7 compares with the goods
  // of the arena shop, whose names soldAt has cut off before the "*".
  return {
    id,
    iconId: id,
    name_l: `${name}碎片`,
    desc_l: `集齐后可以请来${name}，也可以助它突破。`,
    Quality: qualityOf(spirit),
    Grade: grade,
    GetWays_1: stages.length ? stages : [-1],
    GetWays_2: -1,
    GetWays_3: grade < 5 ? [1] : [-1],
    GetWays_4: -1,
    GetWays_5: isForSale(spirit) ? 1 : -1,
    GetWays_6: -1,
    GetWays_7: prizes.includes(`piece:${id}`) ? 1 : -1,
    GetWays_8: [-1],
    GetWays_13: -1,
  };
}

/** Where a fighter's head and chest are, and how its face comes into the band that announces an enemy's skill. */
const heights: Record<string, Row> = {
  person: { OffsetEnemyFury: "0|0|1", FurySkillPosHead: [0, -270], FurySkillPosChest: [0, -150] },
  creature: { OffsetEnemyFury: "0|-240|1", FurySkillPosHead: [0, -210], FurySkillPosChest: [0, -110] },
  beast: { OffsetEnemyFury: "80|-120|1", FurySkillPosHead: [0, -250], FurySkillPosChest: [0, -120] },
};

/**
 * `owner` is the spirit whose model this is: the spirit itself, or for an awakened form the id one
 * below its own.
 */
function modelRow(spirit: Spirit, owner: number, name: string): Row {
  return {
    id: spirit.id,
    SpiritsID: owner,
    Element: spirit.element,
    SpiritsModel: spirit.model,
    TextureCounts: 1,
    SpiritsHeadSculp: spirit.head,
    HalfLengthPhoto: spirit.half,
    SpiritsModelName_1: name,
    // so that its feet are above the cards
    Offset: "0|200|1",
    OffsetSpirits: "0|0|1",
    ...heights[spirit.look.body],
    fightEffect: ["battle_effect_activeskill", "normal"],
    ClickDubbing: `voice_${spirit.element}.mp3`,
    FuryDubbing: `voice_${spirit.element}.mp3`,
    SummonDubbing: `voice_${spirit.element}.mp3`,
  };
}

/** What each breakthrough opens, by its key in break_rate. */
const BREAKS: [key: number, stat: number, value: number, more?: "all" | "passive" | "skin"][] = [
  [1001, 2, 300],
  [1002, 6, 300],
  [1003, 4, 400, "passive"],
  [1004, 7, 5],
  [1005, 2, 200, "all"],
  [1010, 7, 10],
  [1011, 6, 500],
  [1012, 10, 300, "skin"],
  [1013, 2, 500],
  [1014, 4, 600],
  [1015, 6, 300, "all"],
];

/** The stages that each spirit leads. */
function ledStages(scenes: Row[]): Map<unknown, number[]> {
  const leads = new Map<unknown, number[]>();
  for (const { id, chief } of scenes) {
    // The same number that nightRow in stages.ts gives the scene's night stage: scene 106 becomes
    // 1010601. If the two differed, pieces would point at stages that don't exist.
    const stage = 1_000_000 + Number(id) * 100 + 1;
    leads.set(chief, [...(leads.get(chief) ?? []), stage]);
  }
  return leads;
}

/** The usual skill, and the one of fury, of a spirit or of whoever is like it. */
function fightingSkills(row: Row, id = Number(row.id)): Row[] {
  // Element and type come from the spirit in row.id, while `id` only numbers the skills. The two
  // differ for beasts, which borrow a likeness.
  const { element, type } = spiritOf(row.id);
  const text = (column: string) => String(row[column]);
  const cartoon = id === 31000 ? "furyskill_bailang" : type === 3 ? "skill_heal" : `skill_${element}`;
  // `blow` holds three words: aim, power and effect. skillRow throws if it doesn't know the aim or
  // the effect.
  const [aim, power, effect] = words(row.blow);
  const blow = { aim, power: Number(power), effect };
  return [
    skillRow({ id: id * 10 + 1, type: 1, name: text("normal"), icon: text("normalIcon"), ...blow }),
    skillRow({
      id: id * 10 + 3,
      type: 3,
      name: text("fury"),
      icon: text("furyIcon"),
      aim: text("aim"),
      power: Number(row.power),
      effect: text("effect"),
      cartoon,
    }),
  ];
}

function beastSkills(own: Row, skills: Row[]): Row[] {
  const chief = Number(own.id);
  const like = skills.find(({ id }) => id === LIKENESSES[chief - 1]);
  // The beast's own columns cover those of the spirit it is like. The id is set back to that
  // spirit, since spiritOf looks it up, and the skills are numbered by beastId instead.
  return fightingSkills({ ...like, ...own, id: LIKENESSES[chief - 1] }, beastId(chief));
}

function passiveSkill(row: Row): Row {
  const { id, grade } = spiritOf(row.id);
  // In ten-thousandths, so dividing by 100 gives the percentage in the text: grade 3 has 200 + 600
  // = 800, shown as 8%.
  const value = 200 + 200 * grade;
  const stat = { 2: "攻击", 4: "防御", 6: "生命", 8: "命中", 9: "闪避", 10: "暴击" }[Number(row.stat)];
  return {
    id: id * 10 + 4,
    SkillIcon: String(row.passiveIcon),
    SkillName_l: String(row.passive),
    SkillMark_l: `${stat}提高${value / 100}%。突破三次后觉醒。`,
    Buff: row.stat,
    BuffValue: value,
  };
}

function spiritRow(spirit: Spirit, place: number, life: Row | undefined): Row {
  const { id, type, grade, name, title } = spirit;
  if (!life) throw new Error(`${name} has no life in spirits.md`);
  const build = buildOf(type);
  // A share of 1 fills 4000 + 5 * 700 = 7500 at grade 5; larger shares are cut off at 10000.
  const radar = (share: number) => Math.min(10000, Math.round(share * (4000 + grade * 700)));
  // FateBuff and FateValue are picked by a partner's place and know four places, so a spirit can
  // have at most four fates.
  const partners = words(life.fates).map(Number);
  const quality = qualityOf(spirit);
  // The talent to start with: a spirit of grade 3 and type 0 begins at step 4 and advances to 5,
  // written "1014|1015".
  const step = grade + 1;
  // Rank puts higher grades first and keeps the order of the cast within a grade: grade 5 at place
  // 3 gets 103. This holds while places stay below 100.
  return {
    id,
    Name_l: name,
    Des_l: `${title}：${life.line}`,
    Describe_l: String(life.line),
    Remak_l: String(life.story),
    Type: type,
    Grade: grade,
    Rank: (6 - grade) * 100 + place,
    Quality: advances(spirit) ? `${quality}|${Math.min(6, quality + 1)}` : String(quality),
    Talent: advances(spirit)
      ? `${talentId(type, step)}|${talentId(type, Math.min(6, step + 1))}`
      : String(talentId(type, step)),
    SpiritsModelId: id,
    AwakSpiritsModelId: life.awakened ? id + 1 : 0,
    NormalSkill: id * 10 + 1,
    ActiveSkill: id * 10 + 1,
    FurySkill: id * 10 + 3,
    PassiveSkill: id * 10 + 4,
    ...initialValues(spirit),
    SpeedCoe: grade * 100,
    IfAdvance: advances(spirit) ? 1 : 0,
    IsLimited: [33100, 31600].includes(id) ? 1 : 0,
    FateID: partners,
    FateBuff: partners.map((_, n) => [2, 6, 4, 2][n]),
    FateValue: partners.map((_, n) => [500, 600, 500, 800][n]),
    fragmentNumber: [20, 30, 50, 80, 100][grade - 1],
    DecCount: [20, 50, 200, 800, 2000][grade - 1],
    explore_addition: grade * 150,
    explore_show_l: ["铜钱", "阅历", "灯下小抄", "精铁片", "破境印"][type],
    high: `${life.high}厘米`,
    weight: `${life.weight}斤`,
    birthday: String(life.birthday),
    radar_hp: radar(build.health),
    radar_atk: radar(build.attack),
    radar_def: radar(build.defence),
    radar_speed: radar(build.speed / 100),
    radar_decri: radar(1.3 - build.crit),
    radar_cri: radar(0.5 + build.crit),
  };
}

/** A spirit's pages in the codex: one for each form. */
function codexPages({ id, grade }: Spirit, place: number, isAwakening: boolean): Row[] {
  // Two order numbers are set aside for each spirit, awakening or not, so that pages never share
  // one: place 0 has 1000 and 999, place 1 has 998 and 997.
  return (isAwakening ? [0, 1] : [0]).map((form) => ({
    id: id * 10 + form,
    grade,
    order: 1000 - place * 2 - form,
    collectbuff: form ? [2, 4, 6, 8][place % 4] : [1, 3, 5][place % 3],
    collectbuffvalue: form ? 20 * grade : [5, 2, 40][place % 3] * grade,
    SkinsID: id + form,
    hdpic: `hd_${id + form}`,
    OffsetSpirits: [0, 0, 1],
  }));
}

function breakRows(spirit: Spirit): Row[] {
  // Values grow by 50 a grade, so key 1001 gives 300 + 150 = 450 at grade 3; only stat 7 is the
  // same for all grades.
  return BREAKS.filter(([key]) => key < 1010 || advances(spirit)).map(([SpiritsCoe, BuffID, value, more]) => ({
    SpiritsID: spirit.id,
    SpiritsCoe,
    BuffID,
    BuffValue: BuffID === 7 ? value : value + spirit.grade * 50,
    ToAll: more === "all" ? 1 : 0,
    IsPassive: more === "passive" ? 1 : 0,
    IsSkin: more === "skin" ? 1 : 0,
  }));
}

const reformRow = ({ id, grade }: Spirit): Row => ({
  id,
  SkillId: range(1, 10).map(() => id * 10 + 1),
  EnemyDamage: range(1, 10).map((step) => step * (300 + grade * 50)),
});

const ELEMENTS = ["fire", "water", "wind", "earth", "thunder", "shadow", "heal"];
/**
 * These are the names that fightingSkills builds; "heal" is in the list for its healers.
 * spiritTables adds an "_all" twin after each and numbers the rows by position, so a name put in
 * the middle shifts the ids behind it.
 */
const CARTOONS = [...ELEMENTS.map((element) => `skill_${element}`), "furyskill_bailang"];

const cartoonRow = (name_l: string, i: number): Row => ({
  id: i + 1,
  name_l,
  frames: [14, 21, 28],
  percentage: [30, 30, 40],
  shake: [0, 0, 300],
  FurySkillPos: 2,
});

/** The plainest ones come by themselves. */
const isForSale = ({ grade }: Spirit) => grade > 1;
/**
 * By grade, from 1 up. The 0 only keeps the places right, as isForSale leaves grade 1 out.
 */
const PIECE_PRICES = [0, 5, 15, 60, 120];

/**
 * vipnumDay has 13 entries, for vip 0 to 12: from 20 to 44 below grade 4, from 5 to 29 above.
 */
const pieceForSale = ({ id, name, grade }: Spirit): Row => ({
  id,
  type: 6,
  count: 1,
  name_l: `${name}碎片`,
  discountCost: PIECE_PRICES[grade - 1],
  vipnumDay: range(0, 12).map((vip) => (grade < 4 ? 20 : 5) + vip * 2),
});

export function spiritTables(source: Source): Tables {
  const { material } = source;
  const prizes = soldAt(source, ARENA_SHOP);
  const { spirits } = cast;
  // Keyed by the id as the sheet holds it, a number; spiritRow throws for a spirit that is not
  // found here.
  const lives = new Map(material("spirit_lives").map((row) => [row.id, row]));
  const leads = ledStages(material("scenes"));
  const skills = material("spirit_skills");
  // byId lets a later row replace an earlier one with the same id without a word, so the models of
  // spirits, awakened forms and beasts need ids that don't meet.
  return {
    talent: byId(talents()),
    spirits_data: byId(spirits.map((spirit, i) => spiritRow(spirit, i, lives.get(spirit.id)))),
    spirits_model: byId([
      ...spirits.map((spirit) => modelRow(spirit, spirit.id, spirit.name)),
      ...awakenedForms.map((form) => modelRow(form, form.id - 1, String(lives.get(form.id - 1)?.awakened))),
      ...beastModels(),
    ]),
    spirits_piece_data: byId(spirits.map((spirit) => pieceRow(spirit, leads.get(spirit.id) ?? [], prizes))),
    spirit_collect_data: byId(spirits.flatMap((one, i) => codexPages(one, i, !!lives.get(one.id)?.awakened))),
    break_buff: byId(spirits.flatMap(breakRows).map((row, i) => ({ id: i + 1, ...row }))),
    spirits_reform_skill: byId(spirits.map(reformRow)),
    skill_data: byId([
      ...skills.flatMap((row) => fightingSkills(row)),
      ...material("beast_skills").flatMap((row) => beastSkills(row, skills)),
    ]),
    skill_passive_data: byId(skills.map(passiveSkill)),
    skill_cartoon: byId(CARTOONS.flatMap((name) => [name, `${name}_all`]).map(cartoonRow)),
    decree_shop_new: byId(spirits.filter(isForSale).map(pieceForSale)),
  };
}

/** The great beasts stand at the end of four chapters and look like nobody else. */
function beastModels(): Row[] {
  // beastId gives the same number that beastSkills and the opponents in stages.ts use. SpiritsID 0
  // says that no spirit owns the model.
  return cast.bosses.map(({ id, name, model }) => ({
    id: beastId(id),
    SpiritsID: 0,
    SpiritsModel: model,
    TextureCounts: 1,
    SpiritsHeadSculp: "",
    HalfLengthPhoto: "",
    ClickDubbing: "",
    FuryDubbing: "",
    SummonDubbing: "",
    SpiritsModelName_1: name,
    Offset: "0|0|1",
    OffsetSpirits: "0|0|1",
    OffsetEnemyFury: "0|-110|0.6",
    FurySkillPosHead: [60, -330],
    FurySkillPosChest: [0, -150],
  }));
}
