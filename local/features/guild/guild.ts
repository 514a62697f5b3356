import type { DceGuildEdit } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { GuildEdit, GuildRefusal } from "#protocol/requests/guild";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { showWhole } from "../../game/show";
import { recordOf } from "../../own/record";
import { pay, thing } from "../../own/things";
import {
  allGuilds,
  expOf,
  type Guild,
  guildById,
  guildOf,
  hallOf,
  LEADER,
  levelOf,
  MEMBER,
  membershipOf,
  membersOf,
  mostMembers,
  NO_GUILD,
} from "../../people/guilds";
import { neighboursOf } from "../../people/neighbours";
import { card, keepPerson, personByUid } from "../../people/people";

const PRICE = 200;
const ANY = "0";
const THINKING_TIME = 3000;

function member(person: Player) {
  const isHere = person.session || neighboursOf(person.world).has(person.uid);
  // whoever isn't here was last seen in the morning
  const lasttime = isHere ? "0" : String(person.world.midnight() + 8 * 3600);
  return { ...card(person), grade: membershipOf(person).grade, lasttime };
}

function guildData(player: Player) {
  const guild = guildOf(player);
  if (!guild) return { id: NO_GUILD };
  const { name, badge, declaration, notice, isOpen, neededLevel, applicants } = guild.hall;
  return {
    id: guild.id,
    name,
    badge,
    level: levelOf(guild),
    contribute: expOf(guild),
    declar: declaration,
    notify: notice,
    applylevel: neededLevel,
    autoapproval: isOpen,
    chairname: card(guild.leader).name,
    memberlist: membersOf(guild).map(member),
    applylist: applicants.flatMap((uid) => personByUid(player.world, uid) ?? []).map(member),
  };
}

/** A guild as strangers see it. */
function signboard(player: Player, guild: Guild, place: number) {
  const { name, badge, declaration, isOpen, neededLevel, applicants } = guild.hall;
  return {
    id: guild.id,
    name,
    badge,
    declar: declaration,
    isauto: isOpen,
    applylevel: neededLevel,
    membercount: membersOf(guild).length,
    membermaxcount: mostMembers(guild),
    level: levelOf(guild),
    contri: expOf(guild),
    rank: place + 1,
    isapplyed: applicants.includes(player.uid),
    mastername: card(guild.leader).name,
  };
}

function found(player: Player, name: string, badge: string, isOpen: boolean, declaration: string): void {
  if (!name) refuse(GuildRefusal.NameMissing);
  if (allGuilds(player.world).some(({ hall }) => hall.name === name)) refuse(GuildRefusal.NameTaken);
  if (guildOf(player)) refuse(Refusal.ConditionMissing);
  pay(player, [thing(DropType.Cash, 0, PRICE)]);
  Object.assign(hallOf(player), { name, badge, isOpen, declaration });
  Object.assign(membershipOf(player), { guild: player.uid, grade: LEADER });
}

const hasRoom = (guild: Guild) => membersOf(guild).length < mostMembers(guild);

function enter(player: Player, { id, hall, leader }: Guild): void {
  hall.applicants = hall.applicants.filter((uid) => uid !== player.uid);
  Object.assign(membershipOf(player), { guild: id, grade: MEMBER });
  for (const person of [player, leader]) keepPerson(person);
  player.showChanges();
}

function apply(player: Player, id: string): void {
  const { world, uid } = player;
  if (guildOf(player)) refuse(Refusal.ConditionMissing);
  const { level } = recordOf(player);
  const takes = (guild: Guild) => hasRoom(guild) && level >= guild.hall.neededLevel;
  const guild = id === ANY ? allGuilds(world).find((one) => one.hall.isOpen && takes(one)) : guildById(world, id);
  if (!guild) refuse(GuildRefusal.NoSuchGuild);
  if (!takes(guild)) refuse(Refusal.ConditionMissing);
  const { hall, leader } = guild;
  if (hall.isOpen) enter(player, guild);
  else if (!hall.applicants.includes(uid)) {
    hall.applicants.push(uid);
    keepPerson(leader);
    // neighbours think about it for a moment, then agree
    if (neighboursOf(world).has(leader.uid)) world.after(THINKING_TIME, () => admit(guild, uid));
  }
}

function admit(guild: Guild, uid: string): void {
  const person = personByUid(guild.leader.world, uid);
  if (person && guild.hall.applicants.includes(uid) && hasRoom(guild) && !guildOf(person)) enter(person, guild);
}

/** The own guild, for its leader only. */
function ledBy(player: Player): Guild {
  const guild = guildOf(player) ?? refuse(Refusal.NotInGuild);
  return guild.leader === player ? guild : refuse(GuildRefusal.NotAllowed);
}

function leave(person: Player): void {
  Object.assign(membershipOf(person), { guild: NO_GUILD, grade: MEMBER, exp: 0, donations: [] });
  keepPerson(person);
  person.showChanges();
}

const editable: Record<number, "declaration" | "notice" | "badge" | "name" | undefined> = {
  [GuildEdit.Declaration]: "declaration",
  [GuildEdit.Notice]: "notice",
  [GuildEdit.Badge]: "badge",
  [GuildEdit.Name]: "name",
};

function edit({ hall }: Guild, { type, content }: DceGuildEdit): void {
  const part = editable[type] ?? refuse(Refusal.Invalid);
  if (part === "name" && !content) refuse(GuildRefusal.NameMissing);
  hall[part] = content;
}

export default {
  shows: [showWhole("DseGuildData", guildData)],
  on: {
    DceGuildData: (player, { way }) => player.send("DseGuildData", { ...guildData(player), way }),
    DceGuildCreate(player, { name, badge, autoapproval, declaration }) {
      const res = attempt(() => found(player, name, badge, autoapproval, declaration));
      player.send("DseGuildCreate", { res });
    },
    DceGuildApplyJoin(player, { guildid, isjoin }) {
      const res = attempt(() => {
        if (isjoin) return apply(player, guildid);
        const { hall } = guildById(player.world, guildid) ?? refuse(GuildRefusal.NoSuchGuild);
        hall.applicants = hall.applicants.filter((uid) => uid !== player.uid);
      });
      player.send("DseGuildApplyJoin", { res, guildid, isjoin });
    },
    DceGuildList(player, { type }) {
      const guilds = allGuilds(player.world).sort((a, b) => expOf(b) - expOf(a));
      player.send("DseGuildList", { type, guildlist: guilds.map((guild, i) => signboard(player, guild, i)) });
    },
    DceGuildManageApply(player, { uid, agree }) {
      const res = attempt(() => {
        const guild = ledBy(player);
        if (agree) admit(guild, uid);
        guild.hall.applicants = guild.hall.applicants.filter((one) => uid !== ANY && one !== uid);
      });
      player.send("DseGuildManageApply", { res });
    },
    DceGuildChangeApplyRule(player, { isauto, applylevel }) {
      const res = attempt(() => {
        Object.assign(ledBy(player).hall, { isOpen: isauto, neededLevel: applylevel });
      });
      player.send("DseGuildChangeApplyRule", { res, isauto, applylevel });
    },
    DceGuildEdit(player, request) {
      const res = attempt(() => edit(ledBy(player), request));
      player.send("DseGuildEdit", { res, type: request.type });
    },
    DceGuildQuit(player) {
      const res = attempt(() => {
        const guild = guildOf(player) ?? refuse(Refusal.NotInGuild);
        if (guild.leader === player) refuse(GuildRefusal.LeaderStays);
        leave(player);
      });
      player.send("DseGuildQuit", { res });
    },
    DceGuildDismiss(player) {
      const res = attempt(() => {
        const members = membersOf(ledBy(player));
        hallOf(player).name = "";
        members.forEach(leave);
      });
      player.send("DseGuildDismiss", { res });
    },
  },
} satisfies Feature;
