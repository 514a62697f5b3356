/*
 * Turns drops and bare spirit ids into one list of entries for SpiritReveal and adjusts the
 * buttons to each entry. If the spirits were drawn from a pool, it offers another draw; if they
 * were given, it can be closed at any time. On release it reports two particular spirits and
 * empties its values for the next use.
 */
import { registered, skinned } from "#engine";
import { UIValueType, valueKey } from "#framework";
import { type MDropData, MsgHead } from "#protocol";
import { StageFightRewardOpt } from "#protocol/requests/stages";
import { Summon } from "#protocol/requests/summon";
import { NewplayerSevenday } from "#protocol/requests/welfare";
import { DropType } from "#rules";
import { send } from "#runtime";
import type { SummonPoolRecord } from "./pools";
import { canDraw, drawFrom, offerAgain } from "./prices";
import { type RevealEntry, revealEntry, SpiritReveal } from "./spirit-reveal";
import { SummonModel } from "./summon-model";

/** The first spirits of two gifts, whose panels want news when they have been seen. */
const SEVEN_DAY_SPIRIT = 41500;
const STORY_SPIRIT = 31000;

/** Spirits from a plain pool, from a wish, from pieces and from rewards, one after the other. */
@registered("game.ui.summon.SummonSpiritGetNormal")
export class SummonSpiritGetNormal extends skinned(SpiritReveal, "ui_summon_spirit_get_normal") {
  declare data: SummonPoolRecord | null;
  static readonly SpiritsIds = valueKey<number[]>(21);

  static sevendayLoginSendMsg(): void {
    send(MsgHead.DceNewplayerSevendayOpt, { optype: NewplayerSevenday.State });
  }

  static storyStageFightSendMsg(): void {
    send(MsgHead.DceStageFightRewardOpt, { optype: StageFightRewardOpt.List });
  }

  /** The pool that was drawn from; what was given has none. */
  private get pool(): SummonPoolRecord | null {
    // The model's record is preferred while it is for the same pool, as the entrance builds new
    // records with each server state. If the carousel rests on another pool or has been closed,
    // the record passed to this panel is used.
    const now = SummonModel.Instance.CurrentPoolData;
    return this.data && now?.cfg.id === this.data.cfg.id ? now : this.data;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.summonAgain, this.onTouchAgain);
    this.UpdateSpiritsData();
  }

  /** Shows what the values of the panel say now. */
  UpdateSpiritsData(): void {
    const drops: MDropData[] = this.GetValue(SummonSpiritGetNormal.SpiritsDropData) ?? [];
    const ids = this.GetValue(SummonSpiritGetNormal.SpiritsIds) ?? [];
    // Ids 1 and 2 become two entries of one spirit each, placed after any drops.
    const given = ids.map((id) => ({ type: DropType.Spirit, id, amount: 1, trans: false }));
    this.reveal([...drops.map(revealEntry), ...given]);
  }

  protected override updateInfos(entry: RevealEntry): void {
    super.updateInfos(entry);
    const { pool } = this;
    const count = this.spiritsData.length;
    const isLast = this.currentIndex === count - 1;
    // With a pool, closing has to wait for the last spirit; without one the button is there from
    // the start.
    this.btnClose.visible = isLast || !pool;
    this.piece.visible = !isLast;
    // The index counts from 0, so the first of three reads "1/3".
    this.pieceRate.text = `${this.currentIndex + 1}/${count}`;
    this.singleSummon.visible = count === 1 && pool !== null;
    this.offerMore();
  }

  protected override offerMore(): void {
    const { pool } = this;
    if (pool) offerAgain(this, pool, Summon.One);
  }

  protected override shown(): void {
    this.welcome();
    // After a single spirit the list of new ones has done its work. With several, later entries
    // still have to be looked up in it.
    if (this.spiritsData.length === 1) SummonModel.Instance.stopWatchCollectInfos();
  }

  private onTouchAgain(): void {
    const { pool } = this;
    // Asked again at the tap, because the means to pay may have changed since the button was
    // shown.
    if (!pool || !canDraw(pool, Summon.One)) return;
    drawFrom(pool, Summon.One);
  }

  override OnRelease(): void {
    // Has to be read before the list is emptied below. Only the first spirit counts, and with no
    // entries nothing is sent.
    const first = this.spiritsData[0]?.id;
    if (first === SEVEN_DAY_SPIRIT) SummonSpiritGetNormal.sevendayLoginSendMsg();
    if (first === STORY_SPIRIT) SummonSpiritGetNormal.storyStageFightSendMsg();
    this.spiritsData = [];
    // OnLoad reads these values, so anything left here would be shown again at the next opening; a
    // leftover record would also offer a draw for a gift.
    this.SetValue(SummonSpiritGetNormal.SpiritsDropData, null);
    this.SetValue(SummonSpiritGetNormal.SpiritsIds, null);
    this.SetValue(UIValueType.data, null);
    super.OnRelease();
  }
}
