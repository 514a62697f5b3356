import { MailBox } from "#protocol/requests/mail";
import { kept, type Player } from "../game/player";
import { type Thing, thing } from "../own/things";
import { post } from "../people/mailbox";

const UNKNOWN = 29;
const USED = 12;

const codes: Record<string, Thing[]> = {
  LANTERN: [thing(2, 0, 300), thing(1, 1015, 5)],
  TANGREN: [thing(1, 1305, 3), thing(4, 0, 20000)],
};

const usedBy = kept("gift-codes", () => ({ codes: [] as string[] }));

/** Sends the gift of a code by mail. A number is answered with itself, to see what each refusal looks like. */
export function redeem(player: Player, typed: string): number {
  const code = typed.trim().toUpperCase();
  if (/^\d{1,3}$/.test(code)) return Number(code);
  if (!Object.hasOwn(codes, code)) return UNKNOWN;
  const used = usedBy(player).codes;
  if (used.includes(code)) return USED;
  used.push(code);
  post(player, { box: MailBox.Rewards, title: "兑换礼", content: "兑换码对上了，请收好。", reward: codes[code] });
  return 0;
}
