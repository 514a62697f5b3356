/*
 * Shows the equipment worn at one position of the line-up, a slot at a time, with tabs for
 * information, enhancement, refinement and the set. Taps change the slot or tab, or send a
 * request. Its answer, or a message with new records, leads to a fresh drawing from what Equip
 * holds. Drawing reads the worn pieces again, and requests take their piece from that list, so
 * they concern what was last drawn. One effect plays at a time, and a full drawing ends it, so an
 * effect has to start after the drawing.
 */
import { type Group, registered } from "#engine";
import { DragonBones, skinned } from "#framework";
import {
  CfgHead,
  type DseEquipmentEnhance,
  type DseEquipmentGearUp,
  type DseEquipmentRefine,
  type EquipPos,
  MsgHead,
} from "#protocol";
import { BagRefusal } from "#protocol/requests/bag";
import { Notice, Refusal } from "#protocol/requests/common";
import { EquipmentRefusal } from "#protocol/requests/equipment";
import { Gate } from "#protocol/requests/options";
import { Currency, Drop, DropType, Equip, Spirits } from "#rules";
import type { EquipPiece } from "#rules/equipment/owned";
import { floatError, floatText, Game, openPanel, send, text } from "#runtime";
import { guideClosed, guideOpened, levelGuide, sendGuided, showLevelGuide, TopDialog } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { type Shown, showEnhancement, showInfo, showRefinement, showSet } from "./tabs";

/**
 * Tabs count from 0, so this is the third button. It is the one tab behind a gate.
 */
const REFINE_TAB = 2;

/** The clips of an enhancement, by the levels that it has brought. */
const HAMMER = ["", "sucess", "sucess_two", "sucess_three", "sucess_four", "five"];

/** The equipment of a position of the line-up, slot by slot. Its data is the position, its panel type the slot. */
@registered("game.ui.equip.EquipPanelUI")
export class EquipPanelUI extends skinned(TopDialog, "ui_equip") {
  declare data: number;
  /**
   * Runs from 1 to 4, while the marks and the slot reasons are indexed from 0.
   */
  private slot = 1;
  private tab = 0;
  private worn: EquipPiece[] = [];
  /**
   * Ends the effect that is playing and clears itself; undefined while none plays.
   */
  private endEffect: (() => void) | undefined;

  private get pos(): number {
    return this.data;
  }

  /**
   * Undefined for an empty slot. It searches the list of the last drawing, so a change of slot has
   * to be followed by a drawing.
   */
  private get piece(): EquipPiece | undefined {
    return this.worn.find(({ equipPos }) => equipPos === this.slot);
  }

  override OnLoad(): void {
    super.OnLoad();
    // Without a panel type the first slot is shown.
    this.slot = this.wantedTab || 1;
    // A refused tap goes back to the tab that is still shown: this.tab changes in showTab alone,
    // so here it holds the former one.
    const choose = this.tabButtons([this.caidan1, this.caidan2, this.caidan3, this.caidan4], (tab) => {
      if (tab === REFINE_TAB && !GetEnterDetailByID(Gate.Refinement)) choose(this.tab);
      else this.showTab(tab);
    });
    // The slots go round: left of 1 is 0, which falls through to 4; right of 4 is 4 % 4 + 1 = 1.
    this.onTap(this.leftBtn, () => this.showSlot(this.slot - 1 || 4));
    this.onTap(this.rightBtn, () => this.showSlot((this.slot % 4) + 1));
    this.onTap(this.xxBtn, this.takeOff);
    for (const button of [this.ghBtn, this.ghBtn0]) this.onTap(button, this.replace);
    this.onTap(this.confirmBtn0, () => this.enhance(1));
    this.onTap(this.confirmBtn, () => this.enhance(5));
    this.onTap(this.confirmBtn2, this.refine);
    this.listen(MsgHead.DseEquipmentGearUp, this.changed);
    this.listen(MsgHead.DseEquipmentEnhance, this.enhanced);
    this.listen(MsgHead.DseEquipmentRefine, this.refined);
    // what has changed may be told after the answer, and a new login brings new records
    this.drawOn(this.drawQuietly, MsgHead.DseAllEquipmentInfo, MsgHead.DseUpdateEquipmentInfo, MsgHead.DseUserInfo);
    guideOpened(this);
    showLevelGuide(this);
  }

  override OnRelease(): void {
    guideClosed(this);
    super.OnRelease();
  }

  private showSlot(slot: number): void {
    this.slot = slot;
    this.draw();
  }

  private showTab(tab: number): void {
    this.tab = tab;
    this.draw();
    if (tab === 1) guideOpened(this);
    if (tab === REFINE_TAB) showLevelGuide(this);
  }

  /**
   * For taps and answers, where an effect of the former state must not go on. Record messages use
   * drawQuietly, as they may arrive while the effect of an answer plays.
   */
  private draw(): void {
    this.endEffect?.();
    this.drawQuietly();
  }

  /** An effect that is playing goes on. */
  private drawQuietly(): void {
    this.worn = Equip.getEquipbypos(this.pos);
    for (const [place, mark] of [this.bright1, this.bright2, this.bright3, this.bright4].entries()) {
      mark.visible = place + 1 === this.slot;
    }
    this.imgtitle.source = `assets/ui/equip/ui_equip_buwei${this.slot}.png`;
    const { piece } = this;
    const row = piece && Game.ConfigData.getValue(CfgHead.equipment, piece.tid);
    // Needs both the piece and its table row; a piece whose id has no row is drawn like an empty
    // slot.
    const shown = piece && row && { piece, row, worn: this.worn };
    this.menu.visible = !!shown;
    this.no_equipment.visible = !shown;
    for (const [tab, group] of [this.xinxi, this.qianghua, this.lianhua, this.taozhuang].entries()) {
      group.visible = !!shown && tab === this.tab;
    }
    this.gearButtons.visible = !!shown && this.tab === 0;
    this.showPiece(shown);
    if (shown) {
      showInfo(this, shown);
      showEnhancement(this, shown);
      showRefinement(this, shown);
      showSet(this, shown);
    }
    // Outside the condition above, so an empty slot gets its marks too.
    const { wear, strengthen } = Equip.getSlotReasons(this.pos)[this.slot - 1];
    this.gengHuanRed.visible = this.gengHuanRed0.visible = wear;
    this.qiangHuaDot.visible = strengthen;
  }

  /**
   * Writes the texts of an empty slot first and then replaces them, so nothing of the former piece
   * stays when it returns early.
   */
  private showPiece(shown: Shown | undefined): void {
    for (const part of [this.reproduction, this.alternative, this.quality_box]) part.visible = !!shown;
    this.lianhua1.visible = !!shown?.piece.refineLevle;
    this.labelMessage45.text = shown ? `Lv.${shown.piece.enhanceLevel}` : "";
    this.labelMessage68.text = shown?.piece.refineLevle ? `+${shown.piece.refineLevle}` : "";
    this.labelMessage1.text = text("equip.null");
    this.labelMessage2.text = "";
    this.labelMessage3.text = text("equip.zanwu");
    if (!shown) return;
    const { nameTextFlow, iconImgUrl, quality } = Equip.getEquipData(shown.piece);
    const { Quality, desc_l } = shown.row;
    this.alternative.source = iconImgUrl;
    this.quality_box.source = `assets/frames/item_frame_${Quality}.png`;
    this.reproduction.source = `assets/frames/item_${Quality}.png`;
    this.labelMessage1.runs = nameTextFlow;
    this.labelMessage68.color = Spirits.getSpiritNameColor(quality);
    const wearer = Equip.getWearer(this.pos);
    if (wearer) this.labelMessage2.runs = [{ text: text("equip.equipInsede") }, wearer];
    this.labelMessage3.text = desc_l;
  }

  private takeOff(): void {
    // Position 0 stands for nobody: it takes the piece off, and the answer is told apart by the
    // same 0.
    send(MsgHead.DceEquipmentGearUp, { oid: this.piece?.oid, pos: 0 });
  }

  /**
   * Only a piece taken off closes the panel; after a refusal or a piece put on it stays open.
   */
  private changed({ code, pos }: DseEquipmentGearUp): void {
    if (code) floatError(code);
    else {
      floatError(pos ? Notice.Dressed : Notice.Undressed);
      if (!pos) this.Release();
    }
  }

  private replace(): void {
    openPanel("game.ui.equip.EquipPanelListUI", { data: this.pos, panelType: [this.slot as EquipPos] });
    this.Release();
  }

  private enhance(times: number): void {
    this.endEffect?.();
    sendGuided(this, MsgHead.DceEquipmentEnhance, { oid: this.piece?.oid, times });
  }

  /**
   * The answer lists the levels that each try brought: [1, 1, 2] plays "sucess" twice, then
   * "sucess_two". A 0 gives the empty name, which the filter drops. The drawing comes first
   * because it ends any effect, and would end this one too.
   */
  private enhanced({ code, enhancelevel }: DseEquipmentEnhance): void {
    this.draw();
    if (code === 0) {
      this.play("ui_equip_strengthening", enhancelevel.map((levels) => HAMMER[levels]).filter(Boolean), this.zuhe);
    } else if (code === EquipmentRefusal.LevelCap) floatError(Notice.EnhancingCap);
    else if (code === BagRefusal.NotEnough) floatError(Refusal.NoGold);
    else if (code === Refusal.VipTooLow) floatText(text("equip.vipqianghua"));
    else floatError(code);
  }

  private refine(): void {
    send(MsgHead.DceEquipmentRefine, { oid: this.piece?.oid, times: 1 });
    levelGuide()?.setCover(false);
  }

  /**
   * A failed refinement is a result with a clip of its own, not a refusal. The points change at
   * once, while the rest is drawn when the clip is over, so the outcome is not given away early.
   */
  private refined({ code, times, success_time }: DseEquipmentRefine): void {
    this.labelMessage26.text = String(Equip.getRefinePoints());
    const hasFailed = code === EquipmentRefusal.RefiningFailed;
    if (code === 0 || hasFailed) {
      // In a series of five, success_time is the try that succeeded: 3 tells of two failures
      // before it, 1 tells nothing.
      if (times === 5 && hasFailed) floatError(code);
      else if (times === 5 && success_time > 1) floatText(text("equip.refinedAfter", success_time - 1));
      this.play("ui_equip_refining", [hasFailed ? "fail" : "successful"], this.effectLayer, () => this.draw());
      return;
    }
    this.draw();
    // Reaching the highest refinement gets no message; the drawing above already shows it.
    if (code === Refusal.VipTooLow) floatText(text("equip.vipRefine"));
    else if (code !== EquipmentRefusal.HighestRefinement) {
      const points = Drop.getDropItem(DropType.Currency, Currency.RefinePoints);
      floatError(code, undefined, undefined, points.name);
    }
  }

  /** Plays clips one after the other in the middle of a group. The next one takes the place of those still playing. */
  private play(animation: string, clips: string[], place: Group, done?: () => void): void {
    this.endEffect?.();
    const player = place.addChild(new DragonBones());
    const end = this.own(() => player.destroy());
    this.endEffect = () => {
      // Cleared before the player is destroyed, so a second call finds nothing to end.
      this.endEffect = undefined;
      end();
    };
    const next = () => {
      // Empties the array it was given, so callers pass a fresh one. Two clips make three calls:
      // two play, the third ends the effect.
      const clip = clips.shift();
      if (clip) player.play(clip, 1);
      else {
        // Reached only when the clips run out. An effect that is ended from elsewhere never calls
        // done.
        this.endEffect?.();
        done?.();
      }
    };
    player.addLoopCompleteEvent(next);
    // The first clip waits for the animation to load; each later one follows from the loop event.
    player.Load(animation, 1, () => {
      player.position.set(place.width / 2, place.height / 2);
      next();
    });
  }
}
