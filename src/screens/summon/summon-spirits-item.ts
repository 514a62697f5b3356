import { Ease, registered, skinned, UIEvent } from "#engine";
import { Component, type DragonBones } from "#framework";
import { DropType, type SpiritConfig, Spirits } from "#rules";
import { PORTRAIT } from "#uikit/card/common-spirits-card";
import { getCardItemsPosition, showSummonTenPath, showSummonTenSSRLight, showSummonTenSSRStars } from "./card-lights";
import type { RevealEntry } from "./spirit-reveal";
import { SummonModel } from "./summon-model";

const RARE = 3;
/** The cards of the skin. */
const [WIDTH, HEIGHT] = [166, 249];
/** The next card comes while this one still falls; after a rare one it waits. */
const NEXT_AFTER = 100;
const NEXT_AFTER_RARE = 1100;

/** One of ten cards: it falls into its place face down and turns over. */
@registered("game.ui.summon.SummonSpiritsItem")
export class SummonSpiritsItem extends skinned(Component, "ui_summon_spirit_item") {
  private entry!: RevealEntry;
  private config: SpiritConfig | null = null;
  private place = { x: 0, y: 0 };
  private lights: DragonBones[] = [];
  /** It lies with its face up. */
  private isOpen = false;
  private isNew = false;

  SetData(entry: RevealEntry): void {
    this.entry = entry;
    const config = Spirits.getSpiritConfigData(entry.id);
    if (!config.data || !config.model) return;
    this.config = config;
    const { data, curQuality } = config;
    this.diban.source = `assets/ui/get_spirit/ui_summon_quality${curQuality}.png`;
    this.headbg.source = config.modelImg;
    this.spirits_head.source = config.halfLengthPhotoImg;
    this.spirits_head.clip = PORTRAIT;
    this.spirits_type.source = config.charactersImg;
    this.quality.source = config.evaluateNoBgImg;
    this.spiritName.runs = Spirits.getSpiritCompoundName(data.Name_l, 0, curQuality);
    this.pieceNum.text = `×${entry.amount}`;
    this.ssrTweenImaDis(false);
  }

  GetData(): RevealEntry {
    return this.entry;
  }

  SetIndex(index: number): void {
    const place = getCardItemsPosition()[index];
    if (!place) return;
    this.place = place;
    Object.assign(this, place, { alpha: 0 });
  }

  private get isRare(): boolean {
    return (this.config?.data.Grade ?? 0) >= RARE;
  }

  /** `UIEvent.Complete` tells when the next card may come. */
  Play(): void {
    const { x, y } = this.place;
    // in step with the motion, on slow devices too
    this.tween({})
      .wait(this.isRare ? NEXT_AFTER_RARE : NEXT_AFTER)
      .call(() => this.emit(UIEvent.Complete));
    if (!this.config) return;
    showSummonTenPath(this, x + WIDTH / 2, y + HEIGHT);
    Object.assign(this, { x, y: y - 158, alpha: 0 });
    this.tween<SummonSpiritsItem>(this, { override: true })
      .to({ y: y + 10, alpha: 1 }, 240)
      .to({ y }, 60)
      .call(this.turnOver, this);
  }

  private turnOver(): void {
    const fan = { wide: 1, high: 1 };
    const tween = this.tween(fan, { onChange: ({ wide, high }) => this.transAnchor(wide, high) })
      .to({ wide: 0.1, high: 1.2 }, this.isRare ? 200 : 110, Ease.quadIn)
      .call(() => this.ssrTweenImaDis());
    if (this.isRare) {
      tween
        .to({ wide: 1.4, high: 1.4 }, 250, Ease.quadOut)
        .to({ wide: 0.9, high: 0.9 }, 190)
        .to({ wide: 1, high: 1 }, 60)
        .call(this.showSSREffect, this);
    } else tween.to({ wide: 1, high: 1 }, 130, Ease.quadOut);
  }

  /** Everything at once, for who doesn't want to wait. */
  finish(): void {
    this.endBelongings();
    Object.assign(this, this.place, { alpha: 1, scaleX: 1, scaleY: 1 });
    this.ssrTweenImaDis();
    if (this.isRare && !this.lights.length) this.showSSREffect();
  }

  private showSSREffect(): void {
    const { x, y } = this.place;
    const middle = [x + WIDTH / 2, y + HEIGHT / 2] as const;
    this.lights = [showSummonTenSSRLight(this, ...middle), showSummonTenSSRStars(this, ...middle)];
  }

  /** Scales around the middle. */
  private transAnchor(scaleX: number, scaleY: number): void {
    const { x, y } = this.place;
    Object.assign(this, {
      scaleX,
      scaleY,
      x: x + (WIDTH / 2) * (1 - scaleX),
      y: y + (HEIGHT / 2) * (1 - scaleY),
    });
  }

  /** Shows the face or the back. */
  private ssrTweenImaDis(show = true): void {
    const { type, trans } = this.entry;
    const isPiece = type === DropType.SpiritPiece;
    for (const part of [this.headbg, this.spirits_head, this.headframe, this.spirits_type, this.quality]) {
      part.visible = show;
    }
    this.spiritName.visible = show;
    this.pieces.visible = show && isPiece;
    this.isOpen = show;
    this.markNew();
    this.limitImg.visible = show && this.config?.data.IsLimited === 1;
    this.piece.visible = show && isPiece && !trans;
  }

  /** The codex may tell of a spirit before its card is turned, or after; the last cards turn when nobody listens any more. */
  markNew(): void {
    const { type, id } = this.entry;
    this.isNew ||= type === DropType.Spirit && SummonModel.Instance.checkCollectInfos(id);
    this.new.visible = this.isOpen && this.isNew;
  }

  override Release(): void {
    super.Release();
    for (const light of this.lights) light.Release();
    this.lights = [];
    this.destroy();
  }
}
