import type { DceGuildEdit, DseGuildData, MessageFields } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { GuildEdit, GuildRefusal, GuildRight, GuildWay } from "#protocol/requests/guild";
import { MailBox } from "#protocol/requests/mail";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { show } from "../../game/show";
import { recordOf } from "../../own/record";
import { pay, thing } from "../../own/things";
import {
  admit,
  allGuilds,
  closeGuild,
  dropMember,
  expOf,
  type Guild,
  guildById,
  guildOf,
  hasRoom,
  LEADER,
  leaderOf,
  levelOf,
  MEMBER,
  mayDo,
  membersOf,
  mostMembers,
  NO_GUILD,
  openGuild,
  tellMembers,
  withRight,
} from "../../people/guilds";
import { post } from "../../people/mailbox";
import { neighboursOf } from "../../people/neighbours";
import { card, personByUid } from "../../people/people";

const FOUNDING = 200;
const PRICES: Partial<Record<GuildEdit, number>> = { [GuildEdit.Badge]: 50, [GuildEdit.Name]: 100 };
const LONGEST_NAME = 8;
const ANY = "0";
const THINKING_TIME = 3000;
const DAY = 86400;
/** A leader who stays away for so long can be replaced. */
const PATIENCE = 7 * DAY;
/** Seconds since these neighbours were last seen; the others are always about. */
const AWAY: Record<string, number> = { "2900000005": 9 * DAY, "2900000012": 5400, "2900000015": 3 * DAY + 14700 };

function lastSeen({ world, uid, session }: Player): number {
  if (session) return 0;
  if (neighboursOf(world).has(uid)) return AWAY[uid] ? world.now() - AWAY[uid] - (world.now() % 3600) : 0;
  return world.midnight() + 8 * 3600;
}

const member = (person: Player, grade = 0) => ({ ...card(person), grade, lasttime: String(lastSeen(person)) });

function guildData(player: Player): MessageFields<DseGuildData> {
  const { world } = player;
  const guild = guildOf(player);
  if (!guild) return { id: NO_GUILD };
  const { id, name, badge, declaration, notice, isOpen, neededLevel, applicants, members } = guild;
  return {
    ...{ id, name, badge, level: levelOf(guild), contribute: expOf(guild), declar: declaration, notify: notice },
    ...{ applylevel: neededLevel, autoapproval: isOpen, chairname: card(leaderOf(world, guild)).name },
    memberlist: membersOf(world, guild).map((person) => member(person, members[person.uid].grade)),
    applylist: applicants.flatMap((uid) => personByUid(world, uid) ?? []).map((person) => member(person)),
  };
}

/** News nobody asked for: another guild builds the whole panel anew, all else goes to the views that show it. */
const showGuild = show<{ id?: string | null; people: string; all: string }>((player, known) => {
  const data = guildData(player);
  const { id, memberlist, applylist } = data;
  const now = { id, people: JSON.stringify([memberlist, applylist]), all: JSON.stringify(data) };
  if (known?.all === now.all) return now;
  const isMember = known?.id === id;
  if (isMember && known?.people !== now.people) player.send("DseGuildData", { ...data, way: GuildWay.Members });
  player.send("DseGuildData", { ...data, way: isMember ? GuildWay.Info : 0 });
  return now;
});

/** A guild as strangers see it. */
function signboard(player: Player, guild: Guild, place: number) {
  const { id, name, badge, declaration, isOpen, neededLevel, applicants, members } = guild;
  return {
    ...{ id, name, badge, declar: declaration, isauto: isOpen, applylevel: neededLevel, rank: place + 1 },
    membercount: Object.keys(members).length,
    membermaxcount: mostMembers(guild),
    level: levelOf(guild),
    contri: expOf(guild),
    isapplyed: applicants.includes(player.uid),
    mastername: card(leaderOf(player.world, guild)).name,
  };
}

const ranking = ({ world }: Player) => [...allGuilds(world)].sort((a, b) => expOf(b) - expOf(a));

function checkName({ world }: Player, name: string): void {
  if (!name) refuse(GuildRefusal.NameMissing);
  if (name.length > LONGEST_NAME) refuse(Refusal.Invalid);
  if (allGuilds(world).some((guild) => guild.name === name)) refuse(GuildRefusal.NameTaken);
}

function found(player: Player, name: string, badge: string, isOpen: boolean, declaration: string): void {
  checkName(player, name);
  if (guildOf(player)) refuse(Refusal.ConditionMissing);
  pay(player, [thing(DropType.Cash, 0, FOUNDING)]);
  openGuild(player, { name, badge, isOpen, declaration });
}

function apply(player: Player, id: string): void {
  const { world, uid } = player;
  if (guildOf(player)) refuse(Refusal.ConditionMissing);
  const isWelcome = (guild: Guild) => recordOf(player).level >= guild.neededLevel;
  const open = () => allGuilds(world).find((one) => one.isOpen && hasRoom(one) && isWelcome(one));
  const guild = (id === ANY ? open() : guildById(world, id)) ?? refuse(GuildRefusal.NoSuchGuild);
  if (!hasRoom(guild)) refuse(GuildRefusal.Full);
  if (!isWelcome(guild)) refuse(Refusal.LevelTooLow);
  if (guild.isOpen) admit(world, guild, uid);
  else if (!guild.applicants.includes(uid)) {
    guild.applicants.push(uid);
    tellMembers(world, guild);
    // neighbours think about it for a moment, then agree
    if (neighboursOf(world).has(leaderOf(world, guild).uid)) {
      world.after(THINKING_TIME, () => {
        if (guild.applicants.includes(uid) && hasRoom(guild)) admit(world, guild, uid);
        player.showChanges();
      });
    }
  }
}

function handleApplication(player: Player, uid: string, isWelcome: boolean): void {
  const { world } = player;
  const guild = withRight(player, GuildRight.Applications);
  if (uid !== ANY && !guild.applicants.includes(uid)) refuse(GuildRefusal.AlreadySettled);
  if (isWelcome) {
    if (!hasRoom(guild)) refuse(GuildRefusal.Full);
    admit(world, guild, uid);
    const guest = personByUid(world, uid);
    if (guest) post(guest, { box: MailBox.Notices, title: "门开了", content: `${guild.name}给你留了一盏灯，进来坐。` });
  }
  guild.applicants = guild.applicants.filter((one) => uid !== ANY && one !== uid);
  tellMembers(world, guild);
}

/** Somebody of a lower rank in the own guild. */
function below(player: Player, uid: string, right: GuildRight) {
  const guild = withRight(player, right);
  const person = guild.members[uid] ?? refuse(GuildRefusal.Gone);
  if (person.grade <= guild.members[player.uid].grade) refuse(GuildRefusal.NotAllowed);
  return { guild, person };
}

function adjustGrade(player: Player, uid: string, grade: number): void {
  const { guild, person } = below(player, uid, GuildRight.Grades);
  const own = guild.members[player.uid];
  if (grade === LEADER && own.grade === LEADER) own.grade = LEADER + 1;
  else if (grade <= own.grade || grade > 5) refuse(GuildRefusal.NotAllowed);
  person.grade = grade;
  tellMembers(player.world, guild);
}

function expel(player: Player, uid: string): void {
  const { guild } = below(player, uid, GuildRight.Expel);
  dropMember(player.world, guild, uid);
  const news = { kickuid: player.uid, kickname: recordOf(player).name, guildid: guild.id, guildname: guild.name };
  personByUid(player.world, uid)?.send("DseGuildBeKick", news);
}

function impeach(player: Player): void {
  const { world, uid } = player;
  const guild = guildOf(player) ?? refuse(Refusal.NotInGuild);
  const leader = leaderOf(world, guild);
  const seen = lastSeen(leader);
  if (leader === player || !seen || world.now() - seen < PATIENCE) refuse(GuildRefusal.LeaderIsHere);
  // the next in rank follows, not whoever came in last
  if (membersOf(world, guild)[1] !== player) refuse(GuildRefusal.NotAllowed);
  guild.members[leader.uid].grade = guild.members[uid].grade;
  guild.members[uid].grade = LEADER;
  tellMembers(world, guild);
}

const editable = {
  [GuildEdit.Declaration]: ["declaration", GuildRight.Declaration],
  [GuildEdit.Notice]: ["notice", GuildRight.Notice],
  [GuildEdit.Badge]: ["badge", GuildRight.Badge],
  [GuildEdit.Name]: ["name", GuildRight.Name],
} as const;

function edit(player: Player, { type, content }: DceGuildEdit): void {
  const [part, right] = editable[type as GuildEdit] ?? refuse(Refusal.Invalid);
  const guild = withRight(player, right);
  if (part === "name") checkName(player, content);
  pay(player, [thing(DropType.Cash, 0, PRICES[type as GuildEdit] ?? 0)]);
  guild[part] = content;
  tellMembers(player.world, guild);
}

function quit(player: Player): void {
  const guild = guildOf(player) ?? refuse(Refusal.NotInGuild);
  if (guild.members[player.uid].grade === LEADER) refuse(GuildRefusal.LeaderStays);
  dropMember(player.world, guild, player.uid);
}

function dismiss(player: Player): void {
  const { world } = player;
  const guild = withRight(player, GuildRight.Dismiss);
  const people = membersOf(world, guild).filter((person) => person !== player);
  closeGuild(world, guild);
  for (const person of people) {
    post(person, { box: MailBox.Notices, title: "灯灭了", content: `${guild.name}散了。灯油还够，再找一家吧。` });
  }
  tellMembers(world, guild);
}

export default {
  shows: [showGuild],
  dots: {
    4: (player) => {
      const guild = guildOf(player);
      return !!guild?.applicants.length && mayDo(guild, player, GuildRight.Applications);
    },
  },
  commands: {
    setguild(player, id, grade = MEMBER) {
      const { world, uid } = player;
      const guild = id ? (guildById(world, String(id)) ?? refuse(GuildRefusal.NoSuchGuild)) : undefined;
      const old = guildOf(player);
      if (old && old !== guild) dropMember(world, old, uid);
      if (guild) admit(world, guild, uid, grade);
    },
  },
  on: {
    DceGuildData: (player, { way }) => player.send("DseGuildData", { ...guildData(player), way }),
    DceGuildDataById(player, { id }) {
      const list = ranking(player);
      const place = list.findIndex((guild) => guild.id === id);
      const res = place < 0 ? GuildRefusal.NoSuchGuild : 0;
      player.send("DseGuildDataById", { res, basedata: res ? undefined : signboard(player, list[place], place) });
    },
    DceGuildCreate(player, { name, badge, autoapproval, declaration }) {
      const res = attempt(() => found(player, name, badge, autoapproval, declaration));
      player.send("DseGuildCreate", { res });
    },
    DceGuildApplyJoin(player, { guildid, isjoin }) {
      const res = attempt(() => {
        if (isjoin) return apply(player, guildid);
        const guild = guildById(player.world, guildid) ?? refuse(GuildRefusal.NoSuchGuild);
        guild.applicants = guild.applicants.filter((uid) => uid !== player.uid);
        tellMembers(player.world, guild);
      });
      player.send("DseGuildApplyJoin", { res, guildid, isjoin });
    },
    DceGuildList(player, { type }) {
      player.send("DseGuildList", { type, guildlist: ranking(player).map((guild, i) => signboard(player, guild, i)) });
    },
    DceGuildManageApply(player, { uid, agree }) {
      player.send("DseGuildManageApply", { res: attempt(() => handleApplication(player, uid, agree)) });
    },
    DceGuildChangeApplyRule(player, { isauto, applylevel }) {
      const res = attempt(() => {
        const guild = withRight(player, GuildRight.Rules);
        Object.assign(guild, { isOpen: isauto, neededLevel: applylevel });
        tellMembers(player.world, guild);
      });
      player.send("DseGuildChangeApplyRule", { res, isauto, applylevel });
    },
    DceGuildAdjustGrade: (player, { uid, grade }) =>
      player.send("DseGuildAdjustGrade", { res: attempt(() => adjustGrade(player, uid, grade)) }),
    DceGuildKickMember: (player, { uid }) =>
      player.send("DseGuildKickMember", { res: attempt(() => expel(player, uid)) }),
    DceGuildImpeach: (player) => player.send("DseGuildImpeach", { res: attempt(() => impeach(player)) }),
    DceGuildEdit: (player, request) =>
      player.send("DseGuildEdit", { res: attempt(() => edit(player, request)), type: request.type }),
    DceGuildQuit: (player) => player.send("DseGuildQuit", { res: attempt(() => quit(player)) }),
    DceGuildDismiss: (player) => player.send("DseGuildDismiss", { res: attempt(() => dismiss(player)) }),
  },
} satisfies Feature;
