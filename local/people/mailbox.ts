/*
 * Keeps the mails of each player, starting with a few that are there from the beginning. `post` is
 * the way in for later mails: it numbers, dates and saves them. `reportVisit` uses it to tell a
 * host of a fight, in the same words as the report that a new mailbox may start with.
 */
import { MailBox } from "#protocol/requests/mail";
import { kept, type Player } from "../game/player";
import { recordOf } from "../own/record";
import { type Thing, thing } from "../own/things";
import { boutId, neighboursOf } from "./neighbours";

export interface Mail {
  id: string;
  box: number;
  createtime: string;
  title: string;
  content: string;
  /** The other one of a personal mail. */
  name: string;
  reward: Thing[];
  /** What stands where "|" cuts the content; the last one of a report is its fight. */
  paramlist: { type: number; param: string }[];
  isget: boolean;
  isread: boolean;
}

/**
 * Params fill the cuts in order: the content of a visit starts with "|", so the guest's name comes
 * before the text, and the id of the fight follows as the last param.
 */
const asWritten = (param: string) => ({ type: 1, param });

/** Tells somebody of a visit that ended in a fight. */
const visit = (name: string, battleid: string) => ({
  title: "有客来访",
  content: "|来讨教了几招，喝了杯茶就走了。",
  paramlist: [asWritten(name), asWritten(battleid)],
});

export const mailboxOf = kept("mail", ({ world, uid, isBeginner }) => {
  const letter = { createtime: String(world.now()), name: "", paramlist: [], isget: false, isread: false };
  const content = "书、招灵纸和一句“别怕”，都在信封里了。";
  const reward = [thing(2, 0, 200), thing(4, 0, 10_000), thing(1, 1003, 5), thing(1, 1014, 3)];
  const news = "街上的灯还没点齐，街坊们轮流提着小油灯守夜。路过的请慢些走。";
  const mails: Mail[] = [
    { ...letter, id: "1", box: MailBox.Rewards, title: "欢迎来到灵灯镇", content, reward },
    { ...letter, id: "2", box: MailBox.Notices, title: "长街告示", content: news, reward: [] },
  ];
  const [guest] = neighboursOf(world).values();
  const report = visit(guest.player.account, boutId(guest.player.uid, uid));
  // A beginner has had no visitor yet and starts with two mails.
  if (!isBeginner) mails.push({ ...letter, id: "3", box: MailBox.Battles, reward: [], ...report });
  // Above all the ids given here, also for a beginner, whose first posted mail is therefore 4 and
  // not 3.
  return { mails, nextId: 4 };
});

export function post(player: Player, mail: Pick<Mail, "box" | "title" | "content"> & Partial<Mail>): void {
  const mailbox = mailboxOf(player);
  const createtime = String(player.world.now());
  const id = String(mailbox.nextId++);
  // Defaults come first, so the mail can replace them. The id and the time come last, so a mail
  // passed in with its own cannot clash with the numbering.
  mailbox.mails.push({ name: "", reward: [], paramlist: [], isget: false, isread: false, ...mail, id, createtime });
  player.world.keep(player);
}

export function reportVisit(host: Player, guest: Player, battleid: string): void {
  post(host, { box: MailBox.Battles, ...visit(recordOf(guest).name, battleid) });
}
