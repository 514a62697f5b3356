/*
 * Shows the gift that nextTier names, with its points and contents, and lets the player claim it.
 * Opening asks for the state, and each message of the event redraws the panel from the stored
 * values. A claim closes the panel first; its answer then shows what was gained.
 */
import { registered, skinned } from "#engine";
import { HTMLParser } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { SpiritFall } from "#protocol/requests/games";
import { Drop } from "#rules";
import { Game, send, text } from "#runtime";
import { Dialog, fillCells, showGained } from "#uikit";
import { lastFall, nextTier } from "./event";

/** The next gift for points. The event's panel tells of refusals. */
@registered("game.ui.activity.ShiShenJiangLinScore")
export class ShiShenJiangLinScore extends skinned(Dialog, "ui_spirits_fall_preview") {
  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.confirmBtn, () => this.Release());
    this.onTap(this.getBtn, () => {
      this.Release();
      send(MsgHead.DceLimitSpiritFall, { type: SpiritFall.Claim }, ({ res, reward }) => {
        // The answer's reward is the gift just taken, so it is looked up as it stands, without
        // nextTier.
        const tier = Game.ConfigData.getValue(CfgHead.spirits_falls, reward);
        if (!res && tier) showGained([...Drop.getGiftDropItem(tier.Reward)]);
      });
    });
    this.drawOn(this.draw, MsgHead.DseLimitSpiritFall);
    send(MsgHead.DceLimitSpiritFall, { type: SpiritFall.State });
  }

  private draw(): void {
    const fall = lastFall();
    const { score = 0, reward = 0, lastreward = 0 } = fall;
    const tier = Game.ConfigData.getValue(CfgHead.spirits_falls, nextTier(fall));
    if (!tier) return;
    const isThere = score >= tier.Score;
    // The claimed case is tested first: with 900 points and gift 2 of 2 taken, nextTier stays at 2
    // and isThere is true as well.
    this.state = reward === lastreward ? "claimed" : isThere ? "claim" : "later";
    this.pointstxt.runs = HTMLParser.parse(
      text(isThere ? "activity.choujianglv" : "activity.choujianghong", tier.Score),
    );
    fillCells([this.item4_0, this.item4_1, this.item4_2, this.item4_3], Drop.getGiftDropItem(tier.Reward));
  }
}
