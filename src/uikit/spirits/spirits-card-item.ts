import { registered } from "#engine";
import { Component, skinned } from "#framework";
import type { SpiritData } from "#rules/spirits/data";
import { refreshBreakthroughStar1 } from "./looks";

/** How far apart cards stand. */
export const CardItemWidth = 160;

/** The window of the half-length picture that a card shows. */
const PORTRAIT = { x: 30, y: 0, width: 150, height: 230 };

/** A spirit's card: its picture in the frame of its quality, with kind, stars and level. */
@registered("game.ui.spiritsSystem.SpiritsCardItem")
export class SpiritsCardItem extends skinned(Component, "ui_spirits_card_Item") {
  spiritData: SpiritData | null = null;
  /** Its place in a list, and on the screen. */
  index = 0;
  initPoint: { x: number; y: number } | null = null;

  init(): void {
    this.iconImg.clip = PORTRAIT;
    this.touchChildren = false;
    this.selectedImg.visible = false;
  }

  clone(): SpiritsCardItem {
    const card = this.spiritData ? getSpiritsCardItem(this.spiritData) : new SpiritsCardItem();
    return Object.assign(card, { index: this.index, initPoint: this.initPoint });
  }

  override Release(): void {
    super.Release();
    this.removeFromParent();
  }
}

export function getSpiritsCardItem(spirit: SpiritData): SpiritsCardItem {
  const card = new SpiritsCardItem();
  card.spiritData = spirit;
  setSpiritsCardItem(card, spirit);
  return card;
}

/** The cards of a list of spirits, each with its place in it. */
export function getCardItemList(spirits: readonly SpiritData[]): SpiritsCardItem[] {
  return spirits.map((spirit, index) => Object.assign(getSpiritsCardItem(spirit), { index }));
}

export function setSpiritsCardItem(card: SpiritsCardItem, { data, config }: SpiritData): void {
  card.init();
  card.modelImg.source = config.modelImg;
  card.charactersImg.source = config.charactersImg;
  card.iconImg.source = config.halfLengthPhotoImg;
  card.positionImg.source = config.evaluateNoBgImg;
  card.spirits_levelTxt.text = String(data.level);
  card.reformLevelTxt.text = String(data.reformed);
  card.reformlevelGroup.visible = data.reformed > 0;
  refreshBreakthroughStar1(card.groupStar, data.breakthrough);
}
