/*
 * Plays the way from the VIP level last seen to the present one. OnLoad compares cacheUser with
 * the current user and starts fill, which calls itself through playRise until the present level is
 * reached. arrived then lifts the cover and reports the panel to the guide, which OnRelease takes
 * back.
 */
import { type Group, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead } from "#protocol";
import { User } from "#rules";
import { rowsBy } from "#rules/lookup";
import { Game } from "#runtime";
import { Button, CONGRATULATIONS, EffectPlayer, guideClosed, guideOpened, previewGift } from "#uikit";
import { RisePopup } from "./rise-popup";

const FILL_TIME = 400;
const VIP_GIFTS = 4;

/** Purchases that a VIP level asks for; nothing above the highest. */
const neededFor = (level: number) => Game.ConfigData.getValue(CfgHead.vip_level, level)?.exp;

/** How far purchases lead from a level to the next one, in percent. The highest is always full. */
function progressAt(level: number, bought: number): number {
  // If level 2 needs 100 and level 3 needs 300, then 150 bought gives 100 * 50 / 200 = 25 percent.
  // A level without a row counts from 0, and values outside the span are held between 0 and 100.
  const [from = 0, to] = [neededFor(level), neededFor(level + 1)];
  return to === undefined ? 100 : Math.min(100, Math.max(0, (100 * (bought - from)) / (to - from)));
}

/** Celebrates a new VIP level: the bar fills once for each level gained. */
@registered("game.ui.user.UserVIPLevelup")
export class UserVIPLevelup extends skinned(RisePopup, "ui_VIP_levelup") {
  private static ins?: UserVIPLevelup;

  static get Ins(): UserVIPLevelup {
    // The one instance is made on first use and kept for later calls.
    UserVIPLevelup.ins ??= new UserVIPLevelup();
    return UserVIPLevelup.ins;
  }

  protected override get layer(): Group {
    return Game.Layer.AlertUilayout;
  }

  override OnLoad(): void {
    super.OnLoad();
    const word = new EffectPlayer(this, this.congratulationGroup, CONGRATULATIONS);
    word.playOnce("09", () => word.playLoop("10"));
    this.onTap(this.goBtn, this.goToRecharge);
    this.onTap(this.vip_gift, this.previewGift);

    const { vipLevel } = User.User().info;
    const before = this.cacheUser?.info;
    // Without a cached user, or with no lower level in it, the bar fills once, from 0 at the
    // present level.
    const hasRisen = !!before && before.vipLevel < vipLevel;
    this.cover_0.visible = true;
    if (hasRisen) this.fill(before.vipLevel, progressAt(before.vipLevel, before.totalbuy));
    else this.fill(vipLevel, 0);
  }

  /** Shows a level on the way to the present one. */
  private fill(level: number, from: number): void {
    const { vipLevel, totalbuy } = User.User().info;
    // Rising from 3 to 5, the bar fills to 100 at 3 and again at 4, with the number's animation
    // after each, and at 5 stops at the real progress. The user is read afresh on each round, so a
    // level gained meanwhile adds another.
    const isThere = level >= vipLevel;
    this.labelVip.text = String(level);
    this.progress.percentWidth = from;
    this.tween(this.progress)
      .to({ percentWidth: isThere ? progressAt(level, totalbuy) : 100 }, FILL_TIME)
      .call(() => (isThere ? this.arrived() : this.playRise(() => this.fill(level + 1, 0))));
  }

  private playRise(done: () => void): void {
    const number = this.addBones(this.numGroup);
    // The listener is in place before loading starts. The animation plays once, and its end
    // releases the bones before the next fill begins.
    number.addLoopCompleteEvent(() => {
      number.Release();
      done();
    });
    number.Load("ui_viplevelup_move", 1, () => number.play("normal", 1));
  }

  private arrived(): void {
    this.cover_0.visible = false;
    // The guide hears of the panel only after the last fill, not while levels are still passing.
    guideOpened(this);
  }

  private goToRecharge(): void {
    this.Release();
    this.closeOtherPanel();
    Button.gotoPanel("game.ui.recharge.RechargePanelUI", 1);
  }

  private previewGift(): void {
    const { vipLevel } = User.User().info;
    const gifts = rowsBy(CfgHead.shop_data, "shopType", VIP_GIFTS);
    // Takes the gift for exactly the present level; where the shop has none, the tap does nothing.
    const gift = gifts.find(({ reqVIPLevel }) => reqVIPLevel === vipLevel);
    if (gift) previewGift(gift.giftId);
  }

  override OnRelease(): void {
    guideClosed(this);
    super.OnRelease();
  }
}
