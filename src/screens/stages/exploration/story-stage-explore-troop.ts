/*
 * Lists the free and the team spirits that aren't exploring yet, the highest bonus first, and
 * sends the chosen one to the place this dialog was opened for. It needs the exploration state in
 * StoryStage before it opens; without it, it logs an error and releases itself.
 */
import { registered, skinned } from "#engine";
import { State } from "#framework";
import { MsgHead } from "#protocol";
import { StageExplore } from "#protocol/requests/stages";
import { type SpiritData, Spirits, StoryStage } from "#rules";
import { send } from "#runtime";
import { announceView, Dialog } from "#uikit";
import { ExploreTroopItem } from "./explore-troop-item";

/** Who goes exploring in one place of the troop: the first element of `panelType`, from 1. */
@registered("game.ui.missionStage.StoryStageExploreTroop")
export class StoryStageExploreTroop extends skinned(Dialog, "ui_story_stage_explore_troop") {
  /** What the guides point at. */
  get newPlayerGetChild1() {
    // Undefined while the list has no rows.
    return (this.list.rows[0] as ExploreTroopItem | undefined)?.useBtn;
  }

  get levelGuildGetChild() {
    return this.newPlayerGetChild1;
  }

  override OnLoad(): void {
    super.OnLoad();
    const data = StoryStage.Instance.ExploreData;
    if (!data) {
      console.error("Did not find the data of the spirits of battle!!!");
      this.Release();
      return;
    }
    this.listRows(this.list, ExploreTroopItem, { useBtn: this.assign });
    const bonus = ({ config }: SpiritData) => config.data.explore_addition;
    // Empty entries are dropped before their tid is read.
    const free = [...Spirits.getFreeSpiritArray(), ...Spirits.getTeamSpiritArray()]
      .filter((spirit) => spirit && !data.explorespirits.includes(spirit.data.tid))
      .toSorted((a, b) => bonus(b) - bonus(a));
    this.list.items = free;
    this.labelNoSpirits.visible = !free.length;
    if (!State.Guide.IsLevelGuide) return;
    this.after(0, () => announceView(this));
    // When this dialog goes, the exploration panel is announced in its place.
    this.own(() => announceView("game.ui.missionStage.StoryStageExplore"));
  }

  private assign({ data }: SpiritData): void {
    // pos counts places from 1, as panelType does.
    send(MsgHead.DceStageExplore, { type: StageExplore.Assign, pos: this.wantedTab, param: data.tid });
    this.Release();
  }
}
