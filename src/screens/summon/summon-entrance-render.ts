/*
 * Draws one pool as a card on a carousel. `SetData` fills in pictures and text and picks one of
 * three looks: with a meter, with a featured spirit, or with neither. `SetOffset` turns the
 * distance from the middle into scale, height and darkness, and `updateSelected` plays a sound
 * when the card arrives there. The bubble is independent of these and is shown and hidden by calls
 * from outside.
 */
import { registered, skinned, UIEvent } from "#engine";
import { GScrollRender } from "#framework";
import { Spirits } from "#rules";
import { text } from "#runtime";
import { playSound } from "#uikit";
import type { SummonPoolRecord } from "./pools";
import { SummonModel } from "./summon-model";

/** The cards beside the middle one are smaller and darker; those behind can't be seen. */
const BEHIND = 0.6;
const BESIDE = 0.8;

/** Scale and place of a card by its distance from the middle, in cards. */
function placeAt(offset: number): { scale: number; y: number } {
  // The cards go round a loop: at offsets 0, 1 and 2 the height is 164, 328 and 164, and at 0, -1
  // and -2 it is 164, 0 and 164. The scale falls by 0.2 for each card, so at -0.5 it is 0.9 with a
  // height of 82. The branches meet at 1 and 2, so nothing jumps there.
  const far = Math.abs(offset);
  const { OriginalY } = SummonEntranceRender;
  if (far < 1) return { scale: BESIDE + 0.2 * (1 - far), y: OriginalY * (1 + offset) };
  if (far >= 2) return { scale: BEHIND, y: OriginalY };
  return { scale: BESIDE - 0.2 * (far - 1), y: offset < 0 ? OriginalY * (far - 1) : OriginalY * (3 - far) };
}

/** The card of a pool on the carousel. */
@registered("game.ui.summon.SummonEntranceRender")
export class SummonEntranceRender extends skinned(GScrollRender<SummonPoolRecord>, "ui_summon_choose") {
  static readonly STATUS_NORMAL = 0;
  static readonly STATUS_XIANYU = 1;
  static readonly STATUS_LIMIT = 2;
  static readonly OriginalX = 11;
  static readonly OriginalY = 164;

  status = SummonEntranceRender.STATUS_NORMAL;
  /** The card has sounded since it came to the middle. */
  private hasPlaySelected = false;

  constructor() {
    super();
    this.touchEnabled = this.touchChildren = false;
    this.hideBubble.on(UIEvent.Complete, () => {
      this.groupBubble.visible = false;
    });
  }

  override SetData(pool: SummonPoolRecord): void {
    super.SetData(pool);
    const { cfg, progress, limitSpirits } = pool;
    this.ground.source = `assets/ui/summon/ground_${cfg.titleBg}.png`;
    this.title.source = `assets/ui/summon/${cfg.titleBg}.png`;
    this.getType.source = `assets/ui/summon/${cfg.spiritTtpeBg}.png`;
    this.information.text = cfg.summonLabel_l;
    this.spirit.source = `assets/spirits/half/${cfg.summonSpiritModel}.png`;
    this.status = SummonEntranceRender.STATUS_NORMAL;
    if (progress) this.showMeter(pool);
    else if (limitSpirits) this.showFeatured(limitSpirits);
    this.groupXianyu.visible = this.status === SummonEntranceRender.STATUS_XIANYU;
    this.limitSummon.visible = this.status === SummonEntranceRender.STATUS_LIMIT;
    this.groupBubble.visible = false;
  }

  private showMeter({ progress, totalProgress }: SummonPoolRecord): void {
    this.status = SummonEntranceRender.STATUS_XIANYU;
    // Rounded down, so that 999 of 1000 gives 99 and only a full meter reads 100. A total of 0
    // divides by 1 instead.
    const share = Math.floor(((progress ?? 0) / (totalProgress || 1)) * 100);
    const percent = Math.min(100, Math.max(0, share));
    this.xiandu.text = text("summon.xianyu_progress", percent);
    // At 0 percent there is no bar; 1 percent starts it at 50 wide, and 100 percent ends it at
    // 572.
    this.jindu.width = percent && 50 + (522 / 99) * (percent - 1);
    this.full.visible = percent >= 100;
    this.notFull.visible = percent < 100;
  }

  private showFeatured(spiritId: number): void {
    this.status = SummonEntranceRender.STATUS_LIMIT;
    const { data, halfLengthPhotoImg } = Spirits.getSpiritConfigData(spiritId);
    this.spiritName.source = `assets/spirits/limit_summon/limit_summon_name${spiritId}.png`;
    // For an unknown spirit the picture that `SetData` took from the pool's row stays.
    if (!data) return;
    this.spirit.source = halfLengthPhotoImg;
    this.spiritInformation.text = data.Describe_l;
  }

  override SetOffset(offset: number): void {
    super.SetOffset(offset);
    const { scale, y } = placeAt(offset);
    this.x = SummonEntranceRender.OriginalX;
    this.y = y;
    this.content.scaleX = this.content.scaleY = scale;
    // From 255 in the middle down to 0 behind; the factor below puts the same value into red,
    // green and blue.
    const light = Math.round((255 * (scale - BEHIND)) / (1 - BEHIND));
    this.content.tint = light * 0x10101;
  }

  override updateSelected(): void {
    super.updateSelected();
    const isCentre = this.GetScrollSelected() === 0;
    const { dbEffectAniOneLoaded, soundEnabled } = SummonModel.Instance;
    if (isCentre && !this.hasPlaySelected && dbEffectAniOneLoaded && soundEnabled) {
      playSound("summon_position.mp3");
    }
    // Set even when the sound was held back, so a card that is already in the middle doesn't sound
    // late.
    this.hasPlaySelected = isCentre;
  }

  TryShowBubble(): void {
    if (this.groupBubble.visible) return;
    this.groupBubble.visible = true;
    this.showBubble.play();
  }

  TryHideBubble(): void {
    // The group stays visible until this animation completes, and until then `TryShowBubble` does
    // nothing.
    if (this.groupBubble.visible) this.hideBubble.play();
  }
}
