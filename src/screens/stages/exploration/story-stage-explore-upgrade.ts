import { registered, skinned, UIEvent } from "#engine";
import { CfgHead } from "#protocol";
import { StoryStage } from "#rules";
import { Game } from "#runtime";
import { Dialog } from "#uikit";
import { canExplore } from "../can-explore";

/** Tells how much more the next stage yields to the explorers, if it does. */
@registered("game.ui.missionStage.StoryStageExploreUpgrade")
export class StoryStageExploreUpgrade extends skinned(Dialog, "ui_stage_explore") {
  constructor() {
    super();
    this.SetValues({ closeType: null });
  }

  private get stages() {
    const { LastStage = 0, NextStage = 0 } = StoryStage.Instance;
    return [LastStage, NextStage].map((id) => Game.ConfigData.getValue(CfgHead.stage_data, id));
  }

  override Load(): void {
    const [last, next] = this.stages;
    if (!canExplore() || !last || !next) return;
    if (next.exploreGold > last.exploreGold || next.exploreExp > last.exploreExp) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    const [last, next] = this.stages;
    this.jinbi1.text = String(last?.exploreGold);
    this.exp1.text = String(last?.exploreExp);
    this.jinbi2.text = String(next?.exploreGold);
    this.exp2.text = String(next?.exploreExp);
    this.listenTo(this, UIEvent.TouchEnd, this.Release);
  }
}
