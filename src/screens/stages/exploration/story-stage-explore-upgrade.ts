/*
 * Compares the gold and experience of the last stage with those of the next one, and shows both
 * pairs with a mark on whichever grows. Load decides whether there is anything to tell, so callers
 * can open it without checking first.
 */
import { registered, skinned, UIEvent } from "#engine";
import { CfgHead } from "#protocol";
import { StoryStage } from "#rules";
import { Game } from "#runtime";
import { Dialog, toggle } from "#uikit";
import { canExplore } from "../can-explore";

/** Tells how much more the next stage yields to the explorers, if it does. */
@registered("game.ui.missionStage.StoryStageExploreUpgrade")
export class StoryStageExploreUpgrade extends skinned(Dialog, "ui_stage_explore") {
  constructor() {
    super();
    this.SetValues({ closeType: null });
  }

  /** What the last stage yields, and the next one. */
  private get yields() {
    const { LastStage = 0, NextStage = 0 } = StoryStage.Instance;
    // An unset id is looked up as 0; if either row is missing there is nothing to compare.
    const [last, next] = [LastStage, NextStage].map((id) => Game.ConfigData.getValue(CfgHead.stage_data, id));
    if (!last || !next) return undefined;
    return { gold: [last.exploreGold, next.exploreGold], exp: [last.exploreExp, next.exploreExp] };
  }

  /**
   * Gold 100 to 100 with experience 50 to 60 is enough to open; without growth in either,
   * super.Load is skipped.
   */
  override Load(): void {
    const { gold, exp } = this.yields ?? {};
    if (canExplore() && gold && exp && (hasGrown(gold) || hasGrown(exp))) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    const { gold = [], exp = [] } = this.yields ?? {};
    [this.jinbi1.text, this.jinbi2.text] = gold.map(String);
    [this.exp1.text, this.exp2.text] = exp.map(String);
    toggle(this.moreGold, hasGrown(gold));
    toggle(this.moreExp, hasGrown(exp));
    this.listenTo(this, UIEvent.TouchEnd, this.Release);
  }
}

/**
 * Missing values count as 0, so an empty pair has not grown.
 */
const hasGrown = ([before = 0, after = 0]: number[]) => after > before;
