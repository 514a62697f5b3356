import { DAY } from "#framework/time/seconds";
import { Refusal } from "#protocol/requests/common";
import { GuildRefusal, type GuildRight, LEADER, LONGEST_GUILD_NAME } from "#protocol/requests/guild";
import { kept, keptToday, type Player } from "../game/player";
import { refuse } from "../game/refusal";
import { row, rows } from "../game/tables";
import type { World } from "../game/world";
import { neighboursOf, uidOf } from "./neighbours";
import { personByUid } from "./people";

/** The id that stands for no guild. */
export const NO_GUILD = "0";
export const MEMBER = 5;

interface Donation {
  /** 1 currency, 2 material. */
  kind: number;
  tblid: number;
  time: number;
}

export interface Membership {
  grade: number;
  /** What the guild owes to this member. */
  exp: number;
  donations: Donation[];
}

export interface Guild {
  id: string;
  name: string;
  /** Emblem and ground. */
  badge: string;
  declaration: string;
  notice: string;
  /** Whoever applies is in at once. */
  isOpen: boolean;
  neededLevel: number;
  exp: number;
  members: Record<string, Membership>;
  applicants: string[];
  board: { uid: string; guildname: string; content: string; time: number }[];
  /** Experience of its gifts, and keys for the next chest. */
  giftExp: number;
  keys: number;
}

type Founding = Pick<Guild, "id" | "name" | "badge" | "declaration"> & Partial<Guild>;

const newGuild = (founding: Founding): Guild => ({
  notice: "",
  isOpen: true,
  neededLevel: 22,
  exp: 0,
  members: {},
  applicants: [],
  board: [],
  giftExp: 0,
  keys: 0,
  ...founding,
});

const newMember = (grade = MEMBER): Membership => ({ grade, exp: 0, donations: [] });

/** Guilds of the neighbours, by their places in the list of neighbours: the first one leads. */
const settled: [members: number[], name: string, badge: string, declaration: string, exp: number, isOpen?: boolean][] =
  [
    [[1, 5, 9, 10, 11, 12, 13, 14, 15], "数灯会", "3|13", "睡不着的，一起数灯。", 7400],
    [[0, 3, 8], "糖画铺子", "1|11", "会画糖人的来，会吃糖人的也来。", 16200],
    [[4, 2, 6], "铁匠营", "5|12", "自带铁锤，管饭。", 24000, false],
    [[16, 17], "夜航船", "2|14", "船慢，话多，风正好。", 5200],
    [[18, 19], "不归山人", "4|15", "山里信号不好，有事敲锣。", 31000, false],
    [[20], "一个人的公会", "6|16", "清净。", 900, false],
    [[21, 22], "瓦上观", "3|16", "看月亮，也看热闹。", 12000],
    [[23], "锅碗瓢盆", "2|11", "洗碗的轮着来。", 4100],
    [[24], "三更茶社", "1|13", "茶是热的，瓜子是公家的。", 9800],
    [[25], "慢车站", "5|14", "不急，下一趟也一样。", 2300],
    [[26], "灯谜研究所", "4|12", "谜底都在谜面里，谜面丢了。", 6600, false],
    [[27], "纸船队", "6|15", "靠岸开饭。", 3300],
    [[28], "算盘社", "2|16", "账平了再睡。", 8700],
  ];

const allOf = kept("guilds", (town) => ({
  nextId: 8100,
  list: settled.map(([members, name, badge, declaration, exp, isOpen = true], i) => {
    const grades = members.map((place, k) => [uidOf(place), newMember(k ? Math.min(MEMBER, k + 1) : LEADER)]);
    const board = [{ uid: uidOf(members[0]), guildname: name, content: declaration, time: town.world.now() - DAY }];
    return newGuild({
      ...{ id: String(8001 + i), name, badge, declaration, exp, isOpen, board },
      members: Object.fromEntries(grades),
    });
  }),
}));

/** How often a player has donated today, by kind and row. */
export const donatedToday = keptToday("donations", () => ({
  times: { 1: {}, 2: {} } as Record<number, Record<number, number>>,
}));

const checked = new WeakSet<World>();

/** All of them. Players whose saves are gone since the last start belong to none, and ask for none. */
export function allGuilds(world: World): Guild[] {
  const all = allOf(world.town);
  if (!checked.has(world)) {
    checked.add(world);
    const isGone = (uid: string) => !personByUid(world, uid);
    for (const guild of all.list) {
      guild.applicants = guild.applicants.filter((uid) => !isGone(uid));
      for (const uid of Object.keys(guild.members).filter(isGone)) dropMember(world, guild, uid);
    }
  }
  return all.list;
}

export const guildOf = (player: Player) => allGuilds(player.world).find(({ members }) => player.uid in members);
export const guildById = (world: World, id: string) => allGuilds(world).find((guild) => guild.id === id);
export const guildName = (player: Player) => guildOf(player)?.name ?? "";

export function checkName(world: World, name: string): void {
  if (!name) refuse(GuildRefusal.NameMissing);
  if (name.length > LONGEST_GUILD_NAME) refuse(Refusal.Invalid);
  if (allGuilds(world).some((guild) => guild.name === name)) refuse(GuildRefusal.NameTaken);
}

export function openGuild(leader: Player, founding: Omit<Founding, "id">): Guild {
  const { world, uid } = leader;
  const guild = newGuild({ ...founding, id: String(allOf(world.town).nextId++) });
  allGuilds(world).push(guild);
  admit(world, guild, uid, LEADER);
  return guild;
}

export function closeGuild(world: World, guild: Guild): void {
  const all = allOf(world.town);
  all.list = all.list.filter((one) => one !== guild);
}

/** By rank, and then by what they have given. */
export function membersOf(world: World, { members }: Guild): Player[] {
  const people = Object.keys(members).flatMap((uid) => personByUid(world, uid) ?? []);
  return people.sort(
    ({ uid: a }, { uid: b }) => members[a].grade - members[b].grade || members[b].exp - members[a].exp,
  );
}

export function leaderOf(world: World, guild: Guild): Player {
  return membersOf(world, guild)[0];
}

export const expOf = ({ exp, members }: Guild) => Object.values(members).reduce((sum, member) => sum + member.exp, exp);

/** The highest level that the experience is enough for. */
export function levelOf(guild: Guild): number {
  const sum = expOf(guild);
  return rows("guild_level").findLast(({ exp }) => exp <= sum)?.id ?? 1;
}

export const mostMembers = (guild: Guild) => row("guild_level", levelOf(guild))?.number ?? 0;
export const hasRoom = (guild: Guild) => Object.keys(guild.members).length < mostMembers(guild);

export const mayDo = ({ members }: Guild, { uid }: Player, right: GuildRight) =>
  !!row("guild_permissions", members[uid]?.grade)?.permissions.includes(right);

/** The player's guild, for those whose rank allows this. */
export function withRight(player: Player, right: GuildRight): Guild {
  const guild = guildOf(player) ?? refuse(Refusal.NotInGuild);
  return mayDo(guild, player, right) ? guild : refuse(GuildRefusal.NotAllowed);
}

/** A player belongs to one guild, and asks no other from then on. */
export function admit(world: World, guild: Guild, uid: string, grade = MEMBER): void {
  for (const one of allGuilds(world)) one.applicants = one.applicants.filter((other) => other !== uid);
  guild.members[uid] = newMember(grade);
  tellMembers(world, guild);
}

/** Somebody always leads. */
export function dropMember(world: World, guild: Guild, uid: string): void {
  delete guild.members[uid];
  const [first] = membersOf(world, guild);
  if (first) guild.members[first.uid].grade = LEADER;
  else closeGuild(world, guild);
  world.byUid(uid)?.showChanges();
  tellMembers(world, guild);
}

/** What has changed is written down, and shows at once to all who are here. */
export function tellMembers(world: World, guild: Guild): void {
  world.keep(world.town);
  for (const player of world.online) if (player.uid in guild.members) player.showChanges();
}

export const neighboursIn = (world: World, guild: Guild) =>
  membersOf(world, guild).filter(({ uid }) => neighboursOf(world).has(uid));
