import { kept, type Player } from "../game/player";
import { type Thing, thing } from "../own/things";

export const REWARDS = 1;
export const NOTICES = 2;
export const RECEIVED = 4;
export const SENT = 5;

export interface Mail {
  id: string;
  box: number;
  createtime: string;
  title: string;
  content: string;
  /** The other one of a personal mail. */
  name: string;
  reward: Thing[];
  isget: boolean;
  isread: boolean;
}

export const mailboxOf = kept("mail", ({ world }) => {
  const letter = { createtime: String(world.now()), name: "", isget: false, isread: false };
  const content = "灯油、火折子和一句“别怕”，都在匣子里了。";
  const reward = [thing(2, 0, 200), thing(1, 1215, 1)];
  const news = "长街今晚照常点灯。路过的请慢些走，小灯灵还不会看路。";
  const mails: Mail[] = [
    { ...letter, id: "1", box: REWARDS, title: "欢迎来到灵灯镇", content, reward },
    { ...letter, id: "2", box: NOTICES, title: "长街告示", content: news, reward: [] },
  ];
  return { mails, nextId: 3 };
});

export function post(player: Player, mail: Pick<Mail, "box" | "title" | "content"> & Partial<Mail>): void {
  const mailbox = mailboxOf(player);
  const createtime = String(player.world.now());
  const id = String(mailbox.nextId++);
  mailbox.mails.push({ name: "", reward: [], isget: false, isread: false, ...mail, id, createtime });
  player.world.keep(player);
}
