/*
 * Lists gifts for reaching floors of the tower, together with the highest floor reached so far.
 * `Load` turns away players below the tower's level. The two parts come from different messages:
 * the targets are drawn by `answered`, the floor by `drawFloor`, and `OnLoad` asks for both.
 * Claims go out from the rows and come back through `answered`.
 */
import { registered, skinned } from "#engine";
import { CfgHead, type DseDevilTowerTarget, MsgHead } from "#protocol";
import { EventGroup, EventOpt } from "#protocol/requests/events";
import { User } from "#rules";
import { floatText, Game, send, text } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { endWithEvent } from "../end-with-event";
import { askIfRefused, inOrder, keepAsking, type Reward, RewardRow, showPeriod } from "../reward-row";

/** The tower's row of `level_function`. */
const TOWER = 19;
/**
 * Indexed by the server's `state`, which starts at 0 here: 0 is waiting, 1 can be claimed, 2 is
 * claimed.
 */
const STATES = ["waiting", "claim", "claimed"] as const;

/** Gifts for the floors of the tower that are reached while it runs. */
@registered("game.ui.activity.ActTowerTargetMain")
export class ActTowerTargetMain extends skinned(FullPanel, "ui_tower_target_main") {
  /**
   * Below the level `super.Load` isn't called, so the player gets a text in place of the panel.
   * Without a table row the level is 0 and this check lets everybody in.
   */
  override Load(): void {
    const { Level = 0 } = Game.ConfigData.getValue(CfgHead.level_function, TOWER) ?? {};
    if (User.User().info.level < Level) floatText(text("activity.fengmozhi", Level));
    else super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.ACTIVITY_MAIN);
    endWithEvent(this, EventGroup.TowerTargets);
    this.shine.play();
    showPeriod(this, this.time, EventGroup.TowerTargets);
    this.listRows(this.itemGroup, RewardRow, { btnClaim: this.claim });
    this.listen(MsgHead.DseDevilTowerTarget, this.answered);
    this.drawOn(this.drawFloor, MsgHead.DseDevilTowerOpt);
    send(MsgHead.DceDevilTowerOpt, { type: EventOpt.State });
    keepAsking(this, this.ask);
  }

  private ask(): void {
    send(MsgHead.DceDevilTowerTarget, { type: EventOpt.State });
  }

  private answered({ res, type, growuplist, droplist }: DseDevilTowerTarget): void {
    if (res) return;
    if (type === EventOpt.Claim) showGained(droplist);
    // The table decides which rows there are, and the message just gives their states. An id that
    // isn't in `growuplist` falls back to 0 and is shown as waiting. The list is rebuilt after a
    // claim too, so that answer has to bring the states along.
    const targets = Game.ConfigData.getTableArray(CfgHead.tower_target_data).map(
      ({ id, GiftID, TowerTargets }): Reward => ({
        id,
        state: STATES[growuplist.find(({ taskid }) => taskid === id)?.state ?? 0],
        task: text("activity.fengmota", TowerTargets),
        gift: GiftID,
      }),
    );
    this.itemGroup.items = inOrder(targets, "claim", "waiting", "claimed");
  }

  private drawFloor(): void {
    // Shows floor 0 as long as no answer with a tower is there.
    const { deviltower } = Game.GameData.getValue(MsgHead.DseDevilTowerOpt) ?? {};
    this.currentlayer.text = text("activity.fengmozhi_0", deviltower?.maxlayer ?? 0);
  }

  private claim({ id }: Reward): void {
    send(MsgHead.DceDevilTowerTarget, { type: EventOpt.Claim, param: id }, askIfRefused(this, this.ask));
  }
}
