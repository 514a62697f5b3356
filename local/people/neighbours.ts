import { Player } from "../game/player";
import type { World } from "../game/world";
import { newSpirit } from "../own/spirits";

interface Neighbour {
  name: string;
  level: number;
  vip: number;
  head: number;
  frame: number;
  spirits: number[];
  /** What this one says, now and then and when spoken to. */
  lines: string[];
}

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

/** Guilds of the neighbours: the first one leads. The last guild looks at who comes. */
const halls = [
  { members: [0, 3, 8], name: "糖画铺子", badge: "1|11", declaration: "会画糖人的来，会吃糖人的也来。", exp: 7200 },
  { members: [1, 5, 9], name: "数灯会", badge: "3|13", declaration: "睡不着的，一起数灯。", exp: 3400 },
  { members: [4, 2, 6], name: "铁匠营", badge: "5|12", declaration: "自带铁锤，管饭。", exp: 12000, isOpen: false },
];

function guildParts(i: number): Record<string, object> {
  const hall = halls.find(({ members }) => members.includes(i));
  if (!hall) return {};
  const { members, ...guild } = hall;
  const isLeader = members[0] === i;
  return {
    guild: { guild: uidOf(members[0]), ...(isLeader && { grade: 1 }) },
    ...(isLeader && { "guild-hall": guild }),
  };
}

/** Names a fight that is fought when somebody wants to see it. */
export const boutId = (uid: string, rival: string) => `bout_${uid}_${rival}`;

const uidOf = (i: number) => String(2_900_000_001 + i);

const known = new WeakMap<World, Map<string, { player: Player; lines: string[] }>>();

/** People who live here whether anybody else plays or not. They are players like all others, only never at a screen. */
export function neighboursOf(world: World): Map<string, { player: Player; lines: string[] }> {
  let all = known.get(world);
  if (!all) {
    all = new Map(neighbours.map((neighbour, i) => [uidOf(i), settle(world, neighbour, i)]));
    known.set(world, all);
  }
  return all;
}

const boughtForVip = [0, 60, 300, 1000, 2000, 5000, 10000, 20000, 40000];

function settle(world: World, neighbour: Neighbour, i: number): { player: Player; lines: string[] } {
  const { name, level, vip, head, frame, spirits, lines } = neighbour;
  const list = spirits.map((tid, place) => ({
    ...newSpirit(tid),
    level: Math.min(50, level - 2 * place),
    breakthrough: Math.min(4, Math.floor(level / 12)),
    star: Math.floor(Math.max(0, level - 15) / 10),
  }));
  const places = Object.fromEntries(spirits.map((tid, place) => [place + 1, tid]));
  const player = new Player(world, name, uidOf(i), {
    record: { name, level, bought: boughtForVip[vip], head, frame },
    spirits: { list },
    "line-up": { places },
    ...guildParts(i),
  });
  return { player, lines };
}
