/*
 * Draws one place of the field from its lock and an optional spirit, and keeps that spirit so that
 * the owner can ask who stands there. The figure is made once with the slot and is refilled or
 * released by each show, so show may run again whenever the data changes.
 */
import { type Component, Tween } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { type SpiritData, Spirits } from "#rules";
import { Button, SpiritsMC, SpiritsUtils } from "#uikit";

const STAND = "assets/ui/kit/stand.png";
const STAND_LIT = "assets/ui/kit/stand_on.png";
const FIGURE_SCALE = 0.64;
const LIT_SCALE = 1.2;

/** A place on the field: locked, free, or with the spirit that stands there. */
export class LineupSlot {
  spirit: SpiritData | null = null;
  private readonly figure = new SpiritsMC();

  constructor(
    readonly view: Component & SkinParts["spirits_lineup_slot"],
    readonly slot: number,
  ) {
    view.figureGroup.addChild(this.figure);
    view.positionTxt.text = SpiritsUtils.getPositionStr(slot) ?? "";
  }

  show(lock: Spirits.TeamSlotLock, spirit: SpiritData | undefined): void {
    const { view } = this;
    this.spirit = spirit ?? null;
    view.headGroup.visible = !!spirit;
    // A place without a spirit shows either this group or the lock, depending on isActive alone.
    view.addGroup.visible = lock.isActive && !spirit;
    view.lockGroup.visible = !lock.isActive;
    view.unlock_level.text = lock.openLevelStr;
    view.positionTxt.visible = lock.isActive;
    view.stand.grey = !lock.isActive;
    // The old tween ends first, so that repeated refreshes don't pile up on one button and a place
    // that has just been filled keeps none.
    Tween.stopAll(view.addBtn);
    if (view.addGroup.visible) Button.buttonTween(view.addBtn);
    if (spirit) this.showSpirit(spirit);
    else this.figure.Release();
  }

  private showSpirit({ data, config }: SpiritData): void {
    const { view } = this;
    this.figure.refreshData(config.model.SpiritsModel);
    view.spiritstype.source = config.charactersImg;
    view.spiritsname.runs = Spirits.getSpiritCompoundName(config.data.Name_l, data.star, config.curQuality);
    SpiritsUtils.refreshBreakthroughStar1(view.starGroup, data.breakthrough);
  }

  /** Somebody is held over it. */
  light(on: boolean): void {
    const { stand, figureGroup } = this.view;
    stand.source = on ? STAND_LIT : STAND;
    // Lit, the scale is 0.64 * 1.2 = 0.768. It is set from the constants, so repeated calls don't
    // let the figure grow.
    figureGroup.scaleX = figureGroup.scaleY = FIGURE_SCALE * (on ? LIT_SCALE : 1);
  }

  release(): void {
    Tween.stopAll(this.view.addBtn);
    this.figure.Release();
  }
}
