/*
 * Shows the current milestone, its gift and the figure beside it, and claims the gift once the
 * goal is reached. The milestone is looked up afresh for each draw and each claim, so no copy of
 * it can go stale here. An accepted answer redraws the dialog, which closes when no milestone is
 * left.
 */
import { registered, skinned } from "#engine";
import { DragonBones, ModalType } from "#framework";
import { CfgHead, type DseStageFightRewardOpt, MsgHead } from "#protocol";
import { GiftState } from "#protocol/requests/common";
import { StageFightRewardOpt } from "#protocol/requests/stages";
import { Drop } from "#rules";
import { floatText, Game, refused, send, text } from "#runtime";
import { Dialog, showGained, TipManager, toggle } from "#uikit";
import { currentMilestone, milestones } from "../milestones";

/** Who waits at the goals, and at the third of them. */
const FIGURE = "a30100yechaji";
const FIGURE_OF_THIRD = "a31300baizangzhu";

/** The next goal of the road, counted in stages, and what waits there. */
@registered("game.ui.missionStage.StoryStageFight")
export class StoryStageFight extends skinned(Dialog, "ui_stage_fight_reward") {
  private figure: DragonBones | undefined;
  /** Said in place of the gift's own tip. */
  private hint = "";

  constructor() {
    super();
    this.SetValues({ modalType: ModalType.Block, closeType: null });
  }

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnSure, this.onTouchBtnClose);
    this.onTap(this.btnGet, this.claim);
    this.onTap(this.itemShow, () => {
      if (this.hint) floatText(this.hint);
    });
    this.listen(MsgHead.DseStageFightRewardOpt, this.answered);
    const glow = new DragonBones();
    glow.touchEnabled = glow.touchChildren = false;
    glow.Load("ui_shishen_lingqu", 1, () => glow.play("normal", 0));
    this.getGlow.addChild(glow);
    this.own(() => glow.Release());
    // Reads the field at closing time, because showFigure may have replaced the figure since
    // loading.
    this.own(() => {
      this.figure?.Release();
      this.figure = undefined;
    });
    this.draw();
  }

  private draw(): void {
    const goal = currentMilestone();
    if (!goal) {
      this.Release();
      return;
    }
    const { id, progress, total, state } = goal;
    // Positions count from 0, so 2 is the third goal.
    this.showFigure(milestones().indexOf(goal) === 2 ? FIGURE_OF_THIRD : FIGURE);
    const isReached = state === GiftState.Waiting;
    toggle(this.gift, isReached);
    toggle(this.btnSure, !isReached);
    // Progress may run past the goal. With 12 of 10, done is 10, none are left, and the text is
    // "10/10" without its label; with 7 of 10, three are left and the bar stands at 70.
    const done = Math.min(progress, total);
    this.stageNum.text = String(total - done);
    this.wayLeft.visible = !isReached;
    this.arrived.visible = isReached;
    const label = progress > total ? "" : text("missionStage.storyStageRewardProgress");
    this.jinduLabel.text = `${label}${done}/${total}`;
    // A total of 0 counts as full, which avoids dividing by zero.
    this.jinduImg.percentWidth = total ? (100 * done) / total : 100;

    const row = Game.ConfigData.getValue(CfgHead.stage_fight_reward, id);
    this.giftname.text = row?.showLabel_l ?? "";
    const [gift] = row ? Drop.getGiftPorp(row.giftId) : [];
    this.itemShow.SetData(gift);
    // noTip wins over the label unless it is null or undefined; an empty noTip therefore gives no
    // hint and keeps the item's own tip.
    this.hint = !row || row.tipChoose ? "" : (row.noTip ?? row.showLabel_l);
    if (this.hint) TipManager.UnRegisterTips(this.itemShow);
  }

  private showFigure(name: string): void {
    // Redrawing with the same figure keeps its animation running instead of loading it again.
    if (this.figure?.resName === name) return;
    this.figure?.Release();
    const figure = new DragonBones();
    this.figure = figure;
    figure.touchEnabled = figure.touchChildren = false;
    figure.Load(name, 1, () => figure.play("standby", 0));
    this.spiritGroup.addChild(figure);
  }

  private claim(): void {
    const goal = currentMilestone();
    // The state is checked again at the tap, so a goal not yet reached sends nothing.
    if (goal?.state !== GiftState.Waiting) return;
    send(MsgHead.DceStageFightRewardOpt, { optype: StageFightRewardOpt.Claim, param: goal.id });
  }

  private answered({ res, optype, droplist }: DseStageFightRewardOpt): void {
    if (refused(res)) {
      // nobody has to stay for a gift that doesn't come
      toggle(this.btnSure, true);
      return;
    }
    this.draw();
    // Gains are shown for claims only, and even when the draw before has closed the dialog.
    if (optype === StageFightRewardOpt.Claim) showGained(droplist);
  }
}
