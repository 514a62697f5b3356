/*
 * Lists the players who have passed the chosen stage and asks the server for the fight of the one
 * tapped. wantedTab decides between the normal and the special campaign, while the stage id comes
 * from StoryStageModel, so that has to be set before the dialog opens.
 */
import { registered, skinned } from "#engine";
import { type DseBattleReview, MsgHead, type StageStrategyUnit } from "#protocol";
import { StageLine } from "#protocol/requests/stages";
import { floatError, send } from "#runtime";
import { Dialog } from "#uikit";
import { campaignOf, StoryStageModel } from "../story-stage-model";
import { MissionStageRaidersItem } from "./mission-stage-raiders-item";

/** How others have passed the stage that the player has chosen. */
@registered("game.ui.missionStage.MissionStageRaiders")
export class MissionStageRaiders extends skinned(Dialog, "ui_stage_raiders") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, MissionStageRaidersItem, { btnGo: this.watch });
    this.listen(MsgHead.DseBattleReview, this.answered);
    const stage = campaignOf(this.wantedTab === StageLine.Elite).GetStageInfo(StoryStageModel.Instance.CurrStageId);
    // An unknown stage, or one without server data, counts as having no strategies and shows the
    // empty notice.
    const strategies = stage?.msg?.strategylist ?? [];
    this.list.items = strategies;
    this.none.visible = !strategies.length;
  }

  private watch({ battleid }: StageStrategyUnit): void {
    send(MsgHead.DceBattleReview, { battleid });
  }

  /** The fight itself comes as a message of its own. */
  private answered({ res }: DseBattleReview): void {
    if (res) floatError(res);
  }
}
