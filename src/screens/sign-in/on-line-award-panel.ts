/*
 * Shows the box that the stored DseDailyOlineAwardData offers and lets the player claim it. That
 * message is the only state: draw reads it for the icon, the texts and the button, and claim reads
 * it again at the tap. A refused claim leaves the dialog open; an accepted one closes it and sends
 * the icon of the claimed drop flying.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { Gate } from "#protocol/requests/options";
import { Activity, Drop } from "#rules";
import { Game, refused, send, text } from "#runtime";
import { congratulate, Dialog, DropItemIcon, FloatAward } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";

const FROM_BOX = [313, 548] as const;
const TO_BAG = [400, 1100] as const;

/** A box for staying online. Every fifth one pays five times. */
@registered("game.ui.activity.OnLineAwardPanel")
export class OnLineAwardPanel extends skinned(Dialog, "ui_online_reward") {
  override Load(): void {
    if (GetEnterDetailByID(Gate.OnlineGift)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    congratulate(this, this.congratulationGroup, "05", "06");
    this.onTap(this.btnGet, this.claim);
    this.drawOn(this.draw, MsgHead.DseDailyOlineAwardData);
  }

  private draw(): void {
    const { droplist, luckytimes = 0, times = 0 } = Game.GameData.getValue(MsgHead.DseDailyOlineAwardData) ?? {};
    const [drop] = Drop.getDropDataList(droplist);
    // Without a drop there is nothing to claim, so the button goes dead and the rest keeps what it
    // showed before.
    this.btnGet.enabled = !!drop;
    if (!drop) return;
    this.dropItem.SetData(drop);
    this.nameTxt.text = drop.name ?? "";
    this.itemExplain.text = drop.desc ?? "";
    // With luckytimes 5 and times 2 the text counts 3 more boxes.
    this.fiveReward.text = Activity.issuperAward()
      ? text("fuliCenter.onlineLucky")
      : text("fuliCenter.onlineNext", luckytimes - times);
  }

  private claim(): void {
    const { awardboxid: boxid, droplist } = Game.GameData.getValue(MsgHead.DseDailyOlineAwardData) ?? {};
    // the next box may be there before the answer
    const [claimed] = Drop.getDropDataList(droplist);
    send(MsgHead.DceDailyOlineGetAward, { boxid }, ({ res }) => {
      if (refused(res)) return;
      this.Release();
      if (!claimed) return;
      const icon = new DropItemIcon();
      icon.data = claimed;
      FloatAward.Ins.play(icon, ...FROM_BOX, ...TO_BAG);
    });
  }
}
