/*
 * Makes up the opponents and rewards of the two ladders. One list of people, numbered by rank,
 * feeds both the arena stages and the championship, so a number means the same level in each.
 * Names, teams and faces follow from that number by remainders instead of chance, so the same
 * input gives the same tables. `rivalTables` puts it together and writes rewards either as gift
 * numbers or, through `columns`, straight into the row.
 */
import { cast } from "./cast";
import { parseRewards } from "./rewards";
import { byId, type Row, type Tables } from "./sheet";
import { range, type Source, words } from "./source";

/** People of the town who play when nobody else does: both ladders are full of them. The first is the strongest. */
const PEOPLE = 200;

/** How players call themselves. */
const NICKNAMES = words(`
  今天不加班 数到第九十九盏 灯下黑 半糖去冰 风吹过屋檐 一只路过的猫 明天早睡 别叫我大侠 三更煮面 月亮打烊了
  糯米团子不加糖 夜航船 阿妈喊我吃饭 雨停再走 第七桥洞 摸鱼的鱼 红豆泡了三天 青石板 睡不醒的橘子 南巷十七号
  熬夜冠军 纸鸢断线 再来一碗 借个火 不吃香菜 星星点灯 白茶清欢 打不过就跑 柿子熟了 旧书摊老板
  慢半拍 荷叶下躲雨 老街尽头 赢了请喝茶 一灯如豆 溜达鸡 豆腐脑甜党 提灯看雪 小桥流水账 冬瓜不说话
  今晚月色 瓦片上的霜 六点半收摊 花生壳 长明不灭 海底捞灯 没带伞 鹤归 酒过三巡 山外来客
`);
const OF = words("东街的 渡口的 卖花的 打更的 塔下的 糖铺的 数灯的 北坡的 修伞的 养鸽子的 巷尾的 钓鱼的");
const WHO = words("阿福 小满 老梁 十三 阿沅 秋娘 大壮 小石头 梅子 二狗 云生 阿蓉 老白 豆豆 青禾 陆九 阿苔 小雀");

function nameOf(n: number): string {
  // Ranks 1, 5, 9 up to 197 are 50 people for 50 nicknames, so none comes twice.
  if (n % 4 === 1) return NICKNAMES[((n - 1) / 4) % NICKNAMES.length];
  // every pair of the two lists comes once
  const pair = (n * 37) % (OF.length * WHO.length);
  // 37 shares no divisor with the 12 * 18 = 216 pairs, so up to 216 people get different ones.
  // Rank 2 has pair 74: entry 4 of OF and entry 2 of WHO.
  return OF[Math.floor(pair / WHO.length)] + WHO[pair % WHO.length];
}

/** From the rarest on: who stands high has better company. */
const byGrade = cast.spirits.toSorted((a, b) => b.grade - a.grade || a.id - b.id).map(({ id }) => id);
/**
 * Width of the window that slides along `byGrade`; the cast needs at least this many spirits.
 */
const CHOICE = 14;

/** Who has just begun has fewer than five. */
const sizeOf = (n: number) => Math.min(5, 5 - Math.floor((n - 140) / 15));

/** Those that fit the rank, the rarest first. */
function company(n: number): number[] {
  const first = Math.floor(((n - 1) / PEOPLE) * (byGrade.length - CHOICE));
  const places = new Set<number>();
  // Strides 3 and 5 share no divisor with 14, so a walk meets every place before repeating. With a
  // CHOICE of 15, stride 5 would reach three places and a team of five would never fill up. Rank 1
  // gets 5, 8, 11, 0, 3.
  for (let step = 0; places.size < sizeOf(n); step++) places.add((n * 5 + step * (n % 2 ? 3 : 5)) % CHOICE);
  return [...places].sort((a, b) => a - b).map((place) => 100_000 + byGrade[first + place]);
}

const HEADS = 12;
const LANTERNS = ["木灯", "竹灯", "纱灯", "琉璃灯", "宫灯", "千灯", "长明灯"];
const WICKS = ["一芯", "二芯", "三芯"];
/** The days on which a step is rewarded. */
const STEPS = [5, 10, 15, 24];

/** A reward as parallel lists. */
function columns(reward: string): Row {
  // `arena*1500 cash*300` becomes Type [9, 2], Item [6, 0], Count [1500, 300].
  const things = parseRewards(reward);
  return {
    Type: things.map(([type]) => type),
    Item: things.map(([, id]) => id),
    Count: things.map(([, , count]) => count),
  };
}

export function rivalTables({ gifts }: Source): Tables {
  // Levels fall from 50 to 9. The one shown is among the first three, the rarest of the team.
  const people = range(1, PEOPLE).map((id) => {
    const npcList = company(id);
    return {
      id,
      level: 50 - Math.floor(((id - 1) / PEOPLE) * 42),
      npcList,
      showNpc: npcList[id % Math.min(3, npcList.length)],
    };
  });
  const grades = LANTERNS.flatMap((lantern, i) =>
    WICKS.map((wick, j): Row => {
      // Counts through all wicks before the next lantern: the second wick of the third lantern is
      // 2 * 3 + 1 + 1 = 8.
      const grade = i * WICKS.length + j + 1;
      return {
        id: grade,
        level_name_l: `${lantern}${wick}`,
        picture_1: `grade_${i + 1}`,
        picture_2: `wick_${j + 1}`,
        picture_3: `grade_${i + 1}_off`,
        directGradeUp: 6,
        rankInterval: [6, 15, 20],
        rankGifts: [60, 40, 20].map((points) => gifts.id(`champion*${points + 4 * grade} cash*${points}`)),
      };
    }),
  );
  // Both ends are included, so brackets must join without gap or overlap.
  const brackets: [number, number, string][] = [
    [1, 1, "arena*1500 cash*300 1015*3"],
    [2, 2, "arena*1200 cash*240 1015*2"],
    [3, 3, "arena*1000 cash*200 1015*2"],
    [4, 10, "arena*800 cash*150 1015*1"],
    [11, 20, "arena*650 cash*120"],
    [21, 50, "arena*500 cash*90"],
    [51, 100, "arena*350 cash*60"],
    [101, 150, "arena*250 cash*40"],
    [151, 999, "arena*150 cash*20"],
  ];
  return {
    arena_stage_data: byId(people),
    arena_reward_data: byId(
      brackets.map(([rankMin, rankMax, reward], i) => ({ id: i + 1, rankMin, rankMax, ...columns(reward) })),
    ),
    champtionships_base: byId([
      { id: 1, countRank: [22], groupNum: 20, attackLoseGift: gifts.id("champion*10 gold*2000") },
    ]),
    champtionships_grade: byId(grades),
    champtionships_npc: byId(
      people.map(({ id, level }) => ({
        id,
        name_l: nameOf(id),
        head: `head_face_${101 + ((id * 5) % HEADS)}`,
        frame: `character_headbg_${1 + (id % 6)}`,
        level,
      })),
    ),
    champtionships_step_reward: byId(
      STEPS.flatMap((day, d) =>
        grades.map((_, i) => ({
          id: d * grades.length + i + 1,
          day,
          grade: i + 1,
          gradereward: gifts.id(`champion*${30 * (i + 1)} cash*${20 * (d + 1)} 1015*${1 + d}`),
        })),
      ),
    ),
    rank_title: byId(
      ["arena", "tower", "power", "level", "champion"].map((name, i) => ({ id: i + 1, resources: `rank_${name}` })),
    ),
  };
}
