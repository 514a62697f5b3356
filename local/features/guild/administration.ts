/*
 * Handles what the ranks of a guild may do: settle applications, change grades, expel members,
 * replace an absent leader, edit the guild and close it. Each action checks rights and conditions
 * first, then changes the guild and tells its members. The handlers wrap all this in an attempt,
 * so a refusal ends the action and becomes the result in the reply. Grades count downwards: the
 * smaller the number, the higher the rank.
 */
import { DAY } from "#framework/time/seconds";
import type { DceGuildEdit } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EDIT_PRICES, GuildEdit, GuildRefusal, GuildRight, LEADER, PATIENCE_DAYS } from "#protocol/requests/guild";
import { MailBox } from "#protocol/requests/mail";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { knownLand } from "../../land";
import { hallData } from "../../land/halls";
import { recordOf } from "../../own/record";
import { pay, thing } from "../../own/things";
import {
  admit,
  checkName,
  closeGuild,
  dropMember,
  guildOf,
  hasRoom,
  leaderOf,
  MEMBER,
  mayDo,
  membersOf,
  tellMembers,
  withRight,
} from "../../people/guilds";
import { post } from "../../people/mailbox";
import { personByUid } from "../../people/people";
import { lastSeen } from "../../people/presence";

/**
 * Takes the place of a uid when all applications are turned down together.
 */
const EVERYBODY = "0";

function handleApplication(player: Player, uid: string, isWelcome: boolean): void {
  const { world } = player;
  const guild = withRight(player, GuildRight.Applications);
  // all can be turned away at once, but not let in
  if ((uid !== EVERYBODY || isWelcome) && !guild.applicants.includes(uid)) refuse(GuildRefusal.AlreadySettled);
  if (isWelcome) {
    // Checked before anything changes, so the application stays in the list when the guild is
    // full.
    if (!hasRoom(guild)) refuse(GuildRefusal.Full);
    admit(world, guild, uid);
    const guest = personByUid(world, uid);
    // The applicant is admitted by uid alone, and the letter is sent only if a person is found for
    // it.
    if (guest) post(guest, { box: MailBox.Notices, title: "门开了", content: `${guild.name}给你留了一盏灯，进来坐。` });
  }
  // For everybody the first half is false for each entry and the list ends up empty. For a single
  // uid only that one goes.
  guild.applicants = guild.applicants.filter((one) => uid !== EVERYBODY && one !== uid);
  tellMembers(world, guild);
}

/** Somebody of a lower rank in the own guild. */
function below(player: Player, uid: string, right: GuildRight) {
  const guild = withRight(player, right);
  const person = guild.members[uid] ?? refuse(GuildRefusal.Gone);
  // Equal rank is refused as well, which also keeps players from picking themselves.
  if (person.grade <= guild.members[player.uid].grade) refuse(GuildRefusal.NotAllowed);
  return { guild, person };
}

function adjustGrade(player: Player, uid: string, grade: number): void {
  const { guild, person } = below(player, uid, GuildRight.Grades);
  const own = guild.members[player.uid];
  // A leader can hand the lead over and steps down one grade in the same move, so there aren't two
  // leaders. In all other cases the new grade must lie below the player's own: somebody of grade
  // LEADER + 1 can give LEADER + 2 at best, and MEMBER at worst.
  if (grade === LEADER && own.grade === LEADER) own.grade = LEADER + 1;
  else if (grade <= own.grade || grade > MEMBER) refuse(GuildRefusal.NotAllowed);
  person.grade = grade;
  tellMembers(player.world, guild);
}

function expel(player: Player, uid: string): void {
  const { guild } = below(player, uid, GuildRight.Expel);
  dropMember(player.world, guild, uid);
  const news = { kickuid: player.uid, kickname: recordOf(player).name, guildid: guild.id, guildname: guild.name };
  // The guild has already dropped the member here, and the news goes out only if the person can be
  // found.
  personByUid(player.world, uid)?.send("DseGuildBeKick", news);
}

function impeach(player: Player): void {
  const { world, uid } = player;
  const guild = guildOf(player) ?? refuse(Refusal.NotInGuild);
  const leader = leaderOf(world, guild);
  const seen = lastSeen(leader);
  // A leader can't impeach themselves, and one without a known last visit counts as present.
  // Otherwise the absence must have lasted at least PATIENCE_DAYS.
  if (leader === player || !seen || world.now() - seen < PATIENCE_DAYS * DAY) refuse(GuildRefusal.LeaderIsHere);
  // the next in rank follows, not whoever came in last
  if (membersOf(world, guild)[1] !== player) refuse(GuildRefusal.NotAllowed);
  // The two swap grades. The leader has to get the player's old grade first, because the next line
  // overwrites it.
  guild.members[leader.uid].grade = guild.members[uid].grade;
  guild.members[uid].grade = LEADER;
  tellMembers(world, guild);
}

/**
 * Ties each kind of edit to the field of the guild it writes and to the right it needs. A new kind
 * needs an entry here and a price.
 */
const editable = {
  [GuildEdit.Declaration]: ["declaration", GuildRight.Declaration],
  [GuildEdit.Notice]: ["notice", GuildRight.Notice],
  [GuildEdit.Badge]: ["badge", GuildRight.Badge],
  [GuildEdit.Name]: ["name", GuildRight.Name],
} as const;

function edit(player: Player, { type, content }: DceGuildEdit): void {
  const [part, right] = editable[type as GuildEdit] ?? refuse(Refusal.Invalid);
  const guild = withRight(player, right);
  // Only names are checked, and before the payment, so a refused name costs nothing.
  if (part === "name") checkName(player.world, content);
  pay(player, [thing(DropType.Cash, 0, EDIT_PRICES[type as GuildEdit])]);
  guild[part] = content;
  tellMembers(player.world, guild);
  const land = knownLand(player.world);
  // The map shows the guild too and has to hear of the change, but there may be no land yet.
  land?.tell("DseGuildBigEarthUpdateGuild", { updateguild: hallData(land, guild) });
}

function dismiss(player: Player): void {
  const { world } = player;
  const guild = withRight(player, GuildRight.Dismiss);
  // Collected before the guild closes, while it still has its members. Whoever closes it gets no
  // letter.
  const people = membersOf(world, guild).filter((person) => person !== player);
  closeGuild(world, guild);
  for (const person of people) {
    post(person, { box: MailBox.Notices, title: "灯灭了", content: `${guild.name}散了。灯油还够，再找一家吧。` });
  }
  tellMembers(world, guild);
}

export default {
  dots: {
    4: (player) => {
      const guild = guildOf(player);
      // The dot is only for those who may settle applications, so other members don't see it.
      return !!guild?.applicants.length && mayDo(guild, player, GuildRight.Applications);
    },
  },
  on: {
    DceGuildManageApply(player, { uid, agree }) {
      player.send("DseGuildManageApply", { res: attempt(() => handleApplication(player, uid, agree)) });
    },
    DceGuildChangeApplyRule(player, { isauto, applylevel }) {
      const res = attempt(() => {
        const guild = withRight(player, GuildRight.Rules);
        // The request and the guild have different names for these two settings, so they are
        // matched up here.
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
    DceGuildDismiss: (player) => player.send("DseGuildDismiss", { res: attempt(() => dismiss(player)) }),
  },
} satisfies Feature;
