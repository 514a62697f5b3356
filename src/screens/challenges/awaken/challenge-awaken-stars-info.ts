/*
 * Lists the passed stages of one road and the one that comes next, and hands the tapped index back
 * to the road panel through its callback. The stage passed in serves only to tell which road is
 * meant.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { text } from "#runtime";
import { Dialog, showFirst } from "#uikit";
import { type AwakenStage, awaken, passedOn, stagesOf } from "./line";

interface Entry {
  /**
   * Counted from 0 within the road, as the callback expects; the row shows it plus one.
   */
  index: number;
  of: number;
  star: number;
}

class StageRow extends skinned(ItemRenderer<Entry>, "ui_awaken_stage_item") {
  override dataChanged(): void {
    const { index, of, star } = this.data;
    this.stageNum.text = text("exerciseAwaken.dijiguan", index + 1, of);
    showFirst([this.star1, this.star2, this.star3], star);
  }
}

/** The stages of a road with their stars: any of them may be fought again. */
@registered("game.ui.challengeAwaken.ChallengeAwakenStarsInfo")
export class ChallengeAwakenStarsInfo extends skinned(Dialog, "ui_awaken_stage") {
  declare data: [shown: AwakenStage, choose: (index: number) => void];
  override OnLoad(): void {
    super.OnLoad();
    const [shown, choose] = this.data;
    const { type: line } = shown;
    const stages = stagesOf(line);
    const passed = awaken()?.stagedata[line - 1]?.stagelist ?? [];
    const entries = passed.map(({ id, star }) => ({ index: stages.findIndex((one) => one.id === id), star }));
    // The next stage has no record yet, so it is added with no stars: with 3 of 10 passed, index 3
    // joins the list. A finished road adds nothing.
    if (passedOn(line) < stages.length) entries.push({ index: passedOn(line), star: 0 });
    this.listRows(this.itemGroup, StageRow, {
      goBtn: ({ index }) => {
        choose(index);
        this.Release();
      },
    });
    this.itemGroup.items = entries.map((entry) => ({ ...entry, of: stages.length }));
  }
}
