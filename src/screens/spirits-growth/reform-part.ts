/*
 * Draws how far a spirit has come with its reforms, and lets the player start one or buy off the
 * time that is left. `showReformStatus` draws the state at the level cap and is there for
 * subclasses to call, while `showReform` follows the clock: it runs on each reform message and
 * once a second. Both start from `curSpirit`, and the countdown is worked out anew from `Spirits`
 * each time, so none of it is stored here. Requests go out through `develop`, which doesn't wait
 * for the answer.
 */
import { skinned } from "#engine";
import { Console, Dates, HTMLParser, Strings } from "#framework";
import { CfgHead, type DseReformInfo, MsgHead } from "#protocol";
import { SpiritDevelop } from "#protocol/requests/spirits";
import { Prop, Skill, type SpiritData, Spirits, User } from "#rules";
import { percentText } from "#rules/buff-value";
import { Game, GlobalSystem, Purse, text } from "#runtime";
import { SpiritsManager, SpiritsUtils } from "#uikit";
import { askIn } from "../questions";
import { GrowthPart } from "./growth-part";

/** The reform: the way on from the last level of a step. It takes its time, or cash. */
export abstract class ReformPart extends skinned(GrowthPart, "ui_spirits_levelup") {
  /** The screen opens with this tab, and speaks for it. */
  protected override tellGuide(): void {}

  override init(): void {
    super.init();
    this.onTap(this.reformBtn, () => this.develop(SpiritDevelop.Reform));
    this.onTap(this.quickReformBtn, this.askPrice);
    this.listen(MsgHead.DseReformInfo, this.showReform);
    this.every(1000, this.showReform);
  }

  protected showReformStatus(): void {
    const { data, config } = this.spirit;
    const isAtCap = Spirits.getIsReformed(this.spirit);
    // The next reform has its row at `reformed + 1`; no such row means that the last one is behind
    // the spirit.
    const next = Game.ConfigData.getValue(CfgHead.spirits_reform, data.reformed + 1);
    this.itemGroup.visible = !isAtCap;
    this.tipGroup.visible = isAtCap;
    this.reformskill.visible = isAtCap && !!next;
    SpiritsUtils.showHideElementArray([this.reformExplainTxt_4], !!next);
    this.showHint();
    const skills = Game.ConfigData.getValue(CfgHead.spirits_reform_skill, data.tid);
    if (!isAtCap || !next || !skills) {
      if (isAtCap && !next) this.reformExplainTxt_3.text = text("spirit.reformedAll", config.data.Name_l);
      return;
    }
    // These lists count from 0: a spirit with `reformed` 0 reads entry 0 here, although its next
    // row above was number 1.
    const skill = Skill.getSkillConfigData(skills.SkillId[data.reformed]);
    const bonus = percentText(skills.EnemyDamage[data.reformed]);
    this.reformExplainTxt_3.text = text("spirit.reformDse", next.Power);
    this.reformExplainTxt_4.runs = HTMLParser.parse(
      text(
        "spirit.reformExplain",
        Strings.getColorHtmlStr(skill.skillTypeNameStr, 0xa5651a),
        Strings.getColorHtmlStr(bonus, 0xf85e9f),
      ),
    );
    SpiritsUtils.refreshSpiritsSkillItem(this.skillComp, skill);
    this.skillNameTxt.runs = skill.skillName_lStr;
    this.damageUpTxt.text = `+${bonus}`;
  }

  /** How to go on, or what is in the way. */
  protected showHint(): void {
    const { spirit } = this;
    // Below the cap and yet unable to level up. This goes before the question of books, so the
    // hint names the obstacle even when books are there.
    const isHeldBack = !Spirits.getIsReformed(spirit) && !Spirits.getIsLevelup(spirit);
    const hasBooks = Prop.getSpiritLevelupPropArray().some(({ count }) => count > 0);
    const hint = isHeldBack ? "spirit.levelHeldBack" : hasBooks ? "spirit.feedHint" : "spirit.nothingToRead";
    this.hintTxt.text = text(hint, User.User().info.level);
  }

  /** The one reform that runs, if it is this spirit's, and the seconds that it still takes. */
  private get ownReform(): { left: number; price: number } | undefined {
    const reform = Spirits.getDseReformInfo();
    if (!reform) {
      Console.error("dseReformInfo error: dseReformInfo is null.");
      return undefined;
    }
    // A reform that belongs to another spirit counts as none, so its countdown is not drawn on
    // this one.
    if (!reform.endtime || reform.spiritid !== this.curSpirit?.data.tid) return undefined;
    // Held at 0, since the end may have passed before the next reform message arrives.
    const left = Math.max(0, Number(reform.endtime) - Dates.GetServerTime());
    return { left, price: reformPrice(reform, Math.floor(left)) };
  }

  protected showReform(): void {
    // The timer may tick while no spirit is set, so this looks at `curSpirit` itself; the `spirit`
    // getter would throw.
    if (!this.curSpirit) return;
    const reform = this.ownReform;
    const next = Game.ConfigData.getValue(CfgHead.spirits_reform, this.curSpirit.data.reformed + 1);
    this.reformBtn.visible = !reform && !!next;
    this.ingGroup.visible = !!reform;
    if (!reform) return;
    this.leftTimeTxt.text = Dates.Format1(Math.floor(reform.left));
    this.gogokCountTxt.text = String(reform.price);
    const whole = this.curSpirit.config.reform?.ReformTime || 1;
    // The bar shrinks with the time left: 1800 of 3600 seconds give 50. `whole` falls back to 1 so
    // that a missing time can't lead to a division by zero, and the width stays within 100.
    this.progressImg.percentWidth = Math.min(100, (100 * reform.left) / whole);
  }

  private develop(action: SpiritDevelop): void {
    const { tid } = this.spirit.data;
    SpiritsManager.SendDceSpiritDevelop(tid, action);
  }

  private askPrice(): void {
    const reform = Spirits.getDseReformInfo();
    if (!reform || !this.ownReform) return;
    // The price is fixed when the question is put, so the cash check uses the amount that the
    // player agreed to, however long the answer takes.
    const price = reformPrice(reform, Math.round(this.ownReform.left));
    const yes = async () => {
      if (await GlobalSystem.CostCheck(Purse.Cash, price)) this.develop(SpiritDevelop.ReformAtOnce);
    };
    askIn(this, { text: text("spirit.useCash", price), yes });
  }

  protected get spirit(): SpiritData {
    if (!this.curSpirit) throw new Error("no spirit is drawn");
    return this.curSpirit;
  }
}

/**
 * An interval that has begun is paid in full: 1300 seconds at 600 an interval make 3, and times a
 * `costnum` of 5 that is 15.
 */
const reformPrice = ({ interval, costnum }: DseReformInfo, seconds: number) => Math.ceil(seconds / interval) * costnum;
