/*
 * Lists the gifts of the tower on two tabs: those for reaching a floor for the first time, which
 * are claimed here, and those that lie on floors in general. stateOf reads the last server record
 * and decides both how a row looks and whether a claim is sent. The server's answer redraws the
 * first list and shows what was gained.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { CfgHead, type DseDevilTowerOpt, MsgHead, type TableRow } from "#protocol";
import { DevilTowerOpt } from "#protocol/requests/challenges";
import { Challenge, Drop } from "#rules";
import { Game, send, text } from "#runtime";
import { Dialog, DropLayout, showGained } from "#uikit";

type Floor = TableRow<"tower_stage_data">;

const STATES = ["waiting", "claim", "claimed"] as const;

/**
 * A claimed floor is past its reach as well, so the list of claims is looked at first. With a best
 * floor of 12 and nothing claimed, floor 10 gives "claim" and floor 15 "waiting". Without a record
 * the floors wait.
 */
function stateOf(floor: number): (typeof STATES)[number] {
  const { maxlayer = 0, rewardlayerlist = [] } = Game.GameData.getValue(MsgHead.DseDevilTowerOpt)?.deviltower ?? {};
  if (rewardlayerlist.includes(floor)) return "claimed";
  return maxlayer >= floor ? "claim" : "waiting";
}

/** A gift for whoever reaches the floor for the first time. */
export class ChallengeTowerRewardFiveItem extends skinned(ItemRenderer<Floor>, "ui_challenge_tower_five_reward_item") {
  override dataChanged(): void {
    const { id, fiveFirst } = this.data;
    this.state = stateOf(id);
    this.fivename.text = text("challengeTower.rewardsOfStagesFirst", id);
    this.drops.refreshData(Drop.getGiftDropItem(fiveFirst), DropLayout.StillRow);
    // The button stays enabled on a claimed row too; `claim` turns that tap away.
    this.getBtn.enabled = this.state !== "waiting";
  }
}

/** What lies on a floor in every climb. */
export class ChallengeTowerRewardItem extends skinned(ItemRenderer<Floor>, "ui_challenge_tower_reward_item") {
  override dataChanged(): void {
    this.labelName.text = text("challengeTower.rewardsOfStages", this.data.id);
    this.drops.refreshData(Drop.getGiftDropItem(this.data.gift), DropLayout.StillRow);
  }
}

@registered("game.ui.challengeTower.ChallengeTowerReward")
export class ChallengeTowerReward extends skinned(Dialog, "ui_challenge_tower_reward") {
  constructor() {
    super();
    this.isSubPanel = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.firstList, ChallengeTowerRewardFiveItem, { getBtn: this.claim });
    this.listRows(this.floorList, ChallengeTowerRewardItem);
    this.listen(MsgHead.DseDevilTowerOpt, this.answered);
    this.tabButtons([this.tab_0, this.tab_1], this.showTab);
  }

  private showTab(tab: number): void {
    const floors = Game.ConfigData.getTableArray(CfgHead.tower_stage_data);
    this.firstScroller.visible = tab === 0;
    this.floorScroller.visible = tab === 1;
    if (tab === 0) this.drawFirst();
    else this.floorList.items = floors.filter(({ gift }) => gift > 0);
  }

  /**
   * Setting the items anew makes the rows ask stateOf again, so this is also the way to refresh
   * after a claim.
   */
  private drawFirst(): void {
    const floors = Game.ConfigData.getTableArray(CfgHead.tower_stage_data).filter(({ fiveFirst }) => fiveFirst > 0);
    this.firstList.items = floors;
    this.dot1.visible = Challenge.checkDot1State();
  }

  private claim({ id }: Floor): void {
    // Asked again at the tap, because the row shows the state of the time when it was drawn.
    if (stateOf(id) !== "claim") return;
    send(MsgHead.DceDevilTowerOpt, { type: DevilTowerOpt.ClaimFirst, param: id });
  }

  private answered({ res, type, reward }: DseDevilTowerOpt): void {
    // The other requests of the tower are answered by the same message, so the type tells a claim
    // from them. A `res` other than 0 means that it failed.
    if (res || type !== DevilTowerOpt.ClaimFirst || !this.firstScroller.visible) return;
    this.drawFirst();
    showGained(reward);
  }
}
