/*
 * Shows what one spirit wears, place by place, and sends requests to change it. setCurSpirits
 * chooses the spirit, draw rebuilds the whole view from the rules' data, and server messages call
 * draw again, so no change is shown before the server has answered. The same part serves other
 * players' spirits, with isOwn deciding which data is read and what a tap may do. Nothing is drawn
 * or sent while curSpirit is null.
 */
import { type Component, type Image, registered } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { HTMLParser, ObjectState, skinned } from "#framework";
import { type DseIncanterGearUp, MsgHead } from "#protocol";
import { IncanterGearUp } from "#protocol/requests/incanters";
import { Incanter, type IncanterData, type SpiritData, Spirits } from "#rules";
import { floatError, floatText, Game, openPanel, send, text } from "#runtime";
import { enumClient } from "#runtime/system/game-dot";
import { Dot, DotKind, showLevelGuide, toggle } from "#uikit";
import { SpiritMainBasePart } from "../spirit-main-base-part";
import { IncanterSelection } from "./incanter-selection";
import { buffLine, clearIncanterComp, IconStyle, refreshIncanterComp } from "./incanter-utils";
import { chooseIncanter } from "./wear";

type SlotView = Component & SkinParts["incanter_slot"];

const OWN = 1;
/** The width of the compass, and how far its halves fly apart. */
const COMPASS = 674;
const APART = 50;

/** What the chosen spirit's place in the line-up wears. Other players' incanters are only looked at. */
@registered("game.ui.incanter.SpiritsIncanterPart")
export class SpiritsIncanterPart extends skinned(SpiritMainBasePart, "ui_incanter_main") {
  private curSpirit: SpiritData | null = null;
  /**
   * Indexed by place, like views. An empty place has no entry, so the length does not tell how
   * much is worn.
   */
  private slots: Incanter.IncanterSlots = [];

  private get isOwn(): boolean {
    return this.dataSource === OWN;
  }

  /**
   * Looked up by name on each read: place 0 is item_0, and so on, one for each incanter type.
   */
  private get views(): SlotView[] {
    return Incanter.getTypeAllArray().map((_, part) => this.getPart(`item_${part}`) as SlotView);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.state = this.isOwn ? "own" : "other";
    for (const [part, view] of this.views.entries()) {
      view.touchChildren = false;
      this.onTap(view, () => this.tapSlot(part));
    }
    this.onTap(this.reviewBtn, () => openPanel("game.ui.incanter.IncanterSuitReview"));
    this.onTap(this.getBtn, () => {
      openPanel("game.ui.incanter.IncanterTownMain", { panelType: [0] });
      Game.Module.GetModule("game.ui.spiritsSystem.SpiritsMain").Release();
    });
    this.onTap(this.allUpBtn, () => this.gearUp(IncanterGearUp.Fill));
    this.onTap(this.allDownBtn, () => this.gearUp(IncanterGearUp.TakeAllOff));
    this.listen(MsgHead.DseIncanterGearUp, this.gearedUp);
    this.listen(MsgHead.DseAllIncanterInfo, this.draw);
    this.listen(MsgHead.DseUpdateIncanterInfo, this.draw);
    this.listen(MsgHead.DseUserInfo, this.draw);
    // Comes after the listeners, because it may send a request whose answer gearedUp handles.
    this.setCurSpirits(this.data);
    showLevelGuide(this);
  }

  override setCurSpirits({ tid }: { tid: number }): void {
    const spirit = this.isOwn ? Spirits.getSpiritDataByTid(tid) : Spirits.getOtherSpiritDataByTid(tid);
    if (!spirit) return;
    // The place counts as well as the spirit, because requests are addressed by pos. Without this
    // test each answer would set off another request. With no spirit yet, the comparison is true.
    const isAnother = tid !== this.curSpirit?.data.tid || spirit.pos !== this.curSpirit.pos;
    this.curSpirit = spirit;
    this.draw();
    // the line-up shows the same spirit again after each answer, also after the one to this request
    if (!isAnother) return;
    if (this.isOwn) this.gearUp(IncanterGearUp.Show);
    this.flyApart(this.leftImg, 0, -APART);
    this.flyApart(this.rightImg, COMPASS, APART);
  }

  /**
   * The left half runs from 0 to -50 and back, the right one from 674 to 724 and back. Setting x
   * first keeps a half that was caught in mid-flight from starting out of place.
   */
  private flyApart(half: Image, x: number, distance: number): void {
    half.x = x;
    this.tween<Image>(half, { override: true })
      .to({ x: x + distance }, 150)
      .to({ x }, 50);
  }

  private gearUp(type: IncanterGearUp): void {
    if (this.curSpirit) send(MsgHead.DceIncanterGearUp, { type, pos: this.curSpirit.pos });
  }

  private gearedUp({ res, type }: DseIncanterGearUp): void {
    // A non-zero res is an error code. The view stays as it is, and an open chooser stays open for
    // another try.
    if (res) {
      floatError(res, MsgHead.DseIncanterGearUp, type);
      return;
    }
    this.draw();
    // the server also answers that a spirit is looked at
    const chooser = Game.Module.Get(IncanterSelection);
    // IncanterSelection does not close itself on confirming, so it is closed here once the change
    // has gone through. One still in its initial state is left alone.
    if (type !== IncanterGearUp.Show && chooser.State !== ObjectState.Initial) chooser.Release();
  }

  private draw(): void {
    const spirit = this.curSpirit;
    if (!spirit) return;
    const { tid } = spirit.data;
    this.slots = this.isOwn ? Incanter.getSpiritIncanterData(tid) : Incanter.getOtherSpiritIncanterData(tid);
    // Asked once for the spirit, since the answer is the same for all its empty places.
    const canWearMore = this.isOwn && Incanter.repointIncanterOn(spirit);
    const places = Incanter.getIncanterPosDataArray(spirit);
    for (const [part, view] of this.views.entries()) {
      const { active, activeLevel } = places[part];
      // A locked place counts as empty whatever the data holds. So exactly one of the three groups
      // below is visible: worn, empty or locked.
      const worn = active ? this.slots[part] : undefined;
      if (worn) refreshIncanterComp(worn, view, IconStyle.Slot);
      view.normalGroup.visible = !!worn;
      view.noIncanterGroup.visible = active && !worn;
      view.lockGroup.visible = !active;
      view.locklevel.text = text("incanter.activeLevel", activeLevel);
      // A worn incanter is judged by itself, an empty place by whether the spirit can wear more.
      // Both are false for other players' spirits.
      view.redpoint.visible = worn ? this.isOwn && Incanter.redpointIncanter(worn) : active && canWearMore;
    }
    this.spiritHead.source = spirit.config.circleIcon ?? null;
    const isBare = !this.slots.some((incanter) => incanter);
    // The dot is for a spirit of the player's that wears nothing at all while free incanters
    // exist. One worn piece is enough to put it out.
    const isDue = this.isOwn && isBare && Incanter.getFreeSortIncanterArray().length > 0;
    Dot.SetDotState(DotKind.Function, enumClient.incanterOn, isDue);
    this.drawSuits(Incanter.getSpiritIncanterArray(tid, !this.isOwn));
  }

  /** Four of a suit bring a bonus, all eight another one. */
  private drawSuits(suits: IncanterData[][]): void {
    // Each group holds the worn pieces of one suit and has at least one. With eight places, 4 and
    // 4 give two lines, 8 of one suit gives two, 5 and 3 give one, so two labels are enough.
    const lines = suits.flatMap((worn) => {
      const { suitConfig } = Incanter.getIncanterConfig(worn[0].data.tid);
      if (!suitConfig || worn.length < 4) return [];
      const { suitName_l, fourBuffType, fourBuffNumber, eightBuffDes_l } = suitConfig;
      const four = text("incanter.suitFour", suitName_l, buffLine(fourBuffType, fourBuffNumber));
      return worn.length < 8 ? [four] : [four, text("incanter.suitEight", suitName_l, eightBuffDes_l)];
    });
    for (const [place, label] of [this.suitbuff1, this.suitbuff2].entries()) {
      // A label without a line gets an empty text and is switched off, so nothing stays from the
      // spirit before.
      label.runs = HTMLParser.parse(lines[place] ?? "");
      toggle(label, place < lines.length);
    }
    toggle(this.noneTxt, !lines.length);
  }

  private tapSlot(part: number): void {
    const spirit = this.curSpirit;
    const worn = this.slots[part];
    if (!spirit) return;
    if (!this.isOwn) {
      // Only the tid is passed, so the tip shows the incanter as it is at first, without the other
      // player's levels.
      if (worn) openPanel("game.ui.incanter.IncanterTip", { data: [worn.data.tid] });
      return;
    }
    // The order of the cases matters: a locked place only tells its level, a worn one opens its
    // panel, and just an open, empty one leads to a choice.
    const { active, activeLevel } = Incanter.getIncanterPosDataArray(spirit)[part];
    if (!active) floatText(text("incanter.activeLevel", activeLevel));
    else if (worn) openPanel("game.ui.incanter.IncanterOnMain", { data: [spirit.data.tid, part] });
    else chooseIncanter({ spirit, part });
  }

  override OnRelease(): void {
    super.OnRelease();
    // The next spirit then counts as another one even if it is the same, and a late message draws
    // nothing.
    this.curSpirit = null;
    // The parts are touched only once the panel has been initialised.
    if (!this.isInit) return;
    for (const view of this.views) clearIncanterComp(view);
    this.spiritHead.source = null;
  }
}
