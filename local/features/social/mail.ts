/*
 * Reads, sends, claims and deletes mail, all through one request with a type. An action changes
 * the mailbox or is refused, and the answer then shows one box as it is afterwards, with the
 * unread counts of all four. A successful claim is followed by a second message, shaped like a
 * plain listing.
 */
import type { DceMailOpt } from "#protocol";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { recordOf } from "../../own/record";
import { gain, merged, type Thing } from "../../own/things";
import { mailboxOf, post, RECEIVED, REWARDS, SENT } from "../../people/mailbox";
import { personByName } from "../../people/people";

const LIST = 1;
const CLAIM = 2;
const SEND = 3;
const READ = 4;
const TO_GUILD = 5;
const DELETE = 7;

const ALL = "-1";
const NO_SUCH_PERSON = 1102;

function claim(player: Player, id: string): Thing[] {
  const waiting = mailboxOf(player).mails.filter((mail) => mail.box === REWARDS && !mail.isget);
  const mails = id === ALL ? waiting : waiting.filter((mail) => mail.id === id);
  // This also meets an id whose reward was claimed before, since only waiting mails are searched.
  if (mails.length === 0) refuse(6);
  // The mails are marked as claimed before the goods are given, so the same reward isn't found
  // waiting a second time.
  for (const mail of mails) Object.assign(mail, { isget: true, isread: true });
  return gain(player, merged(mails.flatMap(({ reward }) => reward)));
}

function write(player: Player, { receiver, content }: DceMailOpt): void {
  const person = personByName(player.world, receiver) ?? refuse(NO_SUCH_PERSON);
  // Both the receiver and the text are checked before anything is posted, so a refused letter
  // leaves no copy on either side.
  if (!content) refuse(1000027);
  post(person, { box: RECEIVED, title: "", content, name: recordOf(player).name });
  // In the sender's copy the name is the receiver's; in the one that arrives it is the sender's.
  post(player, { box: SENT, title: "", content, name: receiver });
}

function act(player: Player, request: DceMailOpt): Thing[] {
  const mailbox = mailboxOf(player);
  const { type, mailtype, id } = request;
  if (type === CLAIM) return claim(player, id);
  if (type === SEND) write(player, request);
  else if (type === READ) {
    // Reading works on a whole box, not on a single mail.
    for (const mail of mailbox.mails) if (mail.box === mailtype) mail.isread = true;
  } else if (type === TO_GUILD) refuse(1000032);
  else if (type === DELETE) mailbox.mails = mailbox.mails.filter((mail) => mail.box !== mailtype || !mail.isget);
  else if (type !== LIST) refuse(2);
  return [];
}

export default {
  on: {
    DceMailOpt(player, request) {
      const { type, mailtype } = request;
      let drops: Thing[] = [];
      const res = attempt(() => {
        drops = act(player, request);
      });
      // Fetched after the action, because deleting puts a new list in the mailbox.
      const { mails } = mailboxOf(player);
      // Claiming and deleting are answered with the box of rewards, whatever box the request
      // named.
      const box = type === CLAIM || type === DELETE ? REWARDS : mailtype;
      const maillist = mails
        .filter((mail) => mail.box === box)
        .map((mail) => ({ ...mail, reward: { drops: mail.reward } }));
      const newcounts = [1, 2, 3, 4].map((one) => mails.filter((mail) => mail.box === one && !mail.isread).length);
      player.send("DseMailOpt", { res, type, mailtype, maillist, newcounts, drops: drops.length ? { drops } : null });
      // the claimed mails' new state
      if (type === CLAIM && res === 0)
        player.send("DseMailOpt", { res, type: LIST, mailtype: REWARDS, maillist, newcounts });
    },
  },
} satisfies Feature;
