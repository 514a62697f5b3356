/*
 * Shows one incanter place of a spirit, with tabs for its information, levelling and refinement.
 * updatePage picks the place and calls draw, which fetches the incanter there afresh and passes on
 * to the current tab; the tabs and the buttons then work with that fetched incanter. Buttons only
 * send requests: a level or a refinement shows when its answer or a later update message triggers
 * a new draw. Choosing another incanter or taking one off closes the dialog.
 */
import { type Label, type Node, registered } from "#engine";
import { Color, skinned } from "#framework";
import { type DseIncanterDevelop, MsgHead } from "#protocol";
import { IncanterDevelop, IncanterGearUp } from "#protocol/requests/incanters";
import { Drop, DropType, Incanter, type IncanterData, type SpiritData, Spirits, User } from "#rules";
import { floatError, floatText, Game, send, text } from "#runtime";
import { enumClient } from "#runtime/system/game-dot";
import { Dialog, Dot, DotKind, EffectPlayer, showLevelGuide, TipManager } from "#uikit";
import { IncanterSelection } from "./incanter-selection";
import { eightSuitLine, fourSuitLine, levelLine, levelValue, refineLine, refreshIncanterComp } from "./incanter-utils";
import { chooseIncanter } from "./wear";

/**
 * Colour of a cost the player can pay; TOO_MUCH replaces it when the currency falls short.
 */
const INK = 0x5e3b3b;
const TOO_MUCH = Color.ColorKeywords.q_red;
/** Numbered currencies: what levels and refinement cost. */
const [INK_OF_LEVELS, DUST] = [9, 10];

/** One place of a spirit: the incanter there with all that can be done with it. Arrows lead to the other places. */
@registered("game.ui.incanter.IncanterOnMain")
export class IncanterOnMain extends skinned(Dialog, "ui_incanter_on") {
  declare data: [tid: number, part?: number];
  private spirit: SpiritData | undefined;
  private part = 0;
  /** Stays for the next opening. */
  private tab = 0;
  /**
   * What draw last found at the current place; undefined when the place is empty.
   */
  private incanter: IncanterData | undefined;
  /**
   * Does nothing until OnLoad puts the switch from tabButtons here.
   */
  private showTab = (_tab: number) => {};
  private levelFlash!: EffectPlayer;
  private refineFlash!: EffectPlayer;

  override OnLoad(): void {
    super.OnLoad();
    const [tid, part = 0] = this.data;
    this.spirit = Spirits.getSpiritDataByTid(tid);
    // Starts at 0 because updatePage takes a step, not a place. The wanted part is passed to it as
    // a step from 0, so it goes through the same range and unlock checks as the arrows; if it is
    // locked, place 0 is shown.
    this.part = 0;
    this.levelFlash = new EffectPlayer(this, this.levelGroup, "ui_fuyin_levelup");
    this.refineFlash = new EffectPlayer(this, this.dbGroup, "ui_lianhua_fuyin");
    this.levelFlash.visible = this.refineFlash.visible = false;
    for (const icon of [this.moneyType, this.moneyType0, this.moneyType1]) this.explain(icon, INK_OF_LEVELS);
    for (const icon of [this.lianhuaItem, this.lianhuaitem2]) this.explain(icon, DUST);

    this.onTap(this.leftBtn, () => this.updatePage(-1));
    this.onTap(this.rightBtn, () => this.updatePage(1));
    this.onTap(this.confirmBtn1, () => this.develop(IncanterDevelop.LevelUp, 1));
    this.onTap(this.confirmBtn5, () => this.develop(IncanterDevelop.LevelUp, 5));
    this.onTap(this.remouldBtn, () => this.develop(IncanterDevelop.Refine, 1));
    this.onTap(this.onBtn, this.choose);
    this.onTap(this.changeBtn, this.choose);
    this.onTap(this.downBtn, this.takeOff);
    this.listen(MsgHead.DseIncanterDevelop, this.developed);
    this.showTab = this.tabButtons([this.tab_0, this.tab_1, this.tab_2], this.drawTab, this.tab);
    this.updatePage(part);
    // what has changed may be told after the answer
    this.listen(MsgHead.DseAllIncanterInfo, this.draw);
    this.listen(MsgHead.DseUpdateIncanterInfo, this.draw);
    this.listen(MsgHead.DseUserInfo, this.draw);
  }

  private explain(icon: Node, currency: number): void {
    const drop = Drop.getDropItem(DropType.Currency, currency);
    TipManager.RegisterTips(icon, drop, TipManager.Type.DROP_DATA, TipManager.Position.BOTTOM_RIGHT);
    // Hands over the removal of the tip, so that it is undone together with what the dialog owns.
    this.own(() => TipManager.UnRegisterTips(icon), icon);
  }

  /**
   * Moves by a step and redraws; a step of 0 only redraws. A target outside the range is ignored
   * without a word.
   */
  private updatePage(step: number): void {
    const target = this.part + step;
    if (target >= 0 && target < Incanter.INCANTER_SPIRIT_MAX_NUMBER) {
      // Places count from 0, so a limit of 3 opens 0 to 2. A step to 3 keeps the place and tells
      // that it is locked.
      if (target < (this.spirit?.data.incanterlimit ?? 0)) this.part = target;
      else floatText(text("incanter.positionNotUnlocked"));
    }
    for (let page = 0; page < Incanter.INCANTER_SPIRIT_MAX_NUMBER; page++) {
      const mark = this.getPart(`page_${page}`);
      if (mark) mark.visible = page === this.part;
    }
    this.leftBtn.visible = this.part > 0;
    // Depends on the number of places and not on the unlocked ones, so the arrow can still lead to
    // the message about a locked place.
    this.rightBtn.visible = this.part < Incanter.INCANTER_SPIRIT_MAX_NUMBER - 1;
    this.draw();
  }

  private draw(): void {
    const { spirit } = this;
    if (!spirit) return;
    // The array is indexed by place and has undefined where nothing is worn.
    const incanter = Incanter.getSpiritIncanterData(spirit.data.tid)[this.part];
    this.incanter = incanter;
    for (const part of [this.onWho, this.changeGroup, this.itemComp, this.startNumber, this.lianhuaNumber]) {
      part.visible = !!incanter;
    }
    this.menuGroup.visible = !!incanter;
    this.onBtn.visible = !incanter;
    // The dots are set on each draw, also for an empty place, so those of the place shown before
    // don't linger.
    Dot.SetDotState(DotKind.Function, enumClient.incaterLevelup, !!incanter && Incanter.incanterIsLevelup(incanter));
    Dot.SetDotState(DotKind.Function, enumClient.incaterRefining, !!incanter && Incanter.incanterIsRefining(incanter));
    if (incanter) {
      refreshIncanterComp(incanter, this.itemComp);
      this.incanterNameTxt.text = Incanter.getIncanterConfig(incanter.data.tid).config?.name_l ?? "";
      this.whoTxt.runs = Spirits.getSpiritCompoundName(spirit.config.data.Name_l, 0, spirit.config.curQuality);
      this.startNumber.text = levelLine(incanter.data.tid, incanter.data.level);
      this.lianhuaNumber.text = refineLine(incanter);
    } else this.incanterNameTxt.text = text("friend.zanwu");
    // Redraws the open tab with the new incanter, or hides its group when there is none.
    this.showTab(this.tab);
    showLevelGuide(this);
  }

  private drawTab(tab: number): void {
    // Remembered so that later draws, and the next opening, come back to this tab.
    this.tab = tab;
    const { incanter } = this;
    for (const [place, part] of [this.buffGroup, this.qianghua, this.lianhua].entries()) {
      part.visible = !!incanter && place === tab;
    }
    if (!incanter) return;
    if (tab === 0) this.drawInfo(incanter);
    else if (tab === 1) this.drawLevel(incanter);
    else this.drawRefinement(incanter);
  }

  private drawInfo(incanter: IncanterData): void {
    const { tid, level, remouldlevel } = incanter.data;
    const bundle = Incanter.getIncanterConfig(tid);
    // -1 stands for no cap of its own, and a missing type entry is treated alike. Level 12 reads
    // "12/40" with a cap of 40 and just 12 without.
    const cap = bundle.typeCfg?.levelMax ?? -1;
    this.incanterLevel.text = text("incanter.level", cap === -1 ? level : `${level}/${cap}`);
    this.normalBuff.text = levelLine(tid, level);
    this.lianhuaLevel.text = text("incanter.refiningLevel", remouldlevel);
    this.lianhuaBuff.text = refineLine(incanter);
    this.fourSuitBuff.runs = fourSuitLine(bundle);
    this.eightSuitBuff.runs = eightSuitLine(bundle);
    // The places without an incanter are dropped before counting the suit.
    const worn = Incanter.getSpiritIncanterData(this.spirit?.data.tid ?? 0).filter((one) => one !== undefined);
    // Counts the worn ones of this incanter's suit, itself included. With 5 of them the line for
    // four is active and the one for eight is not.
    const { length } = Incanter.getIncanterArrayBySuit(worn, bundle.config?.suit);
    const tellActive = (label: Label, needed: number) => {
      label.text = text(length >= needed ? "user.activate1" : "user.activate2");
    };
    tellActive(this.fourSuit, 4);
    tellActive(this.eightSuit, 8);
  }

  private drawLevel({ data: { tid, level } }: IncanterData): void {
    const bundle = Incanter.getIncanterConfig(tid);
    const { config, typeCfg } = bundle;
    if (!config || !typeCfg) return;
    this.userGoldTxt.text = String(User.User().currency.incanter_exp);
    // -1 is handled apart because it would win the minimum. With a general maximum of 100, a type
    // cap of 60 gives 60, and -1 gives 100.
    const cap = typeCfg.levelMax === -1 ? Incanter.getLevelMax() : Math.min(Incanter.getLevelMax(), typeCfg.levelMax);
    this.levelTxt.text = text("incanter.level", `${level}/${cap}`);
    this.buffTxt.text = levelLine(tid, level);
    const next = levelValue(bundle, level + 1);
    // Shows the difference, not the new value: 120 now and 130 next give 10. It is kept from
    // falling below 0 when there is no higher value.
    const gain = Math.max(next - levelValue(bundle, level), 0);
    this.addBuffTxt.visible = next > 0;
    this.addBuffTxt.text = `+${Spirits.getCommonBuffDepict(config.levelBuffId, gain)[1]}`;
    // Both prices start from the current level, for one step and for five.
    this.oneLevelGoldTxt.text = String(Incanter.getLevelUpExp(level, config.exp, 1));
    this.fiveLevelGoldTxt.text = String(Incanter.getLevelUpExp(level, config.exp, 5));
  }

  private drawRefinement(incanter: IncanterData): void {
    const { tid, remouldlevel } = incanter.data;
    const { config, typeCfg, colorCfg } = Incanter.getIncanterConfig(tid);
    if (!config || !typeCfg || !colorCfg) return;
    const { incanter_remould: owned } = User.User().currency;
    const limit = colorCfg.limitLevel;
    const isHighest = remouldlevel >= limit;
    this.userGoldTxt1.text = String(owned);
    this.refiningLevelTxt.text = text("incanter.refiningLevel", `${remouldlevel}/${limit}`);
    this.refiningBuffTxt.text = refineLine(incanter);
    this.jiantou.visible = this.costGroup.visible = this.lianhuaBtn.visible = !isHighest;
    // An invisible part still takes up room in a layout, so the arrow is taken out of it as well.
    this.jiantou.includeInLayout = !isHighest;
    this.limitTxt1.visible = this.limitTxt2.visible = isHighest;
    if (isHighest) {
      // At the limit there is no next step, so the method returns before it reads the cost and
      // value tables.
      this.addRefiningBuffTxt.runs = [{ text: text("incanter.upMax"), color: TOO_MUCH }];
      this.limitTxt1.text = text("incanter.limitLable", text(`incanter.l${config.quality}`), limit);
      return;
    }
    // The entry at the current refinement level belongs to the next step: at level 2, index 2
    // holds the price of reaching 3.
    const cost = typeCfg.remouldCostPoint[remouldlevel];
    const value = Spirits.getCommonBuffDepict(typeCfg.remouldType, typeCfg.remouldValue[remouldlevel])[1];
    this.addRefiningBuffTxt.text = `+${value}`;
    this.needGoldTxt.text = String(cost);
    // Exactly enough still counts as affordable.
    this.needGoldTxt.color = owned >= cost ? INK : TOO_MUCH;
  }

  private develop(action: IncanterDevelop, param: number): void {
    const id = this.incanter?.data.oid;
    if (!id) return;
    send(MsgHead.DceIncanterDevelop, { id, action, param });
  }

  private developed({ res, action }: DseIncanterDevelop): void {
    if (res) {
      floatError(res, MsgHead.DseIncanterDevelop, action);
      return;
    }
    // A step of 0 redraws the current place before the effect plays over it.
    this.updatePage(0);
    const isLevel = action === IncanterDevelop.LevelUp;
    const flash = isLevel ? this.levelFlash : this.refineFlash;
    flash.visible = true;
    // The effect is visible only while it plays; its end hides it again.
    flash.playOnce(isLevel ? "sucess" : "normal", () => {
      flash.visible = false;
    });
  }

  private choose(): void {
    const { spirit, part, incanter } = this;
    if (!spirit) return;
    // The callback closes this dialog. If an incanter was worn here before, the selection is
    // released too.
    chooseIncanter({ spirit, part }, incanter, () => {
      this.Release();
      if (incanter) Game.Module.Get(IncanterSelection).Release();
    });
  }

  private takeOff(): void {
    const { spirit, part, incanter } = this;
    if (!spirit || !incanter) return;
    const { oid } = incanter.data;
    // Names the spirit by its position and the place by part. The dialog closes without waiting
    // for the answer.
    send(MsgHead.DceIncanterGearUp, { type: IncanterGearUp.TakeOff, pos: spirit.pos, oid, part });
    this.Release();
  }

  override OnRelease(): void {
    super.OnRelease();
    // Drops the references to the spirit and the incanter; the tab is left as it is.
    this.spirit = this.incanter = undefined;
    this.part = 0;
  }
}
