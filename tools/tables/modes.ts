import { cast, initialValues, spiritOf } from "./cast";
import { tidy } from "./formulas";
import { byId, type Row, type Tables } from "./sheet";
import { range, type Source } from "./source";
import { EVENT_BEAST } from "./stages";

const byType = range(0, 4).map((type) => cast.spirits.filter((spirit) => spirit.type === type).map(({ id }) => id));
/** Five opponents, one of each kind: without it some line-ups are walls and others give way. Which ones follows from the number. */
const opponents = (n: number) =>
  [1, 0, 2, 3, 4].map((type, slot) => 100_000 + byType[type][(n * 3 + slot) % byType[type].length]);

/** How much a fight hangs on the power of a spirit of each kind, as many fights have shown. */
const WEIGHTS = [0.55, 0.07, 0.35, 0.16, 0.45];
const powerOf = (id: number) => Math.log(Number(initialValues(spiritOf(id)).InitialPower));
const usualPower = byType.map((ids) => ids.reduce((sum, id) => sum + powerOf(id), 0) / ids.length);
/** Whoever happens to stand there: no step is a wall because of its cast. In ten-thousandths, as `strength` is. */
function evenRate(npcList: number[], strength: number): number {
  const advantage = npcList.reduce((sum, npc) => {
    const { id, type } = spiritOf(npc - 100_000);
    return sum + WEIGHTS[type] * (powerOf(id) - usualPower[type]);
  }, 0);
  return Math.round(strength * Math.exp(-advantage));
}
/** In ten-thousandths of a well-kept spirit of the same level. */
const FLOOR_STRENGTH = 11_500;
const LINE_STRENGTH = 10_000;

/** Teams of one level win every second fight against each other, and four of five against one that is four levels lower. */
const EASE = 4;
/** The first step of ten can be won on the day that opens the ground, the last one near the highest level. */
const groundLevel = (opens: number, step: number) => Math.round(opens - EASE + ((80 - opens) * (step - 1)) / 9);

/** Conversations on the older ladder: this and the number of the step. */
const SEASON_STORIES = 80_000;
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
        npcLevel: 24 + Math.round(levelNum * 1.8),
        npcRate: evenRate(opponents(id), LINE_STRENGTH),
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
  const daily = range(0, 4 * AWAKEN_STAGES).map((id): Row => ({ id, giftid: gifts.id(`refine*${30 + id * 5}`) }));
  return { awaken_new_data: byId(stages), awaken_star_data: byId(shop), awaken_everyday_reward_data: byId(daily) };
}

/** The practice grounds: five kinds of ten stages, and the older ladder with its four kinds. */
function grounds(): Tables {
  const kinds: [string, number, number[]][] = [
    ["铜钱坡", 32700, [1221, 1222]],
    ["书页林", 30800, [1002, 1003]],
    ["铁屑沟", 30600, [1121, 1122]],
    ["星辉谷", 33600, [1027, 1030]],
    ["破境崖", 33000, [1029, 1025]],
  ];
  const dungeons = kinds.flatMap(([name, host, items], kind) =>
    range(1, 10).map(
      (step): Row => ({
        id: (kind + 1) * 100 + step,
        name_l: `${name}·${step}层`,
        costSpirit: 10,
        PreviewType: items.map(() => 1),
        PreviewItem: items,
        bgPic: `area_${kind + 1}`,
        host,
        sort: kind + 1,
        npcList: opponents(kind * 10 + step),
        npcLevel: groundLevel(14, step),
      }),
    ),
  );
  const seasons: [string, number][] = [
    ["晨光", 30200],
    ["暮雪", 34200],
    ["炉火", 31100],
    ["竹影", 31200],
  ];
  const older = seasons.flatMap(([name, host], kind) =>
    range(1, 10).map(
      (step): Row => ({
        id: (kind + 1) * 100 + step,
        type: kind + 1,
        name_l: `${name}·${step}阶`,
        showItemId: [1101 + kind, 1111 + kind],
        rewardType: 1,
        bgPic: `awaken_${kind + 1}`,
        // the host has something to say at both ends of the path
        bookId: step % 9 === 1 ? [SEASON_STORIES + (kind + 1) * 100 + step] : [],
        host,
        sort: kind + 1,
        npcList: opponents(kind * 20 + step),
        npcLevel: groundLevel(28, step),
      }),
    ),
  );
  return { dungeons_data: byId(dungeons), awaken_data: byId(older) };
}

function tower({ gifts }: Source): Tables {
  const floors = range(1, TOWER_FLOORS).map((id): Row => {
    const special = id % 5 === 0;
    const [conditionsType, coefficient] = id % 10 === 0 ? [3, 2500] : id % 3 === 0 ? [2, 10] : [1, 0];
    return {
      id,
      showLevel_l: `第${id}层`,
      npcList: opponents(id),
      leaderPos: 3,
      npcLevel: 25 + Math.floor(id * 0.7),
      npcRate: evenRate(opponents(id), FLOOR_STRENGTH),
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

function rushes({ gifts }: Source): Tables {
  const powers = [5000, 10000, 20000, 40000, 80000, 150000, 300000, 600000];
  return {
    fighting_power_rush_award: byId(
      powers.map((power, i) => ({ id: i + 1, power, gift: gifts.id(`cash*${30 + i * 20} 1004*${1 + i}`) })),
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
    EndTime1: [14, 0],
    AwardTime1: [14, 10],
    StartTime2: [19, 0],
    EndTime2: [22, 0],
    AwardTime2: [22, 10],
    goldBuffPrice: 20000,
    goldBuffTime: 5,
    cashBuffPrice: 50,
    cashBuffTime: 5,
    coolDownPrice: 20,
    battle_bg: 3,
    battle_patle: 3,
    pos: [0, 0, EVENT_BEAST, 0, 0],
  };
  return {
    three_boss_base_data: byId([{ id: 1, freeNumbers: 3, buyNumbers: 5, coolDownPrice: [50, 50, 100, 100, 150] }]),
    three_boss_task: byId(tasks),
    demon_disrupt_base_data: byId([demon]),
  };
}

export function modeTables(source: Source): Tables {
  const hub = source.material("challenge_modes").map(({ panel, picture, ...row }): Row => {
    const [panelClass, ...panelParam] = source.panel(String(panel));
    return { ...row, panelClass, panelParam, icon: picture, iconHb: picture, iconLabel: `label_${picture}` };
  });
  return {
    challenge_data: byId(hub),
    ...awaken(source),
    ...grounds(),
    ...tower(source),
    ...rushes(source),
    ...bosses(source),
  };
}
