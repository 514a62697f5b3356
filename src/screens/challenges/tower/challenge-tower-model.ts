/*
 * Answers questions about the tower from the server's last record and the rules in the config
 * tables. Initialize takes over the record, and UpdateCurrTower derives the floor at hand from it.
 * While a sweep runs that floor moves with the server's clock, so UpdateCurrTower has to be called
 * again to keep it right. EnterTowerBattle goes through the reasons against a fight in order
 * before it begins one, and EnterNextTowerBattle moves the record on and then uses the same
 * checks.
 */
import { registered } from "#engine";
import { Dates } from "#framework";
import { CfgHead, type DevilTowerData, MsgHead, type TableRow } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { ChallengeRefusal, DevilTowerOpt } from "#protocol/requests/challenges";
import { Refusal } from "#protocol/requests/common";
import { confirm, floatError, Game, GlobalSystem, Purse, send, text } from "#runtime";
import { enterFight } from "../mode-panel";

const rules = () => Game.ConfigData.getValue(CfgHead.tower_base_data, 1);
/**
 * A missing row or field counts as 0.
 */
const rule = (name: "freeFightNumber" | "resetNumber" | "maxLevel" | "sweepIntervalTime" | "sweepLayerCost") =>
  rules()?.[name] ?? 0;

/** How far the player is in the tower, by the last record that the server has told. */
@registered("game.ui.challengeTower.ChallengeTowerModel")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class ChallengeTowerModel {
  static record: DevilTowerData | null = null;
  static CurrTowerStage: TableRow<"tower_stage_data"> | null = null;

  static Initialize(): void {
    const { deviltower } = Game.GameData.getValue(MsgHead.DseDevilTowerOpt) ?? {};
    // Before the first answer there is nothing to take over, and the record stays as it was.
    if (!deviltower) return;
    ChallengeTowerModel.record = deviltower;
    ChallengeTowerModel.UpdateCurrTower();
  }

  static get FreeFightNumber(): number {
    return rule("freeFightNumber");
  }

  /**
   * With 5 free fights, 2 lost and 1 bought, 4 are left.
   */
  static get RemainingFightNumber(): number {
    const { losetimes = 0, buychallenge = 0 } = ChallengeTowerModel.record ?? {};
    return rule("freeFightNumber") - losetimes + buychallenge;
  }

  static get RemainingFreeResetNumber(): number {
    return Math.max(0, rule("resetNumber") - (ChallengeTowerModel.record?.usedreset ?? 0));
  }

  static get RemainingCostResetNumber(): number {
    return (rules()?.resetCost.length ?? 0) - (ChallengeTowerModel.record?.buyreset ?? 0);
  }

  /**
   * The price depends on how many resets were bought: with none it is the first of the list, and
   * past the end the last one goes on. An empty list gives 0.
   */
  static get ResetCost(): number {
    const { resetCost = [] } = rules() ?? {};
    return resetCost[Math.min(ChallengeTowerModel.record?.buyreset ?? 0, resetCost.length - 1)] ?? 0;
  }

  /** The first floor that was never passed. */
  static get MaxLayer(): number {
    return (ChallengeTowerModel.record?.maxlayer ?? 0) + 1;
  }

  /** Floors that the running sweep has passed by now. */
  private static get swept(): number {
    const { curlayer = 0, maxlayer = 0, sweepstart } = ChallengeTowerModel.record ?? {};
    const since = Dates.GetServerTime() - Number(sweepstart || 0);
    if (!ChallengeTowerModel.IsSweeping()) return 0;
    // Times are in seconds. From floor 10 to a best of 30, with 30 seconds a floor and 95 gone by,
    // 3 floors are swept. The count stays between 0 and the 20 that lie between them.
    return Math.min(maxlayer - curlayer, Math.max(0, Math.floor(since / rule("sweepIntervalTime"))));
  }

  static UpdateCurrTower(): void {
    // With 10 floors passed and 3 swept, floor 14 is at hand. Beyond the highest level the last
    // floor stays.
    const floor = (ChallengeTowerModel.record?.curlayer ?? 0) + ChallengeTowerModel.swept + 1;
    ChallengeTowerModel.CurrTowerStage =
      Game.ConfigData.getValue(CfgHead.tower_stage_data, Math.min(rule("maxLevel"), floor)) ?? null;
  }

  /** Everything that was ever passed is passed in this climb too. */
  static IsNewestStage(): boolean {
    const { record } = ChallengeTowerModel;
    // Without a record both sides are undefined and this is true. PassAll is false then, so
    // `isFinished` still holds back.
    return record?.curlayer === record?.maxlayer;
  }

  static PassAll(): boolean {
    return ChallengeTowerModel.record?.passall ?? false;
  }

  static get isFinished(): boolean {
    return ChallengeTowerModel.IsNewestStage() && ChallengeTowerModel.PassAll();
  }

  static CurrStageSpecial(): boolean {
    return (ChallengeTowerModel.CurrTowerStage?.gift ?? 0) > 0;
  }

  static IsSweeping(): boolean {
    return Number(ChallengeTowerModel.record?.sweepstart || 0) > 0;
  }

  static SweepRemainingTime(): number {
    const { curlayer = 0, maxlayer = 0, sweepstart } = ChallengeTowerModel.record ?? {};
    if (!ChallengeTowerModel.IsSweeping() || curlayer === maxlayer) return 0;
    // The time for the whole sweep less what has gone by: 20 floors of 30 seconds make 600, and
    // after 95 seconds 505 are left.
    return (maxlayer - curlayer) * rule("sweepIntervalTime") + Number(sweepstart) - Dates.GetServerTime();
  }

  /**
   * Charges for the floors that are still to come, so the price falls while the sweep goes on: 17
   * floors in the example of 20 with 3 swept.
   */
  static SweepFinishCost(): number {
    const { curlayer = 0, maxlayer = 0 } = ChallengeTowerModel.record ?? {};
    return rule("sweepLayerCost") * (maxlayer - curlayer - ChallengeTowerModel.swept);
  }

  /**
   * Grows by the same step with each try bought: first 20 and step 10 give 40 after two.
   */
  static BuyChallengeCost(): number {
    const { moneyFightFirst = 0, moneyFightAdd = 0 } = rules() ?? {};
    return moneyFightFirst + moneyFightAdd * (ChallengeTowerModel.record?.buychallenge ?? 0);
  }

  /** Whether a fight has begun. */
  static async EnterTowerBattle(): Promise<boolean> {
    const stage = ChallengeTowerModel.CurrTowerStage;
    if (!stage) return false;
    if (ChallengeTowerModel.isFinished) {
      floatError(ChallengeRefusal.TowerFinished);
      return false;
    }
    // Even if the player buys a try here, this call ends without a fight. The new try counts once
    // the server has answered.
    if (ChallengeTowerModel.RemainingFightNumber <= 0) {
      floatError(Refusal.NoFightsLeft);
      await offerTry();
      return false;
    }
    // A floor below the first unpassed one was won before, so the player is asked first. A new
    // floor goes straight into the fight.
    if (stage.id < ChallengeTowerModel.MaxLayer && !(await asks("challengeTower.continueFight"))) return false;
    enterFight(FightType.Tower, stage.id);
    return true;
  }

  /** From a victory to the floor behind it. The server tells of this one when the panel asks again. */
  static async EnterNextTowerBattle(won: number): Promise<boolean> {
    const { record } = ChallengeTowerModel;
    if (!record) return false;
    if (won >= rule("maxLevel")) {
      floatError(ChallengeRefusal.TowerFinished);
      return false;
    }
    // The server's record is still behind, so the win is entered by hand. Otherwise
    // UpdateCurrTower would choose the floor that was just won.
    record.curlayer = won;
    ChallengeTowerModel.UpdateCurrTower();
    return ChallengeTowerModel.EnterTowerBattle();
  }
}

const asks = (question: string) =>
  new Promise<boolean>((resolve) => {
    confirm({ text: text(question), yes: () => resolve(true), no: () => resolve(false) });
  });

async function offerTry(): Promise<void> {
  const price = ChallengeTowerModel.BuyChallengeCost();
  const left = (rules()?.buyTimesMax ?? 0) - (ChallengeTowerModel.record?.buychallenge ?? 0);
  // The record can change while the question is open. The price is worked out again afterwards,
  // and nothing is sent if it no longer matches the one shown.
  const isPaid = await GlobalSystem.CostCheck(Purse.Cash, price, text("challengeTower.buyTimesCostMsg", price, left));
  // each one more is dearer
  if (isPaid && ChallengeTowerModel.BuyChallengeCost() === price)
    send(MsgHead.DceDevilTowerOpt, { type: DevilTowerOpt.BuyTry });
}
