import { registered } from "#engine";
import { Config } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { ActivityRegistry } from "#rules";
import { Game } from "#runtime";
import { Entry } from "#screens/home/entry";
import { isUnlocked, MenuType } from "#screens/home/menu-type";
import { Dot, DotKind } from "#uikit";
import { showNewMark } from "./new-mark";

const USUAL = "assets/icon/entry/activity.png";

/** The ids of the red dots of all that lies in the hub. */
function hubDots(): string {
  const events = Game.ConfigData.getTableArray(CfgHead.funcswitch_client);
  const packs = Game.ConfigData.getTableArray(CfgHead.recharge_discount_group);
  const ids = [
    ...events.map(({ id }) => ActivityRegistry.getGroupId(id) * 10_000),
    ...packs.map((pack) => pack.redpot),
  ];
  return [...new Set(ids)].join();
}

const isNew = (key: number) => Dot.GetDotState(DotKind.Activity, key).news;

function packs() {
  const { bonuslist = [] } = Game.GameData.getValue(MsgHead.DseRechargeBonusOpt)?.bonusinfo ?? {};
  return bonuslist.flatMap(({ bonusid }) => Game.ConfigData.getValue(CfgHead.recharge_discount_group, bonusid) ?? []);
}

/** On the icon of the activities: a mark while something is new, else the pictures of the packs in turn. */
@registered("game.ui.activity.RechargeDiscountIcon")
export class RechargeDiscountIcon extends Entry {
  /** A pack is new. */
  static get isnew(): boolean {
    return packs().some(({ redpot }) => isNew(redpot));
  }

  /** Pictures that weren't shown yet. */
  private pool: string[] = [];

  override OnLoad(): void {
    this.mainFace.animation_new.touchEnabled = this.mainFace.animation_new.touchChildren = false;
    this.own(() => showNewMark(this.mainFace.animation_new, false));
    this.mainFace.activityDot.data = hubDots();
    this.drawOn(this.draw, MsgHead.DseUserInfo, MsgHead.DseRedDotInfo);
  }

  private draw(): void {
    if (!Config.IsAudit && isUnlocked(MenuType.ACTIVITY)) this.setNewAnimation(this.redpoint());
  }

  /** Whether something is new; the hub wants to know it of the packs alone. */
  redpoint(): boolean {
    const windows = Game.GameData.getValue(MsgHead.DsePushTblOpt)?.datalist ?? [];
    return RechargeDiscountIcon.isnew || windows.some(({ id }) => isNew(ActivityRegistry.getGroupId(id) * 10_000));
  }

  setNewAnimation(isNew: boolean): void {
    showNewMark(this.mainFace.animation_new, isNew);
    if (!this.pool.length) this.pool = packs().map(({ mainBg }) => mainBg);
    const [picture] = isNew ? [] : this.pool.splice(Math.floor(Math.random() * this.pool.length), 1);
    this.mainFace.rechargeImage.source = picture ? `assets/icon/recharge_discount/${picture}.png` : USUAL;
  }

  override SetEnabled(enabled: boolean): void {
    super.SetEnabled(enabled);
    if (enabled) this.draw();
    else this.mainFace.animation_new.a1.stop();
  }
}
