import { MailBox } from "#protocol/requests/mail";
import type { Player } from "../game/player";
import { post } from "../people/mailbox";
import { gift } from "./things";

/** Whoever has come past a goal of an event finds its gift in the mail. */
export function payGoals(
  player: Player,
  title: string,
  [before, now]: [before: number, now: number],
  goals: { goal: number; giftId: number }[],
): void {
  for (const { goal, giftId } of goals) {
    if (goal <= before || goal > now) continue;
    post(player, { box: MailBox.Rewards, title, content: `走到了${goal}，这是给你的。`, reward: gift(giftId) });
  }
}
