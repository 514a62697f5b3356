/*
 * Hands out the daily gift and the star rewards of the awaken stages, and sells further tries. A
 * request goes through act, whose things tryToGain gives to the player, and tell then sends the
 * whole state along with the answer. A refusal is answered without the state. Progress and star
 * rewards come from awakenOf, while the tries and the daily gift come from awakenToday.
 */
import type { DceNewDugeonOpt, DseNewDugeonOpt, MessageFields } from "#protocol";
import { AWAKEN_GIFTS, AWAKEN_TRY_PRICE, ModeDot, NewDugeonOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { OptionList } from "#protocol/requests/options";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { refuse } from "../../game/refusal";
import { optionList, row, rows } from "../../game/tables";
import { tryToGain } from "../../own/answers";
import { awakenLines, awakenOf, awakenToday, passedInLine } from "../../own/awaken";
import { gift, pay, type Thing, thing, times } from "../../own/things";

const processOf = (player: Player) => awakenLines.map((line) => passedInLine(player, line).length);
const sum = (numbers: number[]) => numbers.reduce((a, b) => a + b, 0);

/**
 * One gift a day, whichever choice is made. The refusals come first and the mark is set after the
 * payment, so a player who can't pay may still choose again.
 */
function takeDaily(player: Player, choice: number): Thing[] {
  const today = awakenToday(player);
  // The row is found by the number of stages passed in all lines together: 3, 2 and 0 passed would
  // give row 5.
  const reward = row("awaken_everyday_reward_data", sum(processOf(player))) ?? refuse(Refusal.ConditionMissing);
  const multiple = AWAKEN_GIFTS[choice - 1] ?? refuse(Refusal.Invalid);
  if (today.isRewarded) refuse(Refusal.AlreadyTaken);
  // The table may well have a row 0, which the check above lets through; with no stage passed
  // there is no gift.
  if (reward.id === 0) refuse(Refusal.ConditionMissing);
  // Choices count from 1, so choice 3 takes the third multiple and the third price. A choice
  // without a price costs 0.
  pay(player, [thing(DropType.Cash, 0, optionList(OptionList.AwakenGiftPrices)[choice - 1] ?? 0)]);
  today.isRewarded = true;
  return times(gift(reward.giftid), multiple);
}

/** For all stars together there are rewards, one to take and one to buy. */
function takeForStars(player: Player, id: number, isPaid: boolean): Thing[] {
  const { stars, taken, bought } = awakenOf(player);
  const step = row("awaken_star_data", id) ?? refuse(Refusal.Invalid);
  // The free and the bought reward of a step are kept apart, so taking one doesn't use up the
  // other.
  const done = isPaid ? bought : taken;
  if (done.includes(id)) refuse(Refusal.AlreadyTaken);
  // Stars are compared and not spent, so the same stars count for each step.
  if (sum(Object.values(stars)) < step.starNum) refuse(Refusal.ConditionMissing);
  if (isPaid) pay(player, [thing(step.buyType, 0, step.bugNum)]);
  // This is the player's own list, so the push is what records the reward. It follows the payment,
  // which may be refused.
  done.push(id);
  return gift(isPaid ? step.buyReward : step.freeReward);
}

function act(player: Player, { type, param }: DceNewDugeonOpt): Thing[] {
  if (type === NewDugeonOpt.ClaimDaily) return takeDaily(player, param);
  if (type === NewDugeonOpt.ClaimStars || type === NewDugeonOpt.BuyStars)
    return takeForStars(player, param, type === NewDugeonOpt.BuyStars);
  if (type === NewDugeonOpt.BuyTries) {
    pay(player, [thing(DropType.Cash, 0, AWAKEN_TRY_PRICE)]);
    // Counted after paying, so a refused payment doesn't raise the number.
    awakenToday(player).bought++;
  } else if (type !== NewDugeonOpt.State) refuse(Refusal.Invalid);
  return [];
}

function tell(player: Player, answer: MessageFields<DseNewDugeonOpt>): void {
  const { stars, taken, bought } = awakenOf(player);
  const today = awakenToday(player);
  // The answer is spread first, so the state below wins over a field of the same name.
  player.send("DseNewDugeonOpt", {
    ...answer,
    process: processOf(player),
    times: today.tries,
    buytimes: today.bought,
    award: today.isRewarded,
    stagedata: awakenLines.map((line) => ({
      stagelist: passedInLine(player, line).map(({ id }) => ({ id, star: stars[id] })),
    })),
    shopdata: [...new Set([...taken, ...bought])].map((id) => ({
      id,
      staraward: taken.includes(id),
      starbuy: bought.includes(id),
    })),
  });
}

/** Something can be taken for nothing. */
function isGiftWaiting(player: Player): boolean {
  const { stars, taken } = awakenOf(player);
  const total = sum(Object.values(stars));
  // Looks at the free rewards alone; one that could be bought raises no dot.
  const isStepWaiting = rows("awaken_star_data").some(({ id, starNum }) => starNum <= total && !taken.includes(id));
  return isStepWaiting || (!awakenToday(player).isRewarded && total > 0);
}

export default {
  dots: { [ModeDot.Awaken]: isGiftWaiting },
  start: (player) => tell(player, { type: NewDugeonOpt.State }),
  fills: {
    DseNewDugeonOpt: {
      process: "always",
      reward: [NewDugeonOpt.ClaimDaily, NewDugeonOpt.ClaimStars, NewDugeonOpt.BuyStars],
      times: "always",
      buytimes: "always",
      award: "always",
      stagedata: "always",
      shopdata: "always",
    },
  },
  on: {
    DceNewDugeonOpt(player, request) {
      const { type, param } = request;
      const { res, gained } = tryToGain(player, () => act(player, request));
      if (res) player.send("DseNewDugeonOpt", { res, type, param });
      else tell(player, { type, param, reward: gained });
    },
  },
} satisfies Feature;
