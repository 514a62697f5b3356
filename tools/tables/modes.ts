import { cast } from "./cast";
import { tidy } from "./formulas";
import { byId, type Row, type Tables } from "./sheet";
import { range, type Source } from "./source";

const spirits = cast.spirits.map(({ id }) => id);
/** Five opponents; which ones follows from the number of the fight. */
const opponents = (n: number) => range(0, 4).map((slot) => 100_000 + spirits[(n * 7 + slot * 11) % spirits.length]);

const AWAKEN_STAGES = 30;
const TOWER_FLOORS = 100;

function awaken({ gifts }: Source): Tables {
  const stages = range(1, 4).flatMap((type) =>
    range(1, AWAKEN_STAGES).map((levelNum): Row => {
      const id = type * 1000 + levelNum;
      const reward = `${1100 + type}*${1 + Math.floor(levelNum / 5)} ${1110 + type}*${Math.ceil(levelNum / 10)} gold*${levelNum * 500}`;
      return {
        id,
        type,
        levelNum,
        nextStage: levelNum < AWAKEN_STAGES ? id + 1 : -1,
        giftid: gifts.id(reward),
        npcList: opponents(id),
      };
    }),
  );
  const shop = range(1, 12).map(
    (id): Row => ({
      id,
      starNum: id * 30,
      freeReward: gifts.id(`1027*${id} gold*${id * 5000}`),
      buyReward: gifts.id(`1028*${id} 1003*${id * 2}`),
      bugNum: 50 + id * 10,
      buyType: 2,
    }),
  );
  const daily = range(0, 4 * AWAKEN_STAGES).map(
    (id): Row => ({ id, giftid: gifts.id(`1103*${1 + Math.floor(id / 12)} gold*${1000 + id * 200}`) }),
  );
  return { awaken_new_data: byId(stages), awaken_star_data: byId(shop), awaken_everyday_reward_data: byId(daily) };
}

/** The practice grounds: five kinds of ten stages, and the older ladder with its four kinds. */
function grounds(): Tables {
  const kinds: [string, number[]][] = [
    ["铜钱坡", [1221, 1222]],
    ["书页林", [1002, 1003]],
    ["铁屑沟", [1121, 1122]],
    ["星辉谷", [1027, 1030]],
    ["破境崖", [1029, 1025]],
  ];
  const dungeons = kinds.flatMap(([name, items], kind) =>
    range(1, 10).map(
      (step): Row => ({
        id: (kind + 1) * 100 + step,
        name_l: `${name}·${step}层`,
        costSpirit: 10,
        PreviewType: items.map(() => 1),
        PreviewItem: items,
        bgPic: `area_${kind + 1}`,
        sort: kind + 1,
        npcList: opponents(kind * 10 + step),
        npcLevel: 12 + step * 7,
      }),
    ),
  );
  const older = ["晨光", "暮雪", "炉火", "竹影"].flatMap((name, kind) =>
    range(1, 10).map(
      (step): Row => ({
        id: (kind + 1) * 100 + step,
        type: kind + 1,
        name_l: `${name}·${step}阶`,
        showItemId: [1101 + kind, 1111 + kind],
        rewardType: 1,
        bgPic: `awaken_${kind + 1}`,
        sort: kind + 1,
        npcList: opponents(kind * 20 + step),
        npcLevel: 25 + step * 6,
      }),
    ),
  );
  return { dungeons_data: byId(dungeons), awaken_data: byId(older) };
}

function tower({ gifts }: Source): Tables {
  const floors = range(1, TOWER_FLOORS).map((id): Row => {
    const special = id % 5 === 0;
    const [conditionsType, coefficient] = id % 10 === 0 ? [3, 5000] : id % 3 === 0 ? [2, 8] : [1, 0];
    return {
      id,
      showLevel_l: `第${id}层`,
      npcList: opponents(id),
      leaderPos: 3,
      npcLevel: 25 + Math.floor(id * 0.7),
      gift: special ? gifts.id(`tower*${50 + id * 2} 1126*${1 + Math.floor(id / 25)}`) : 0,
      firstGift: gifts.id(`tower*${20 + id} gold*${tidy(1000 + id * 200)}`),
      fiveFirst: special ? gifts.id(`cash*${20 + id} 1426*1`) : 0,
      conditionsType,
      coefficient,
      gold: tidy(800 + id * 120),
    };
  });
  const base = {
    id: 1,
    maxLevel: TOWER_FLOORS,
    freeFightNumber: 3,
    moneyFightFirst: 20,
    moneyFightAdd: 20,
    buyTimesMax: 5,
    resetNumber: 1,
    resetCost: [50, 100, 200],
    sweepIntervalTime: 30,
    sweepLayerCost: 1,
  };
  const targets = range(1, 10).map((id) => ({
    id,
    TowerTargets: id * 10,
    GiftID: gifts.id(`cash*${id * 20} 1015*1 1028*${id}`),
  }));
  return { tower_base_data: byId([base]), tower_stage_data: byId(floors), tower_target_data: byId(targets) };
}

function rivals({ gifts }: Source): Tables {
  const arena = range(0, 199).map((id): Row => {
    const npcList = opponents(id);
    return { id, showNpc: npcList[0], level: 12 + Math.floor((199 - id) / 4), npcList };
  });
  const powers = [5000, 10000, 20000, 40000, 80000, 150000, 300000, 600000];
  const names = [
    "巷口阿贵",
    "卖糖人的老周",
    "不服气的小六",
    "隔壁王大娘",
    "赶路的镖师",
    "戴面具的人",
    "扫地的和尚",
    "钓鱼的书生",
  ];
  const grades = ["木灯", "竹灯", "纱灯", "琉璃灯", "宫灯", "千灯", "长明灯"];
  return {
    arena_stage_data: byId(arena),
    fighting_power_rush_award: byId(
      powers.map((power, i) => ({ id: i + 1, power, gift: gifts.id(`cash*${30 + i * 20} 1004*${1 + i}`) })),
    ),
    champtionships_base: byId([{ id: 1, countRank: [22], groupNum: 20, attackLoseGift: gifts.id("champion*10") }]),
    champtionships_grade: byId(
      grades.map((level_name_l, i) => ({
        id: i + 1,
        level_name_l,
        picture_1: `grade_${i + 1}`,
        picture_2: `grade_${i + 1}`,
        picture_3: `grade_${i + 1}`,
        directGradeUp: 3,
        rankInterval: [1, 4, 11],
        rankGifts: [60, 40, 20].map((points) => gifts.id(`champion*${points * (i + 1)} cash*${points}`)),
      })),
    ),
    champtionships_npc: byId(
      range(1, 80).map((id) => ({
        id,
        name_l: `${names[id % names.length]}${id > 8 ? `${Math.floor(id / 8) + 1}号` : ""}`,
        head: `head_face_${spirits[id % spirits.length]}`,
        frame: `character_headbg_${1 + (id % 6)}`,
        level: 35 + (id % 40),
      })),
    ),
    champtionships_step_reward: byId(
      [5, 10, 15, 20, 25].flatMap((day, d) =>
        grades.slice(0, 5).map((_, i) => ({
          id: d * 5 + i + 1,
          day,
          grade: i + 1,
          gradereward: gifts.id(`champion*${50 * (i + 1)} 1015*${1 + d}`),
        })),
      ),
    ),
  };
}

function bosses({ gifts }: Source): Tables {
  const tasks = ["累计造成{0}伤害", "挑战首领{0}次", "击败首领{0}次"].flatMap((Remarks_l, type) =>
    [1, 3, 5].map(
      (times, i): Row => ({
        id: type * 3 + i + 1,
        Task_type: type + 1,
        Remarks_l,
        Task_goalX: type === 0 ? times * 100000 : times,
        Task_goalY: 0,
        Reward: gifts.id(`cash*${20 + i * 10} 1203*1`),
      }),
    ),
  );
  const demon = {
    id: 1,
    StartTime1: [12, 0],
    EndTime1: [12, 30],
    AwardTime1: [12, 40],
    StartTime2: [20, 0],
    EndTime2: [20, 30],
    AwardTime2: [20, 40],
    goldBuffPrice: 20000,
    goldBuffTime: 5,
    cashBuffPrice: 50,
    cashBuffTime: 5,
    coolDownPrice: 20,
    battle_bg: 3,
    battle_patle: 3,
    pos: [360, 700],
  };
  return {
    three_boss_base_data: byId([{ id: 1, freeNumbers: 3, buyNumbers: 5, coolDownPrice: [50, 50, 100, 100, 150] }]),
    three_boss_task: byId(tasks),
    demon_disrupt_base_data: byId([demon]),
    spirit_contract_challenge: byId(
      range(1, 6).map((id) => ({
        id,
        level: 10 + id * 5,
        times: id * 3,
        remarks_l: `完成${id * 3}次游历`,
        jump: ["game.ui.missionStage.StoryStageChapter"],
        reawardid: [gifts.id(`piece:31000*${id * 2}`)],
      })),
    ),
  };
}

export function modeTables(source: Source): Tables {
  const hub: [string, string, string, string, number[], string, number[]][] = [
    ["演武场", "label_arena", "与各路好手切磋，赢取演武章", "game.ui.practise.PractisePanelUI", [20], "area_1", []],
    [
      "试炼之地",
      "label_exercise",
      "五处修行地，攒够家底再出门",
      "game.ui.exerciseArea.ExerciseArea",
      [21],
      "area_2",
      [],
    ],
    [
      "觉醒之路",
      "label_awaken",
      "四条路，走到尽头是另一个自己",
      "game.ui.challengeAwaken.ChallengeAwaken",
      [22],
      "area_3",
      [],
    ],
    [
      "千灯塔",
      "label_tower",
      "一层一盏灯，一百层，一百个守门人",
      "game.ui.challengeTower.ChallengeTower",
      [23],
      "area_4",
      [],
    ],
    [
      "百妖夜行",
      "label_demon",
      "赤目虎每日午时与戌时来袭",
      "game.ui.challengeDemon.ChallengeDemon",
      [24],
      "area_5",
      [],
    ],
    [
      "锦标赛",
      "label_champion",
      "二十五天，从木灯打到长明灯",
      "game.ui.champtionships.ChamptionshipsJinBiaoMainUI",
      [25],
      "area_6",
      [],
    ],
  ];
  const entries = hub.map(
    ([name_l, iconLabel, label_l, panelClass, dotNum, icon, panelParam], i): Row => ({
      id: i + 1,
      sort: i + 1,
      name_l,
      icon,
      iconHb: icon,
      iconLabel,
      label_l,
      panelClass,
      panelParam,
      dotNum,
    }),
  );
  return {
    challenge_data: byId(entries),
    ...awaken(source),
    ...grounds(),
    ...tower(source),
    ...rivals(source),
    ...bosses(source),
  };
}
