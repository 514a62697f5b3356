import { Ease, UIEvent, withPieces } from "#engine";
import { Component, State } from "#framework";
import { type SpiritData, Spirits } from "#rules";
import { EffectPlayer, playSound, type SpiritsMC, SpiritsUtils, showLevelGuide } from "#uikit";
import { addFigure, showFigure, thank } from "./figure";

const NAME_SIZE = 25;
/** The stage is at least so high; the figure grows with it. */
const STAGE = { height: 516, largest: 1.4 };

/** Where the groups of the tabs come from, seen from their places. */
const entrances: Record<string, { right?: number; top?: number; alpha?: number; ms?: number }> = {
  spiritsPropertyGroup: { right: -500 },
  contrastGroup: { right: -500 },
  reformskill: { right: -500 },
  evaluateGroup: { right: -200, top: -200, alpha: 0 },
  spiritsNameGroup: { top: -200, alpha: 0 },
  spiritsGroup: { alpha: 0, ms: 800 },
  awakenGroup: { alpha: 0 },
  expGroup: { alpha: 0 },
  itemGroup: { alpha: 0 },
  tipGroup: { alpha: 0 },
  costGroup: { alpha: 0 },
  decGroup: { alpha: 0 },
  advancedGroup: { alpha: 0 },
};

/**
 * A tab of the growth screen: the spirit on its stage, and below it a way to grow. The screen opens it with `init`,
 * `refreshData` and `showTween`, and leaves it with `Release`; the figure stays until the screen closes.
 */
export abstract class GrowthPart extends withPieces(Component, "growth_spirit") {
  curSpirit: SpiritData | null = null;
  curSpiritMC: SpiritsMC | null = null;
  private light: EffectPlayer | null = null;

  constructor() {
    super();
    this.left = this.right = this.top = this.bottom = 0;
    this.touchThrough = true;
  }

  init(): void {
    this.curSpiritMC ??= addFigure(this.spiritsGroup);
    // lights play before the figure
    this.spiritsGroup.addChild(this.cartoonGroup);
    this.onTap(this.curSpiritMC, () => this.curSpirit && SpiritsUtils.playSpiritVoice(this.curSpirit));
    this.listenTo(this, UIEvent.Resize, this.fitFigure);
    this.fitFigure();
    this.tellGuide();
  }

  protected tellGuide(): void {
    showLevelGuide(this);
  }

  private fitFigure(): void {
    const scale = (this.height - STAGE.height) / STAGE.height;
    this.spiritsGroup.scaleX = this.spiritsGroup.scaleY = Math.max(1, Math.min(STAGE.largest, scale));
  }

  refreshData(spirit: SpiritData): void {
    this.curSpirit = spirit;
    const { data, config } = spirit;
    this.spirits_evaluateImg.source = config.evaluateImg;
    this.charactersImg.source = config.charactersImg;
    this.awakeIcon.visible = data.awakened > 0;
    SpiritsUtils.refreshBreakthroughStar2(this, data.breakthrough, data.upgraded);
    this.nameTxt.runs = Spirits.getSpiritCompoundName(config.data.Name_l, data.star, config.curQuality, NAME_SIZE);
    if (this.curSpiritMC) showFigure(this.curSpiritMC, spirit);
  }

  /** The groups come in; with a guide they are there at once, because it measures them. */
  showTween(): void {
    if (State.Guide.IsNewPlayer2 || State.Guide.IsLevelGuide) return;
    for (const [name, { right = 0, top = 0, alpha = 1, ms = 400 }] of Object.entries(entrances)) {
      const group = this.getPart(name);
      if (!group) continue;
      const rest = { alpha: 1, ...(right && { right: group.right }), ...(top && { top: group.top }) };
      const away = { alpha, ...(right && { right: group.right + right }), ...(top && { top: group.top + top }) };
      this.own(() => Object.assign(group, rest));
      this.tween(group)
        .set(away)
        .to(rest, ms, ms > 400 ? Ease.backOut : Ease.linear);
    }
  }

  /** What was saved for has come true: light over the spirit, and then a word of thanks. */
  shine(): void {
    this.light ??= new EffectPlayer(this, this.cartoonGroup, "ui_effect_spirit_star");
    const { light } = this;
    light.visible = true;
    light.playOnce("normal", () => {
      light.visible = false;
    });
    if (this.curSpirit) thank(this, this.curSpirit);
  }

  protected showNewLook(spirit: SpiritData): void {
    this.refreshData(spirit);
    this.shine();
    this.curSpiritMC?.showSpiritsAtk();
    playSound("upgrade_success.mp3");
  }

  override Release(): void {
    super.Release();
    this.light = null;
    this.curSpirit = null;
    this.removeFromParent();
  }

  ReleaseSpiritMC(): void {
    this.curSpiritMC?.Release();
    this.curSpiritMC = null;
  }

  ReleaseAll(): void {
    this.Release();
    this.ReleaseSpiritMC();
  }
}
