/*
 * Lists the gifts for a day's score against the moles and marks those already reached. The score
 * comes from the last stored DseKillMouseOpt answer, the gifts and their thresholds from the
 * level's table; nothing is asked of the server here.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { MsgHead } from "#protocol";
import { Game, text } from "#runtime";
import { Dialog } from "#uikit";
import { patrolLevel } from "./board";
import { showGift } from "./town-achieve-item";

interface ScoreGift {
  giftId: number;
  needPoints: number;
  isReached: boolean;
}

@registered("game.ui.town.TownHamsterRewardItem")
export class TownHamsterRewardItem extends skinned(ItemRenderer<ScoreGift>, "ui_landmice_gift") {
  override dataChanged(): void {
    const { giftId, needPoints, isReached } = this.data;
    this.state = isReached ? "reached" : "waiting";
    this.remarks.text = `${text("town.needPoints")}${needPoints}`;
    showGift([this.gift_0, this.gift_1], giftId);
  }
}

/** What the day's score against the moles brings; it comes at the end of a game. */
@registered("game.ui.town.TownHamsterReward")
export class TownHamsterReward extends skinned(Dialog, "ui_landmice_review") {
  override OnLoad(): void {
    super.OnLoad();
    const { dayscore = 0 } = Game.GameData.getValue(MsgHead.DseKillMouseOpt) ?? {};
    const { Landmice_gift = [], Landmice_point = [] } = patrolLevel() ?? {};
    this.totalPoint.text = String(dayscore);
    this.listRows(this.listGroup, TownHamsterRewardItem);
    this.listGroup.items = Landmice_gift.map((giftId, i): ScoreGift => {
      // Gifts and thresholds belong together by index, so both columns of the table must keep the
      // same order. A threshold of 100 is reached with exactly 100 points.
      const needPoints = Landmice_point[i];
      return { giftId, needPoints, isReached: needPoints <= dayscore };
    });
  }
}
