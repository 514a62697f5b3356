/*
 * Reads the stored DseNewDugeonOpt answer for attempts left and stages passed, sends the request
 * for more attempts, and starts fights. No function here changes that answer, so the numbers stay
 * as they are until another one is stored.
 */
import { MsgHead } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { AWAKEN_TRY_PRICE, NewDugeonOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { Option } from "#protocol/requests/options";
import { confirm, floatError, Game, GlobalSystem, Purse, send, text } from "#runtime";
import { enterFight } from "./challenge";
import { option } from "./options";

const stored = () => Game.GameData.getValue(MsgHead.DseNewDugeonOpt);

/** Attempts left today. */
export function remainingTimes(): number {
  const daily = option(Option.AwakenTries);
  // With no answer stored, times falls back to daily and the result is 0, so EnterBattle refuses.
  // With 3 daily, 2 bought and 4 used, 3 + 2 - 4 leaves 1.
  const { buytimes = 0, times = daily } = stored() ?? {};
  return daily + buytimes - times;
}

/** Stages passed in all four kinds. */
export const totalProcess = (): number => (stored()?.process ?? []).reduce((sum, stages) => sum + stages, 0);

/** Offers more attempts for the day. */
export function BuyTimes(): void {
  const yes = async () => {
    if (await GlobalSystem.CostCheck(Purse.Cash, AWAKEN_TRY_PRICE))
      send(MsgHead.DceNewDugeonOpt, { type: NewDugeonOpt.BuyTries });
  };
  confirm({ text: text("exerciseAwaken.buyMoreTimes", AWAKEN_TRY_PRICE), yes });
}

export function EnterBattle(stageId: number): boolean {
  if (remainingTimes() <= 0) {
    floatError(Refusal.NoFightsLeft);
    return false;
  }
  enterFight(FightType.Awaken, stageId);
  return true;
}
