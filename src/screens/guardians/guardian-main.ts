/*
 * Shows the row of guardians, draws the chosen one in detail and offers what can be done with it:
 * combine its pieces, let it walk along, or go on to its stars. The chosen id is the state that
 * the rest hangs on. A tap on a head or news from the server leads to draw, which settles that id
 * anew and then redraws the row and the details. The combine request keeps the id it was sent
 * with, because the choice may change before the answer.
 */
import { registered, UIEvent } from "#engine";
import { skinned } from "#framework";
import { MsgHead } from "#protocol";
import { GuardianDevelop } from "#protocol/requests/guardians";
import { Gate } from "#protocol/requests/options";
import { DropType, Guardian } from "#rules";
import { floatText, openPanel, refused, send, text } from "#runtime";
import { CommonTop, EffectPlayer, FullPanel, levelGuide, showLevelGuide, TopCommonId } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { GuardianHeadItem, type HeadEntry, hasAllPieces, piecesOf } from "./guardian-head-item";
import { canRiseStar } from "./star-cost";
import { drawStars } from "./stars";

/** So many heads stand side by side without scrolling, one a step. */
const HEADS_SEEN = 4;
const STEP = 130;

/**
 * LIT is for values that count now and DARK for those that don't; BESIDE marks the halo of the
 * active guardian in use.
 */
const LIT = 0x753ca0;
const DARK = 0x818181;
const BESIDE = 0x2f7d1c;

/** The guardians: who they are, who walks beside the player, and how far the others are. */
@registered("game.ui.guardian.GuardianMain")
export class GuardianMain extends skinned(FullPanel, "ui_guardian_main") {
  private chosenId = 0;
  private model: EffectPlayer | null = null;
  private celebration!: EffectPlayer;

  /**
   * Without super.Load the panel doesn't come up, so a closed gate ends the opening here.
   */
  override Load(): void {
    if (GetEnterDetailByID(Gate.Guardians)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.GUARDIAN);
    // Forgets the choice of an earlier opening, so that draw falls back to the guardian in use.
    this.chosenId = 0;
    this.celebration = new EffectPlayer(this, this.getEffect, "ui_effect_guardian_get");
    this.celebration.position.set(this.getEffect.width / 2, this.getEffect.height / 2);
    this.listRows(this.itemGroup, GuardianHeadItem, {}, ({ guardian }) => this.choose(guardian.id));
    // Both arrows wait for the first change of the scroller; scrolled then decides by the
    // position.
    this.leftBtn.visible = this.rightBtn.visible = false;
    this.listenTo(this.itemScroller, UIEvent.Change, this.scrolled);
    this.onTap(this.leftBtn, () => this.scroll(-STEP));
    this.onTap(this.rightBtn, () => this.scroll(STEP));
    this.onTap(this.fightBtn, this.askToWalkAlong);
    this.onTap(this.addStarBtn, () => openPanel("game.ui.guardian.GuardianUpstarMain", { data: [this.chosenId] }));
    for (const way of [this.addBtn, this.waitImg]) this.onTap(way, this.showSources);
    this.onTap(this.getEffect, this.combine);
    this.drawOn(this.draw, MsgHead.DseAllGuardianInfo, MsgHead.DseGuardianDevelop, MsgHead.DseItemChange);
    // The row has just been filled, and maxScrollH is right only after the layout has caught up.
    this.itemScroller.validateNow();
    // Keeps the head before the chosen one in view: place 3 scrolls to 130 * 2 = 260, or to the
    // end of the row if that comes sooner.
    this.itemScroller.scrollH = Math.min(this.itemScroller.maxScrollH, STEP * (this.place - 1));
    showLevelGuide(this);
  }

  /** Of the chosen one in the row of heads. */
  private get place(): number {
    // Counted from 0, and -1 if the chosen id isn't in the list.
    return Guardian.getGuardianDataArray().findIndex(({ id }) => id === this.chosenId);
  }

  private choose(id: number): void {
    this.chosenId = id;
    this.draw();
  }

  private draw(): void {
    const guardians = Guardian.getGuardianDataArray();
    // The player's choice holds while it is listed, then comes the one in use, then the first. An
    // empty list leaves the panel as it is.
    const chosen =
      guardians.find(({ id }) => id === this.chosenId) ?? guardians.find(({ isUse }) => isUse) ?? guardians[0];
    if (!chosen) return;
    this.chosenId = chosen.id;
    // Taken before the row gets new items and put back afterwards, so that a redraw doesn't move
    // the heads under the player's finger.
    const { scrollH } = this.itemScroller;
    this.itemScroller.horizontal = guardians.length > HEADS_SEEN ? "auto" : "off";
    this.itemGroup.items = guardians.map((guardian): HeadEntry => ({ guardian, chosen: guardian === chosen }));
    this.itemScroller.scrollH = scrollH;
    this.drawChosen(chosen);
  }

  private drawChosen(guardian: Guardian.GuardianData): void {
    const { config, data, isActive, isUse } = guardian;
    const { star } = data;
    // The tables are read at the star number itself, and not in their own order: 3 is for hp, 1
    // for attack, 2 for defence.
    this.hpTxt.text = `+${guardian.growth_3[star]}`;
    this.attTxt.text = `+${guardian.growth_1[star]}`;
    this.defTxt.text = `+${guardian.growth_2[star]}`;
    this.fiveBuffTxt.text = Guardian.getStar5(guardian);
    this.tenBuffTxt.text = Guardian.getStar10(guardian);
    this.circleBuffTxt.text = text("guardian.circleBuffTxt") + Guardian.getHalo(guardian);
    this.nameTxt.text = config.Name_l;
    this.bgImg.source = guardian.bgUrl;
    for (const label of [this.hpTxt, this.attTxt, this.defTxt]) label.color = isActive ? LIT : DARK;
    // An active guardian with 9 stars lights this bonus but not the next; an inactive one lights
    // neither.
    this.fiveBuffTxt.color = isActive && star >= 5 ? LIT : DARK;
    this.tenBuffTxt.color = isActive && star >= 10 ? LIT : DARK;
    this.circleBuffTxt.color = isActive && isUse ? BESIDE : DARK;
    drawStars(this, star);

    // One of the three groups shows at a time: active gives the normal one, otherwise 30 of 30
    // pieces give canGetGroup and 29 give waitGetGroup. getEffect goes with canGetGroup, as it is
    // what the player taps to combine.
    const canCombine = !isActive && hasAllPieces(guardian);
    this.normalGroup.visible = isActive;
    this.canGetGroup.visible = this.getEffect.visible = canCombine;
    this.waitGetGroup.visible = !isActive && !canCombine;
    this.fightBtn.visible = !isUse;
    this.haveFightBtn.visible = isUse;
    this.redpoint.visible = canRiseStar(guardian);
    if (canCombine) this.celebration.playLoop("01");
    const pieces = piecesOf(guardian);
    this.progressTxt.text = `${pieces}/${config.PieceNum}`;
    // Capped, since 45 pieces of 30 would otherwise make the bar 150 percent wide.
    this.progressImg.percentWidth = Math.min(100, (100 * pieces) / config.PieceNum);
    this.drawFigure(guardian);
  }

  /** Those who are here move; of the others there is a shadow. */
  private drawFigure({ isActive, config, modelUrl }: Guardian.GuardianData): void {
    // A figure that still fits is kept, so a redraw after news about items doesn't start its
    // movement again. It goes when another figure is due or when the chosen guardian isn't active.
    if (this.model && (!isActive || this.model.resName !== config.showNext)) {
      this.model.Release();
      this.model = null;
    }
    if (isActive && !this.model) {
      this.model = new EffectPlayer(this, this.modelGroup, config.showNext);
      this.model.playLoop("standby");
    }
    for (const picture of [this.modelImg, this.blackImg]) {
      picture.source = isActive ? null : modelUrl;
      picture.visible = !isActive;
    }
  }

  private scroll(distance: number): void {
    const { itemScroller } = this;
    const target = itemScroller.scrollH + distance;
    // Held between both ends. From 300 with a maximum of 390, a step of 130 aims at 430 and stops
    // at 390; such a cut step gets 100 instead of 200.
    const end = Math.max(0, Math.min(target, itemScroller.maxScrollH));
    this.tween(itemScroller, { override: true }).to({ scrollH: end }, end === target ? 200 : 100);
  }

  private scrolled(): void {
    const { scrollH, maxScrollH } = this.itemScroller;
    this.leftBtn.visible = scrollH > 0;
    this.rightBtn.visible = scrollH < maxScrollH;
  }

  private showSources(): void {
    openPanel("game.ui.guardian.GetGuardianDebrisMain", { data: [this.chosenId] });
    levelGuide()?.setCover(false);
  }

  private combine(): void {
    // The id is fixed here: another head may be chosen before the answer, and the answer may not
    // name the guardian.
    const request = { type: DropType.GuardianPiece, id: [this.chosenId] };
    send(MsgHead.DceCombineDebris, request, ({ code }) => {
      if (!refused(code, MsgHead.DseCombineDebris, request.type)) this.welcome(request.id[0]);
    });
  }

  private askToWalkAlong(): void {
    // Kept for the callback, since a refusal may come without its action.
    const request = { guardianid: this.chosenId, action: GuardianDevelop.Fight };
    send(MsgHead.DceGuardianDevelop, request, ({ res, guardianid }) => {
      if (refused(res, MsgHead.DseGuardianDevelop, request.action)) return;
      floatText(text("guardian.fightAdd", Guardian.getGuardianData(guardianid)?.config.Name_l));
    });
  }

  private welcome(guardian: number): void {
    // If the guardian's news came before the answer, draw has already hidden the effect; it has to
    // be shown again for this last run.
    this.getEffect.visible = true;
    this.celebration.playOnce("02", () => {
      this.getEffect.visible = false;
    });
    openPanel("game.ui.guardian.GuardianGet", { data: [guardian] });
  }

  override OnRelease(): void {
    super.OnRelease();
    // Forgotten, so that the next opening builds a new figure instead of going on with the
    // released one.
    this.model = null;
    // A release may come before the panel was initialised, and then the pictures are left alone.
    if (!this.isInit) return;
    this.modelImg.source = this.blackImg.source = null;
  }
}
