/*
 * Lets the player turn a vertical carousel of pools and start draws from the one it rests on. The
 * summon state from the server fills the carousel, and its change event leads to settled, which
 * picks the pool and with it the top bar, the notes and the prices. currDataIndex ties the
 * scroller to dataPools and moves only there. The chosen pool also goes to SummonModel, where the
 * result panels read it. Prices are worked out again on settling, on item changes and on a
 * repeating timer.
 */
import { registered, skinned, type TouchEvent, UIEvent } from "#engine";
import { Dates, DragonBonesEvent, TouchMoveCtrl, UIValueType } from "#framework";
import { MsgHead } from "#protocol";
import { Pool, Summon } from "#protocol/requests/summon";
import { Game, openPanel, send, text } from "#runtime";
import { CommonTop, FullPanel, GScroller, guideOpened, isGuided, TipController, TopCommonId, toggle } from "#uikit";
import { askEachDay } from "../each-day";
import { isFree, isMeterFull, poolsOf, type SummonPoolRecord, waitFor } from "./pools";
import { canDraw, drawFrom, isReady, showPrice } from "./prices";
import { SummonEntranceRender } from "./summon-entrance-render";
import { SummonModel } from "./summon-model";
import { SummonScrawl } from "./summon-scrawl";

/** The second card is seen first. */
const FIRST_CARD = 1;
const EFFECTS_AFTER = 2000;

/**
 * Keyed by the id in a pool's config; settled falls back to SUMMON_NORMAL for an id that has no
 * entry here.
 */
const bars: Record<number, TopCommonId | undefined> = {
  2: TopCommonId.SUMMON_ADVANCED,
  3: TopCommonId.SUMMON_SPECIAL,
  9: TopCommonId.SUMMON_LIMITED,
};

/** The pools on a turning carousel, and the way to their draws. It stays open below them and opens their results. */
@registered("game.ui.summon.SummonEntrance")
export class SummonEntrance extends skinned(FullPanel, "ui_summon") {
  private dataPools: SummonPoolRecord[] = [];
  /**
   * An index into dataPools. It is -1 until a card has settled, which is how rebuild knows the
   * first filling from a later one.
   */
  private currDataIndex = -1;
  customScroller!: GScroller<SummonPoolRecord>;
  private touchBeginPoint = { x: 0, y: 0 };

  constructor() {
    super();
    // or the cards would come bare
    this.resGroupArr.push("ui_summon_choose");
  }

  override OnLoad(): void {
    super.OnLoad();
    const model = SummonModel.Instance;
    model.releaseDro();
    // The model is shared and outlives this panel, so the chosen pool and the effects have to be
    // given up explicitly.
    this.own(() => {
      model.CurrentPoolData = null;
      model.releaseDro();
    });
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.SUMMON_NORMAL);
    this.underGroup.visible = this.underXianyuGroup.visible = false;
    this.currDataIndex = -1;
    // Must come before hideNotes, which reads customScroller.
    this.addCarousel();
    this.hideNotes();

    this.onTap(this.btnSummon1, () => this.draw(Summon.One));
    this.onTap(this.btnSummon2, () => this.draw(Summon.Ten));
    this.onTap(this.btnSummonYu, this.wish);
    this.onTap(this.btnSpirit, this.showFeatured);
    this.btnUp.enabled = this.btnDown.enabled = false;
    this.onTap(this.btnUp, () => this.step(-1));
    this.onTap(this.btnDown, () => this.step(1));
    TipController.AddTo(this, this.xianyuBtn, this.xianyuTip);
    TipController.AddTo(this, this.limitBtn, this.limitTip);

    this.listen(MsgHead.DseSummonInterface, this.rebuild);
    this.listen(MsgHead.DseItemChange, this.showPrices);
    // Repeated so that the waiting time runs down and a draw that becomes free is offered without
    // news from the server.
    this.every(1000, this.showPrices);
    askEachDay(this, () => send(MsgHead.DceSummonInterface));
    guideOpened(this);
    // Only a head start: withEffectOne and withEffectTen load the effect themselves if a draw
    // needs it sooner.
    this.after(EFFECTS_AFTER, () => {
      model.LoadEffectAniOne();
      model.LoadEffectAniTen();
    });
  }

  private addCarousel(): void {
    this.customScroller = new GScroller(this.groupScroller, SummonEntranceRender, "vertical", true);
    this.listenTo(this.customScroller, UIEvent.Change, this.settled);
    const touches = new TouchMoveCtrl(this.groupTouch);
    touches.BindYChange(this.customScroller, "ScrollV");
    touches.BindMoveBeginFunc(this, this.touchBegan);
    touches.BindMoveEndFunc(this, this.touchEnded);
    // The touch control drives the scroller's ScrollV, so it is released first.
    this.own(() => {
      touches.Release();
      this.customScroller.Release();
    });
  }

  private get pool(): SummonPoolRecord | undefined {
    return this.dataPools[this.currDataIndex];
  }

  private rebuild(): void {
    const state = Game.GameData.getValue(MsgHead.DseSummonInterface);
    if (!state) return;
    const model = SummonModel.Instance;
    model.soundEnabled = false;
    model.limitspirit = state.limitspirit;
    this.dataPools = poolsOf(state);
    // Read before panelType is emptied on the next line.
    const wanted = this.wantedTab;
    this.SetValue(UIValueType.panelType, null);
    // A running guide beats the wanted tab, which beats the card the player is on; FIRST_CARD
    // serves the first filling. Tabs count from 1, so tab 3 means index 2, and with only two pools
    // the index is cut down to 1.
    let index = this.currDataIndex < 0 ? FIRST_CARD : this.currDataIndex;
    if (wanted) index = wanted - 1;
    if (isGuided(this)) index = FIRST_CARD;
    this.customScroller.SetData(this.dataPools);
    this.customScroller.SetSelectedIndex(Math.min(index, this.dataPools.length - 1));
    model.soundEnabled = true;
  }

  // ---- the carousel

  private touchBegan({ stageX, stageY }: TouchEvent): void {
    this.touchBeginPoint = { x: stageX, y: stageY };
    this.customScroller.ScrollBegin();
    this.hideNotes();
  }

  private touchEnded({ stageX, stageY }: TouchEvent): void {
    const { x, y } = this.touchBeginPoint;
    // Only a touch that ends on the very point where it began is a tap: from (100, 300) to (100,
    // 301) is already a drag. It is handled before ScrollEnd, so it goes to the card that is still
    // the chosen one.
    if (stageX === x && stageY === y) this.cardTapped();
    this.customScroller.ScrollEnd();
  }

  private cardTapped(): void {
    // A progress of 0 also takes this way, since only null and undefined count as having none. The
    // tap then does nothing until the meter is full, because wish checks that.
    if (this.pool?.progress != null) this.wish();
    else SummonModel.Instance.LoadEffectTips(this.showHint, this);
  }

  /** A hand points at the draws. */
  private showHint(): void {
    const hand = SummonModel.Instance.dbEffectTips;
    // Loading takes time, so the panel may have left the stage or the model may have released the
    // effect by now.
    if (!hand || !this.onStage) return;
    Object.assign(hand, { x: 220, y: this.height - 200 });
    this.addChild(hand);
    hand.once(DragonBonesEvent.LOOP_COMPLETE, () => hand.removeFromParent());
    hand.play("normal", 1);
  }

  private step(way: number): void {
    const index = this.currDataIndex + way;
    // Past either end there is no record, so the step is dropped. currDataIndex is not touched
    // here; it follows in settled.
    if (!this.dataPools[index]) return;
    this.customScroller.SetSelectedIndex(index, true);
    this.hideNotes();
  }

  private hideNotes(): void {
    // There is no selected card yet when OnLoad calls this, hence the optional call.
    (this.customScroller.SelectedItem as SummonEntranceRender | undefined)?.TryHideBubble();
    for (const part of [this.xianyuBtn, this.xianyuTip, this.limitBtn, this.limitTip, this.btnSpirit]) {
      part.visible = false;
    }
  }

  private settled(): void {
    this.currDataIndex = this.customScroller.SelectedIndex;
    const { pool } = this;
    if (!pool) return;
    SummonModel.Instance.CurrentPoolData = pool;
    const { id } = pool.cfg;
    CommonTop.Add(this.compUserInfo, bars[id] ?? TopCommonId.SUMMON_NORMAL);
    // Everything is hidden first and then shown for this pool alone, or the notes of the card
    // before would stay.
    this.hideNotes();
    this.xianyuBtn.visible = id === Pool.Wish;
    this.limitBtn.visible = this.btnSpirit.visible = id === Pool.Limited;
    if (id === Pool.Wish) (this.customScroller.SelectedItem as SummonEntranceRender).TryShowBubble();
    // With three pools, index 0 leaves only the way down and index 2 only the way up.
    this.btnUp.enabled = this.currDataIndex > 0;
    this.btnDown.enabled = this.currDataIndex < this.dataPools.length - 1;
    this.showPrices();
  }

  // ---- prices and draws

  private showPrices(): void {
    const { pool } = this;
    if (!pool) return;
    const isWishReady = isMeterFull(pool);
    // The two groups exclude each other: a full meter offers the wish alone, and the prices below
    // need no update.
    this.underGroup.visible = !isWishReady;
    this.underXianyuGroup.visible = isWishReady;
    if (isWishReady) return;
    const { msg, cfg } = pool;
    const isGift = isFree(pool);
    const price = showPrice(this.cost1, this.costTxt1, pool, Summon.One);
    const areTenReady = isReady(showPrice(this.cost2, this.costTxt2, pool, Summon.Ten));
    const isOneReady = isGift || isReady(price);
    // At most one button is highlighted. If both draws are ready, ten wins; if neither is, both
    // stay secondary.
    this.btnSummon1.skinName = isOneReady && !areTenReady ? "btn_primary" : "btn_secondary";
    this.btnSummon2.skinName = areTenReady ? "btn_primary" : "btn_secondary";
    toggle(this.costTxtFree, isGift);
    for (const part of [this.cost1, this.costTxt1]) toggle(part, !isGift);
    this.groupTime0.visible = cfg.freeSummon === 1 && !isGift;
    this.labelTime0.text = this.waitText(pool);
    const isAffordable = price.result < 3 && msg.id !== Pool.Limited;
    // A pool with freeSummon 1 gets its dot only while a draw is free, however much the player
    // could pay. Other pools get it when the price can be met, except the limited one.
    const isDue = cfg.freeSummon === 1 ? isGift : isAffordable;
    this.dotFree.visible = isDue;
    (this.customScroller.SelectedItem as SummonEntranceRender).dotFree.visible = isDue;
  }

  private waitText(pool: SummonPoolRecord): string {
    const { msg, cfg } = pool;
    const { freeSummonNumebei: most } = cfg;
    const wait = waitFor(pool);
    // With summonType up to 1, used-up draws end the matter whatever the wait. Above 1 the
    // countdown goes on as long as time is left; the negated comparison also catches a wait that
    // is not a number.
    const isUsedUp = msg.free_used >= most;
    // a time that is over while the draw still costs promises nothing
    if (isUsedUp && (cfg.summonType <= 1 || !(wait > 0))) return text("summon.no_times");
    const left = Dates.FormatTime(wait * 1000);
    if (cfg.summonType > 1) return text("summon.countdown_advanced", left);
    // With 5 free draws and 2 used, this names 3 of 5.
    return text("summon.countdown_normal", left, most - msg.free_used, most);
  }

  private draw(mode: Summon.One | Summon.Ten): void {
    const { pool } = this;
    if (!pool || !canDraw(pool, mode, true)) return;
    // Above 1 nothing is sent yet: the stroke panel gets the mode and makes the request itself.
    // Otherwise the draw starts at once.
    if (pool.cfg.summonType > 1) {
      openPanel("game.ui.summon.SummonScrawl", {}, (panel) => panel.SetValue(SummonScrawl.Mode, mode));
    } else drawFrom(pool, mode);
  }

  private wish(): void {
    // Reached from the button and from a tap on the card, so the meter is checked here for both.
    if (this.pool && isMeterFull(this.pool)) openPanel("game.ui.summon.SummonScrawlXianYu");
  }

  private showFeatured(): void {
    const { limitspirit } = SummonModel.Instance;
    if (limitspirit) {
      openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", { data: [limitspirit] });
    }
  }
}
