/*
 * Handles the basic requests about guilds: founding, applying, quitting, and looking at one's own
 * guild or the ranked list of all. The membership itself is kept in people/guilds, and the
 * functions here check the conditions and then call into it. A refusal inside attempt becomes the
 * res of the answer, while 0 means that it went through. After changes made by others, showGuild
 * compares the panel with what the player was last shown and sends what differs.
 */
import type { DseGuildData, MessageFields } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { ANY_GUILD, FOUNDING_PRICE, GuildRefusal, GuildWay, LEADER } from "#protocol/requests/guild";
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
  checkName,
  dropMember,
  expOf,
  type Guild,
  guildById,
  guildOf,
  hasRoom,
  leaderOf,
  levelOf,
  MEMBER,
  membersOf,
  mostMembers,
  NO_GUILD,
  openGuild,
  tellMembers,
} from "../../people/guilds";
import { neighboursOf } from "../../people/neighbours";
import { card, personByUid } from "../../people/people";
import { lastSeen } from "../../people/presence";

/**
 * How long a neighbour who leads a guild waits before agreeing to an application.
 */
const THINKING_TIME = 3000;

/**
 * Applicants go through here as well; they have no rank yet and get grade 0.
 */
const member = (person: Player, grade = 0) => ({ ...card(person), grade, lasttime: String(lastSeen(person)) });

/**
 * Without a guild the answer is nothing but the id NO_GUILD, which clears the panel. An applicant
 * whose uid leads to no person any more is left out of applylist, while the uid itself stays among
 * the applicants.
 */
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
  // Both parts are compared as JSON text, so a change anywhere inside counts. A new notice alters
  // just all and sends one Info message. A new applicant alters people too and sends Members
  // first, then Info. Another guild id, or a player who was shown nothing yet, gets a single
  // message with way 0.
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

/**
 * Sorts a copy, so the order in which the world keeps its guilds stays as it is. Places count from
 * 0 here, and signboard adds 1 for the rank.
 */
const ranking = ({ world }: Player) => [...allGuilds(world)].sort((a, b) => expOf(b) - expOf(a));

/**
 * The name and the membership are checked before the payment, so failing either costs nothing. The
 * guild is opened last, once it has been paid for.
 */
function found(player: Player, name: string, badge: string, isOpen: boolean, declaration: string): void {
  checkName(player.world, name);
  if (guildOf(player)) refuse(Refusal.ConditionMissing);
  pay(player, [thing(DropType.Cash, 0, FOUNDING_PRICE)]);
  openGuild(player, { name, badge, isOpen, declaration });
}

function apply(player: Player, id: string): void {
  const { world, uid } = player;
  if (guildOf(player)) refuse(Refusal.ConditionMissing);
  const isWelcome = (guild: Guild) => recordOf(player).level >= guild.neededLevel;
  // ANY_GUILD takes the first guild that is open, has room and asks for no higher level than the
  // player's. For a guild chosen by id the same conditions are tested one by one below, so that
  // the player learns which one failed. Room comes before level: a full guild answers Full even to
  // somebody whose level is too low.
  const open = () => allGuilds(world).find((one) => one.isOpen && hasRoom(one) && isWelcome(one));
  const guild = (id === ANY_GUILD ? open() : guildById(world, id)) ?? refuse(GuildRefusal.NoSuchGuild);
  if (!hasRoom(guild)) refuse(GuildRefusal.Full);
  if (!isWelcome(guild)) refuse(Refusal.LevelTooLow);
  if (guild.isOpen) admit(world, guild, uid);
  else if (!guild.applicants.includes(uid)) {
    // Applying again while the first application waits changes nothing and still answers 0, so a
    // uid stands in the list once.
    guild.applicants.push(uid);
    tellMembers(world, guild);
    // neighbours think about it for a moment, then agree
    if (neighboursOf(world).has(leaderOf(world, guild).uid)) {
      world.after(THINKING_TIME, () => {
        // The application may have been withdrawn or settled while the neighbour was thinking, and
        // the last place may be taken, so both are checked again. The request was answered long
        // before, which is why the player has to be shown the changes here.
        if (guild.applicants.includes(uid) && hasRoom(guild)) admit(world, guild, uid);
        player.showChanges();
      });
    }
  }
}

function quit(player: Player): void {
  const guild = guildOf(player) ?? refuse(Refusal.NotInGuild);
  // A guild must not be left without its leader, so he has to hand over his rank or dismiss the
  // guild instead.
  if (guild.members[player.uid].grade === LEADER) refuse(GuildRefusal.LeaderStays);
  dropMember(player.world, guild, player.uid);
}

export default {
  shows: [showGuild],
  commands: {
    setguild(player, id, grade = MEMBER) {
      const { world, uid } = player;
      // An unknown id is refused before the old guild is touched, so a mistyped command leaves the
      // membership as it was. Without an id the player just leaves. If he is in the named guild
      // already he isn't dropped first, and admit is called with the grade given.
      const guild = id ? (guildById(world, String(id)) ?? refuse(GuildRefusal.NoSuchGuild)) : undefined;
      const old = guildOf(player);
      if (old && old !== guild) dropMember(world, old, uid);
      if (guild) admit(world, guild, uid, grade);
    },
  },
  on: {
    DceGuildData: (player, { way }) => player.send("DseGuildData", { ...guildData(player), way }),
    DceGuildDataById(player, { id }) {
      // The whole ranking is needed even for one guild, because the signboard shows its place. An
      // id that isn't in it gives place -1, which turns into NoSuchGuild without basedata.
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
        // Withdrawing needs no earlier application: the filter then removes nothing and the answer
        // is still 0.
        guild.applicants = guild.applicants.filter((uid) => uid !== player.uid);
        tellMembers(player.world, guild);
      });
      player.send("DseGuildApplyJoin", { res, guildid, isjoin });
    },
    DceGuildList(player, { type }) {
      player.send("DseGuildList", { type, guildlist: ranking(player).map((guild, i) => signboard(player, guild, i)) });
    },
    DceGuildQuit: (player) => player.send("DseGuildQuit", { res: attempt(() => quit(player)) }),
  },
} satisfies Feature;
