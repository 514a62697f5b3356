/*
 * Lists, reads, claims, deletes and writes letters. The handler passes each request to act, which
 * changes the mailbox and returns the things claimed, and answer then gets these for the reply.
 * The counts in the reply and the red dot both rest on isWaiting, so they can't disagree. Letters
 * to other people go straight into their mailboxes through post.
 */
import type { DceMailOpt } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { GuildRight } from "#protocol/requests/guild";
import { MailBox, MailOpt, MailRefusal, STRANGERS_LEVEL, WRITING_LEVEL } from "#protocol/requests/mail";
import { ACTIVE_TIP_TYPE } from "#runtime/system/game-dot";
import type { Feature } from "../game/feature";
import type { Player } from "../game/player";
import { refuse } from "../game/refusal";
import { answer } from "../own/answers";
import { recordOf } from "../own/record";
import { merged, type Thing } from "../own/things";
import { areFriends } from "../people/friends";
import { membersOf, withRight } from "../people/guilds";
import { type Mail, mailboxOf, post } from "../people/mailbox";
import { personByName } from "../people/people";

/**
 * A claim with this id takes everything that waits.
 */
const ALL = "-1";

/**
 * Marks gifts as taken and returns their contents in one merged list; handing them over is left to
 * the caller.
 */
function claim(player: Player, id: string): Thing[] {
  const waiting = mailboxOf(player).mails.filter((mail) => mail.box === MailBox.Rewards && !mail.isget);
  const mails = id === ALL ? waiting : waiting.filter((mail) => mail.id === id);
  // An unknown id, a gift taken before and an empty box all end here, as the filters leave
  // nothing.
  if (mails.length === 0) refuse(Refusal.AlreadyTaken);
  // A gift counts as read too, or isWaiting would go on calling for it.
  for (const mail of mails) Object.assign(mail, { isget: true, isread: true });
  return merged(mails.flatMap(({ reward }) => reward));
}

/**
 * Posts a letter twice: to the receiver under the writer's name, and to the writer's sent box
 * under the receiver's. All checks come first, so a refusal leaves neither copy.
 */
function write(player: Player, { receiver, content }: DceMailOpt): void {
  const person = personByName(player.world, receiver) ?? refuse(MailRefusal.NoSuchPerson);
  const { level } = recordOf(player);
  // Which level is needed depends on whether the two are friends.
  if (level < (areFriends(player, person) ? WRITING_LEVEL : STRANGERS_LEVEL)) refuse(MailRefusal.LowLevel);
  if (!content) refuse(MailRefusal.Empty);
  post(person, { box: MailBox.Received, title: "", content, name: recordOf(player).name });
  post(player, { box: MailBox.Sent, title: "", content, name: receiver });
}

/**
 * Sends one letter to each member that membersOf gives, and keeps no copy in the sent box.
 */
function writeToGuild(player: Player, content: string): void {
  const guild = withRight(player, GuildRight.Mail);
  if (!content) refuse(MailRefusal.Empty);
  const { name } = recordOf(player);
  for (const member of membersOf(player.world, guild))
    post(member, { box: MailBox.Received, title: "", content, name });
}

/**
 * Only a claim returns things. Reading marks the whole box given by mailtype, not a single letter.
 * Deleting removes from that box just the letters with isget set, so gifts that still wait survive
 * it.
 */
function act(player: Player, request: DceMailOpt): Thing[] {
  const mailbox = mailboxOf(player);
  const { type, mailtype, id } = request;
  if (type === MailOpt.Claim) return claim(player, id);
  if (type === MailOpt.Send) write(player, request);
  else if (type === MailOpt.Read) {
    for (const mail of mailbox.mails) if (mail.box === mailtype) mail.isread = true;
  } else if (type === MailOpt.SendToGuild) writeToGuild(player, request.content);
  else if (type === MailOpt.Delete)
    mailbox.mails = mailbox.mails.filter((mail) => mail.box !== mailtype || !mail.isget);
  else if (type !== MailOpt.List) refuse(Refusal.Invalid);
  return [];
}

/** Nobody has read it yet, or taken what it brought. */
const isWaiting = ({ box, isread, isget, reward }: Mail) =>
  !isread || (box === MailBox.Rewards && !isget && reward.length > 0);

export default {
  dots: { [ACTIVE_TIP_TYPE.ACTIVE_TIP_MAIL]: (player) => mailboxOf(player).mails.some(isWaiting) },
  fills: {
    DseMailOpt: { maillist: [1], newcounts: "always", drops: [2] },
  },
  on: {
    DceMailOpt(player, request) {
      const { type, mailtype } = request;
      const asked = { type, mailtype };
      answer(
        player,
        "DseMailOpt",
        asked,
        () => act(player, request),
        (drops) => {
          // Taken from the mailbox after act, because deleting replaces the list and an earlier
          // reference would still hold the old letters.
          const { mails } = mailboxOf(player);
          // The letters themselves go out only for a List request, while the counts go with every
          // successful answer.
          const shown = type === MailOpt.List ? mails.filter((mail) => mail.box === mailtype) : [];
          return {
            // of letters it tells which are new
            maillist: shown.map(({ isget, ...mail }) => ({
              ...mail,
              isget: mail.box === MailBox.Received ? !mail.isread : isget,
              reward: mail.reward.length ? { drops: mail.reward } : null,
            })),
            newcounts: [1, 2, 3, 4].map((one) => mails.filter((mail) => mail.box === one && isWaiting(mail)).length),
            drops,
          };
        },
      );
    },
  },
} satisfies Feature;
