/*
 * Shows the tower and sends the player's requests for it. A request goes to the server, its answer
 * refreshes the shared model, and draw then paints the floor that the model names. During a sweep
 * OnUpdate advances the model by the clock and draws when the floor changes. What a sweep brought
 * is gathered apart from its answer: item messages fill `found`, and the coins are compared with
 * their number at the request. Both have to be reset before a sweep's end is asked for, which
 * `ask` does.
 */
import { registered, skinned } from "#engine";
import { Config, Dates } from "#framework";
import { CfgHead, type DseDevilTowerOpt, type DseItemChange, type MDropData, MsgHead, type TableRow } from "#protocol";
import { ChallengeRefusal, DevilTowerOpt } from "#protocol/requests/challenges";
import { Gate } from "#protocol/requests/options";
import { Challenge, Drop, DropType, Sprite, User } from "#rules";
import { confirm, floatError, floatText, Game, GlobalSystem, Purse, refused, send, text } from "#runtime";
import { CommonTop, EffectPlayer, fillCells, showGained, TopCommonId, toggle } from "#uikit";
import { askEachDay } from "../../each-day";
import { getTextCondition } from "../conditions";
import { ModePanel } from "../mode-panel";
import { ChallengeTowerModel as Tower } from "./challenge-tower-model";
import { TowerStorey } from "./tower-storey";

const HELP = 7;
/** What a sweep has brought comes when the line about its end has been read. */
const SHOW_AFTER = 900;
/** Storeys that are seen over and under the one at hand. */
const [ABOVE, BELOW] = [4, 1];

const coins = () => User.getValueByDropType(DropType.Gold, 0);

/** The tower of a thousand lanterns: the floor at hand, who guards it, and the sweep up to the best one. */
@registered("game.ui.challengeTower.ChallengeTower", "fw.core.IUpdates")
export class ChallengeTower extends skinned(ModePanel, "ui_challenge_tower") {
  protected readonly feature = Gate.Tower;
  /**
   * The row that is on the screen now. draw skips an equal one, so null forces a full redraw.
   */
  private drawn: TableRow<"tower_stage_data"> | null = null;
  private guard: EffectPlayer | null = null;
  /** What has come into the bag since the last request: the answer to a sweep tells nothing of it. */
  private found: MDropData[] = [];
  /** The coins at that time: no message lists what has come of them. */
  private coins = 0;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.TOWER);
    this.btnRank.visible = !Config.IsAudit;
    this.drawn = null;
    // Hidden until the first answer, since there is no floor to show before it.
    for (const part of [this.floorCard, this.sweep, this.sweepDone, this.maxlevel]) part.visible = false;
    this.listRows(this.storeys, TowerStorey);
    this.onTap(this.explain, () => this.showHelp(HELP));
    // Can be passed without its class: it reaches its state by the class name and not by `this`.
    this.onTap(this.btnChallenge, Tower.EnterTowerBattle);
    this.onTap(this.btnSweep, this.startSweep);
    this.onTap(this.btnReset, this.reset);
    this.onTap(this.btnSweepDown, () => this.ask(DevilTowerOpt.Settle));
    this.onTap(this.btnStop, this.finishSweep);
    this.listen(MsgHead.DseDevilTowerOpt, this.resultTowerOpt);
    // Amounts of 0 or less are left out, so what was spent doesn't show up among the gains.
    this.listen(MsgHead.DseItemChange, ({ list }: DseItemChange) => {
      this.found.push(...(list?.drops ?? []).filter(({ amount }) => amount > 0));
    });
    askEachDay(this, () => send(MsgHead.DceDevilTowerOpt, { type: DevilTowerOpt.State }));
  }

  override OnRelease(): void {
    super.OnRelease();
    this.guard = null;
  }

  /**
   * Clears the gains and notes the coins before sending, so that what arrives afterwards belongs
   * to this request. The daily state request goes past it and leaves both as they are.
   */
  private ask(type: DevilTowerOpt): void {
    this.found = [];
    this.coins = coins();
    send(MsgHead.DceDevilTowerOpt, { type });
  }

  resultTowerOpt({ res, type }: DseDevilTowerOpt): void {
    if (refused(res)) return;
    Tower.Initialize();
    // The floor may be the same while tries, resets or the sweep have changed, so the comparison
    // in draw has to be switched off.
    this.drawn = null;
    this.draw();
    if (type === DevilTowerOpt.FinishSweep) floatText(text("challengeTower.sweepDone"));
    if (type === DevilTowerOpt.FinishSweep || type === DevilTowerOpt.Settle) this.after(SHOW_AFTER, this.showFound);
  }

  private showFound(): void {
    // With 1200 coins at the request and 1500 now, a drop of 300 is added to the list. Without a
    // gain no coin entry appears.
    const amount = coins() - this.coins;
    if (amount > 0) this.found.push({ type: DropType.Gold, index: 0, amount, trans: false });
    showGained({ drops: this.found });
  }

  /**
   * Refreshes the time on each call during a sweep. The rest is repainted when UpdateCurrTower has
   * arrived at another row, because draw stops at an unchanged one. The time left is in seconds
   * and is formatted from milliseconds.
   */
  override OnUpdate(): boolean {
    if (!Tower.IsSweeping()) return false;
    const left = Tower.SweepRemainingTime();
    this.time.text = text("challengeTower.remainingTime", Dates.FormatTime(left * 1000));
    Tower.UpdateCurrTower();
    this.draw();
    return false;
  }

  /** While a sweep runs the floor changes by itself. */
  private draw(): void {
    const stage = Tower.CurrTowerStage;
    if (!stage || stage === this.drawn) return;
    this.drawn = stage;
    const isSweeping = Tower.IsSweeping();
    this.labelFloor.text = stage.showLevel_l;
    this.labelCount.text = `${Tower.RemainingFightNumber}/${Tower.FreeFightNumber}`;
    this.bestFloor.text = text("challengeTower.best", Tower.MaxLayer - 1);
    this.dot1.visible = Challenge.checkDot1State();
    this.sweep.visible = !isSweeping;
    this.sweepDone.visible = isSweeping;
    this.labelStopCost.text = String(Tower.SweepFinishCost());
    this.drawReset();
    // MaxLayer is one above the best floor, so more than 1 means that a floor has been passed. The
    // dot shows when this climb is still below that best floor.
    this.dot3.visible = Tower.MaxLayer > 1 && !Tower.IsNewestStage();
    this.storeys.items = storeysAround(stage.id);
    this.drawStage(stage);
  }

  private drawReset(): void {
    // A free reset shows its word in green without the cash icon, a paid one its price in white.
    // The dot needs a free reset and at least one passed floor.
    const isFree = Tower.RemainingFreeResetNumber > 0;
    const isLeft = Tower.RemainingCostResetNumber > 0;
    this.groupResetCost.visible = isLeft;
    toggle(this.iconCash, !isFree);
    this.labelCost.text = isFree ? text("challengeTower.free") : String(Tower.ResetCost);
    this.labelCost.color = isFree ? 0x8fed63 : 0xffffff;
    this.dot2.visible = isLeft && isFree && Tower.MaxLayer > 1;
  }

  private drawStage(stage: TableRow<"tower_stage_data">): void {
    const { isFinished } = Tower;
    const isSpecial = Tower.CurrStageSpecial();
    const isFirst = Tower.IsNewestStage();
    this.maxlevel.visible = isFinished;
    this.floorCard.visible = !isFinished;
    this.groupSpirits.visible = !isFinished;
    this.special.visible = isSpecial;
    this.normal.visible = !isSpecial;
    const condition = getTextCondition(stage.conditionsType, stage.coefficient);
    for (const label of [this.conditionTxt, this.conditionTxt2]) label.text = condition;
    for (const label of [this.moneyTxt0, this.moneyTxt1]) label.text = String(stage.gold);
    // The gift for the first victory is shown while this climb is level with the best one.
    // Otherwise the cells get an empty list and the text about the taken gift appears.
    const first = isFirst ? Drop.getGiftDropItem(stage.firstGift) : [];
    toggle(this.firstSpecial, isFirst);
    toggle(this.firstNormal, isFirst);
    this.takenText.visible = !isFirst;
    // Both layouts are filled, and the visibility set above decides which of them is seen.
    fillCells([this.firstRewardSpecial0, this.firstRewardSpecial1, this.firstRewardSpecial2], first);
    fillCells([this.firstRewardNormal0, this.firstRewardNormal1, this.firstRewardNormal2], first);
    fillCells([this.item0, this.item1, this.item2], Drop.getGiftDropItem(stage.gift));
    if (!isFinished) this.showGuard(stage.npcList[stage.leaderPos]);
  }

  private showGuard(npcId: number): void {
    // The old figure is released before the next one is made, so that two guards don't stand in
    // the group. If the new one has no model, its name stands alone.
    this.guard?.Release();
    this.guard = null;
    const { npc, model } = Sprite.getNpcData(npcId);
    this.guardName.text = npc?.Name_l ?? "";
    if (!model) return;
    this.guard = new EffectPlayer(this, this.groupSpirits, model.SpiritsModel);
    this.guard.position.set(200, 644);
    this.guard.playLoop("standby");
  }

  /**
   * Below the best floor the player confirms first. When the climb is level with it, the request
   * goes out without a question, and the server's answer decides.
   */
  private startSweep(): void {
    if (!Tower.record) return;
    const start = () => this.ask(DevilTowerOpt.Sweep);
    if (Tower.isFinished) floatError(ChallengeRefusal.TowerFinished);
    else if (Tower.IsNewestStage()) start();
    else {
      const top = Math.min(Game.ConfigData.getValue(CfgHead.tower_base_data, 1)?.maxLevel ?? 0, Tower.MaxLayer);
      const title = text("challengeTower.rewardsTitle");
      confirm({ text: text("challengeTower.maxSweepFloors", top), title, yes: start });
    }
  }

  private reset(): void {
    if (!Tower.record) return;
    const left = Tower.RemainingCostResetNumber;
    // This count bars the free reset as well: with none left nothing is asked, whatever the free
    // count says.
    if (left <= 0) {
      floatError(ChallengeRefusal.NoResetsLeft);
      return;
    }
    const isFree = Tower.RemainingFreeResetNumber > 0;
    const price = isFree ? 0 : Tower.ResetCost;
    const question = text(`challengeTower.${isFree ? "resetFreeMsg" : "resetCostMsg"}`, Tower.ResetCost, left);
    const yes = async () => {
      // An answer may arrive while the question is open. If the count or the free state has
      // changed since, the quoted price no longer holds and nothing is sent. The comparison with 0
      // is made before the one with `isFree`.
      const isStillSo = Tower.RemainingCostResetNumber === left && Tower.RemainingFreeResetNumber > 0 === isFree;
      if (isStillSo && (await GlobalSystem.CostCheck(Purse.Cash, price))) this.ask(DevilTowerOpt.Reset);
    };
    confirm({ text: question, yes });
  }

  private async finishSweep(): Promise<void> {
    // Taken once, so that the question and the payment name the same price although the sweep goes
    // on meanwhile.
    const price = Tower.SweepFinishCost();
    const isPaid = await GlobalSystem.CostCheck(Purse.Cash, price, text("challengeTower.sweepCostMsg", price));
    if (isPaid) this.ask(DevilTowerOpt.FinishSweep);
  }
}

/** From the top down. */
function storeysAround(floor: number): TableRow<"tower_stage_data">[] {
  // Six numbers, falling by one: floor 10 gives 14, 13, 12, 11, 10 and 9.
  const floors = Array.from({ length: ABOVE + BELOW + 1 }, (_, i) => floor + ABOVE - i);
  // A number without a row in the table becomes an empty list, which flatMap drops, so the ends of
  // the tower show fewer storeys.
  return floors.flatMap((id) => Game.ConfigData.getValue(CfgHead.tower_stage_data, id) ?? []);
}
