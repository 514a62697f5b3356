/*
 * Makes the residents whom players meet in chat, guilds and friend lists, and hands them out by
 * uid. Ten are written out in full and the crowd is read from a short text; together they form one
 * list. The place in that list decides the uid, and `neighboursOf` turns each entry into a player
 * once per world, so that later calls get the same objects.
 */
import type { Player } from "../game/player";
import type { World } from "../game/world";
import { type Resident, resident } from "./resident";

interface Neighbour extends Resident {
  /** What this one says, now and then and when spoken to. */
  lines: string[];
}

/**
 * The order matters: uids come from the places, and guilds and first friends refer to them. An
 * entry put in or taken out here moves everybody behind it, the whole crowd included; only the end
 * of the crowd can grow without that.
 */
const neighbours: Neighbour[] = [
  {
    name: "卖糖人的老周",
    level: 52,
    vip: 3,
    head: 105,
    frame: 2,
    spirits: [31000, 30900, 32700, 33800, 30200],
    lines: ["今天画了一只灯小满，舍不得卖。", "谁家的小狐狸又来偷糖？"],
  },
  {
    name: "失眠的阿九",
    level: 47,
    vip: 5,
    head: 112,
    frame: 3,
    spirits: [30100, 31200, 31900, 33300, 32500],
    lines: ["夜茶楼还有空位吗？", "数到第三千六百盏灯了，还是不困。"],
  },
  {
    name: "渡口撑船人",
    level: 41,
    vip: 0,
    head: 107,
    frame: 1,
    spirits: [34000, 32900, 32100, 30300, 30800],
    lines: ["下雨天船票半价。", "鱼灯昨晚跳上船了，我发誓。"],
  },
  {
    name: "豆花西施",
    level: 38,
    vip: 2,
    head: 106,
    frame: 2,
    spirits: [31400, 31500, 33400, 33900, 30700],
    lines: ["甜的咸的都有，别吵。", "求组队打竹林！"],
  },
  {
    name: "阿锤的师兄",
    level: 55,
    vip: 1,
    head: 108,
    frame: 3,
    spirits: [30600, 31800, 33700, 34400, 31100],
    lines: ["精铁片别乱扔，捡起来。", "淬炼又没成，火候差一点点。"],
  },
  {
    name: "看星星的猫",
    level: 33,
    vip: 8,
    head: 109,
    frame: 4,
    spirits: [33600, 32700, 33500, 34200, 31700],
    lines: ["喵。", "今晚有流星，记得许愿。"],
  },
  {
    name: "第九十九阶",
    level: 29,
    vip: 0,
    head: 103,
    frame: 1,
    spirits: [30400, 32400, 31200, 30500, 32800],
    lines: ["爬到第九十九阶，石头跟我说话了。", "有人要蘑菇汤吗？"],
  },
  {
    name: "绣球没接住",
    level: 44,
    vip: 4,
    head: 102,
    frame: 2,
    spirits: [31100, 33100, 32200, 31300, 30900],
    lines: ["求凤绾碎片！拿什么换都行！", "十连又是菌菌……它说它吃得很少。"],
  },
  {
    name: "打更的小六",
    level: 26,
    vip: 0,
    head: 101,
    frame: 1,
    spirits: [34100, 33800, 30200, 34000, 32000],
    lines: ["天干物燥，小心火烛——", "三更了，都睡吧。"],
  },
  {
    name: "云上逃学生",
    level: 36,
    vip: 1,
    head: 110,
    frame: 2,
    spirits: [31700, 32500, 33400, 30800, 33600],
    lines: ["先生没发现吧？", "求抄作业：第八章怎么过？"],
  },
];

/** Others whom one meets in the guilds: name, level, head, and what they say. */
const crowd = `
挑灯的阿满 51 104 灯芯剪短一点，亮得久。
今天不加班 48 111 说好不加班，怎么天又黑了。
桂花糕管够 43 106 刚出笼，烫，慢点。
听雨到天明 57 109 雨停了叫我。
八宝粥少糖 35 110 谁往里头放了咸菜？
走错门的秀才 31 105 原来这里也是书院？
铜板掉井里 40 107 谁有长一点的竹竿？
小满的舅舅 46 108 别跟小满说我来过。
半夜三更磨剑 59 112 沙沙沙——别怕，是我。
蒸笼盖不见了 39 102 它昨天还在的。
数羊数到狼 34 103 第七只有点不对劲。
风筝线断了 28 101 看见红鲤鱼风筝的说一声！
三碗不过桥 53 107 桥呢？
瓦上有只猫 37 109 它不下来，我也不上去。
煮海的锅 61 108 火候到了，海还没到。
慢半拍 30 104 哈哈哈，刚才那个笑话我懂了。
灯谜没猜着 42 105 谜底是不是“灯”？
夜里晒月亮 45 106 今晚的月亮有点烫。
算盘少颗珠 50 110 所以账才平。
纸船队长 33 103 全体靠岸，开饭！
枕着锣睡 49 111 铛。
左手写春联 36 101 福到了，字没到。
豆腐掉灰里 41 102 吹不得，也拍不得。
借伞不还 47 112 今天一定还，除非下雨。
`
  .trim()
  .split("\n")
  .map((line, i): Neighbour => {
    // Cut at each space, and only four pieces are used: a space within a name would shift the
    // numbers, and one within the saying would lose the rest of it.
    const [name, level, head, said] = line.split(" ");
    // The crowd borrows frame and spirits from the ten above, in turn: its first and its eleventh
    // both take those of the first neighbour. The list of spirits is shared, not copied.
    const { spirits, frame } = neighbours[i % neighbours.length];
    // The place also gives the vip level, going round from 0 to 4: the eighth has i = 7, so 7 % 5
    // = 2.
    return { name, level: Number(level), vip: i % 5, head: Number(head), frame, spirits, lines: [said] };
  });

/** Names a fight that is fought when somebody wants to see it. */
export const boutId = (uid: string, rival: string) => `bout_${uid}_${rival}`;

/**
 * Place 0 is 2900000001. The crowd follows the ten, so its first one has place 10 and is
 * 2900000011.
 */
export const uidOf = (i: number) => String(2_900_000_001 + i);

const known = new WeakMap<World, Map<string, { player: Player; lines: string[] }>>();

/** People who live here whether anybody else plays or not. They are players like all others, only never at a screen. */
export function neighboursOf(world: World): Map<string, { player: Player; lines: string[] }> {
  let all = known.get(world);
  if (!all) {
    all = new Map(
      [...neighbours, ...crowd].map((neighbour, i) => {
        // The place counts through both lists, so a uid stays the same from world to world as long
        // as the lists do.
        const player = resident(world, uidOf(i), neighbour);
        return [uidOf(i), { player, lines: neighbour.lines }];
      }),
    );
    known.set(world, all);
  }
  return all;
}
