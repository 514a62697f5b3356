/*
 * Plays a row of cards in turn and tells its subclass when more may be drawn. showCards builds the
 * cards and starts the first; the Complete of each card starts the next, and the step past the
 * last one ends the run. The shared flag aniRunning is set while cards come and holds back both
 * offerMore and poolForMore until showComplete clears it.
 */
import { skinned, UIEvent } from "#engine";
import { MsgHead } from "#protocol";
import { Summon } from "#protocol/requests/summon";
import { Buff, DropType, Spirits } from "#rules";
import { floatText, openPanel } from "#runtime";
import { FullPanel } from "#uikit";
import type { SummonPoolRecord } from "./pools";
import { canDraw } from "./prices";
import { SpiritArrival } from "./spirit-arrival";
import type { RevealEntry } from "./spirit-reveal";
import { SummonModel } from "./summon-model";
import { SummonSpiritsItem } from "./summon-spirits-item";

const MOST = 10;
/** These make their entrance before their card turns over. */
const RAREST = 5;

/** Ten cards that come and turn over one by one. A tap beside them shows all. */
export abstract class TenResult extends skinned(FullPanel, "ten_result") {
  private spiritsCards: SummonSpiritsItem[] = [];
  protected aniRunning = false;
  private arrival: SpiritArrival | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.imageBg, this.hurry);
    this.own(() => this.clearCards());
    this.listen(MsgHead.DseCollectOpt, () => {
      for (const card of this.spiritsCards) card.markNew();
    });
    // These messages can arrive in the middle of a run; the offer is then left to showComplete.
    const offer = () => this.spiritsCards.length && !this.aniRunning && this.offerMore();
    this.drawOn(offer, MsgHead.DseSummonInterface, MsgHead.DseItemChange, MsgHead.DseUserInfo);
  }

  /** Draws the way to ten more, as the pools and the purse are now. */
  protected abstract offerMore(): void;

  private clearCards(): void {
    this.arrival?.destroy();
    this.arrival = undefined;
    for (const card of this.spiritsCards) card.Release();
    this.spiritsCards = [];
  }

  protected showCards(entries: RevealEntry[]): void {
    // One panel may be dealt to repeatedly, so the cards and the arrival of the last deal go
    // first.
    this.clearCards();
    this.aniRunning = true;
    this.aboutPieces.visible = false;
    this.spiritsCards = entries.slice(0, MOST).map((entry, index) => {
      const card = new SummonSpiritsItem();
      card.SetIndex(index);
      card.SetData(entry);
      card.on(UIEvent.Tap, () => this.showSpiritDesc(entry.id));
      // Complete comes 100 ms after Play, or 1100 ms for a rare card. It comes for a card without
      // a config too, so that one doesn't stop the row.
      card.on(UIEvent.Complete, () => this.play(index + 1));
      return this.cards.addChild(card);
    });
    for (const { type, id } of entries) {
      const bonus = type === DropType.Spirit && Buff.getNewSpiritBuffInfo(id, false);
      if (bonus) floatText(bonus);
    }
    if (entries.length) this.play(0);
  }

  private play(index: number): void {
    const card = this.spiritsCards[index];
    // With ten cards, the last Complete asks for index 10, finds no card and ends the run.
    if (!card) {
      this.showComplete();
      return;
    }
    const { type, id, trans } = card.GetData();
    const config = Spirits.getSpiritConfigData(id);
    // A piece counts only with trans set: one of Grade 5 without it turns over with no entrance.
    const isRarest = config.data?.Grade >= RAREST && (type === DropType.Spirit || trans);
    if (isRarest) this.arrival = SpiritArrival.play(config, this, () => card.Play());
    else card.Play();
  }

  private hurry(): void {
    if (!this.aniRunning || !this.spiritsCards.length) return;
    for (const card of this.spiritsCards) card.finish();
    this.showComplete();
  }

  protected showComplete(): void {
    // A plain last card takes 300 ms to land but sends Complete after 100, so it may still be
    // falling here.
    this.aniRunning = false;
    this.aboutPieces.visible = this.spiritsCards.some((card) => card.GetData().type === DropType.SpiritPiece);
    SummonModel.Instance.stopWatchCollectInfos();
    this.offerMore();
  }

  private showSpiritDesc(id: number): void {
    openPanel("game.ui.spiritsSystem.spiritsInfomation.SpiritsInformation", { data: [id] });
  }

  /** The pool to draw from again, once all cards lie there and if the player can pay. */
  protected poolForMore(): SummonPoolRecord | null {
    const pool = SummonModel.Instance.CurrentPoolData;
    return !this.aniRunning && pool && canDraw(pool, Summon.Ten) ? pool : null;
  }
}
