/*
 * Sells one lasting help for a limited time and puts its badge on images that other screens hand
 * in. The panel asks for the state on loading and after a recharge result; the answer fills the
 * three items and enables the button, and a tap checks deadline and ownership before the recharge
 * starts. The badge reads the same stored state when it is the player's own.
 */
import { type Image, registered, skinned } from "#engine";
import { DAY, Dates } from "#framework";
import { CfgHead, type DseGuardianMaster, MsgHead } from "#protocol";
import { BagRefusal } from "#protocol/requests/bag";
import { EventOpt } from "#protocol/requests/events";
import { Offer } from "#protocol/requests/recharge";
import { Drop } from "#rules";
import { DropType } from "#rules/drop-type";
import { floatError, floatText, Game, GlobalSystem, send, text } from "#runtime";
import { BaseTip, Dialog, TipManager } from "#uikit";

const BADGE = 1;
const BADGE_PICTURE = "assets/icon/items/item_hunt_master_buff.png";

const offer = () => Game.GameData.getValue(MsgHead.DseGuardianMaster);
const buffLines = () =>
  Game.ConfigData.getTableArray(CfgHead.guardian_master_buff_data).map(({ Remarks_l }) => Remarks_l);

/** Help against the beasts of the guilds' land, paid for once while the offer stands. */
@registered("game.ui.activity.HuntMasterUI")
export class HuntMasterUI extends skinned(Dialog, "ui_hunt_master") {
  /** Shows the badge of somebody's help, or of the player's own; says whether there is one. */
  static RegistHuntMasterLogo(marks: readonly number[] | null, image: Image, isOwn = false): boolean {
    // The player's own badge ignores the marks: a start time of "0", or no stored offer, means
    // none. For others the list must hold BADGE, so [3, 1] shows it, while [2] and null don't.
    const isShown = isOwn ? Number(offer()?.buffstarttime ?? 0) !== 0 : !!marks?.includes(BADGE);
    image.visible = isShown;
    if (isShown) {
      image.source = BADGE_PICTURE;
      TipManager.RegisterTips(image, isOwn, TipManager.Type.BUFF_DATA, TipManager.Position.BOTTOM_RIGHT);
    }
    return isShown;
  }

  /**
   * Takes back what a shown badge has set up: the tip goes and the image is hidden, though it
   * keeps its source.
   */
  static UnRegistHuntMasterLogo(image: Image): void {
    TipManager.UnRegisterTips(image);
    image.visible = false;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.shine.play();
    this.onTap(this.btnRecharge, this.buy);
    // it may be owned
    this.btnRecharge.enabled = false;
    this.listen(MsgHead.DseGuardianMaster, this.draw);
    this.drawOn(() => send(MsgHead.DceGuardianMaster, { optype: EventOpt.State }), MsgHead.DseRechargeResult);
  }

  private get terms() {
    return Game.ConfigData.getTableArray(CfgHead.guardian_master_base_data)[0];
  }

  private draw({ buffstarttime }: DseGuardianMaster): void {
    const price = `¥${Game.ConfigData.getValue(CfgHead.recharge_data, Offer.HuntMaster)?.amount}`;
    this.btnRecharge.enabled = true;
    // A start time above 0 is the sign of ownership. The button stays enabled even then, and buy
    // answers the tap with a message.
    this.btnRecharge.label = Number(buffstarttime) > 0 ? text("common.purchased") : price;
    // The gift has to yield at least two things, since both are read unchecked below. They take
    // the outer places, the badge the middle one.
    const [first, second] = Drop.getGiftDropItem(this.terms.giftId);
    const badge = Drop.getDropItem(DropType.HuntMasterBuff, 0);
    this.item0.data = first;
    this.item1.data = badge;
    this.item2.data = second;
    this.item0.setEffectItem(true);
    this.item1.setEffectItem(true);
    this.itemName0.text = first.name ?? "";
    this.itemName2.text = second.name ?? "";
    this.itemExplain0.text = first.desc ?? "";
    this.itemExplain1.text = buffLines()[0];
    this.itemExplain2.text = second.desc ?? "";
  }

  private buy(): void {
    const { starttime, buffstarttime } = offer() ?? {};
    // In seconds: with keepDays at 3, an offer that began 259,201 seconds ago is over.
    const end = Number(starttime) + this.terms.keepDays * DAY;
    if (Dates.GetServerTime() >= end) floatText(text("activity.activityEnd"));
    else if (Number(buffstarttime) > 0) floatError(BagRefusal.AlreadyOwned);
    else GlobalSystem.recharge(Offer.HuntMaster);
  }
}

/** What the badge beside a name stands for. */
@registered("game.ui.activity.HunMasterTipsUI")
export class HunMasterTipsUI extends skinned(BaseTip, "ui_hunt_master_buff") {
  override init(): void {
    this.touchChildren = false;
    const lines = buffLines();
    // Where the table has fewer than three lines, the labels left over are emptied.
    for (const [place, label] of [this.buff1, this.buff2, this.buff3].entries()) label.text = lines[place] ?? "";
  }
}
