import { Component, skinned, Tween } from "#engine";
import { Config } from "#framework";
import { text } from "#runtime";
import { Face } from "./face";

/** The controls of a fight and the cards of the player's side. It is made once and stays from fight to fight. */
export class Hud extends skinned(Component, "ui_battle") {
  constructor() {
    super();
    this.touchEnabled = false;
    this.touchThrough = true;
  }

  /** Where it all rests, also after a fight that was broken off in a cast. */
  reset(isReplay: boolean): void {
    this.width = Config.GameWidth;
    this.height = Config.GameHeight;
    this.slide(false, 0);
    this.downBtnGroup.visible = !isReplay;
    this.downBtnSkipGroup.visible = isReplay;
    this.touchChildren = true;
    this.validateNow();
  }

  card(place: number): Component {
    return this.getPart<Component>(`face${place}`) as Component;
  }

  /** The card of an empty place. */
  emptyCard(place: number): Face {
    const face = new Face(this.card(place));
    face.setEmpty(place);
    return face;
  }

  showAuto(isAuto: boolean): void {
    this.btnAuto.enabled = this.btnHandy.enabled = true;
    this.btnAuto.visible = isAuto;
    this.btnHandy.visible = !isAuto;
  }

  showRound(round: number, most: number): void {
    this.rounds.text = `${text("battle.rounds")}：${round}/${most}`;
  }

  /** Milliseconds until a live fight may be skipped. */
  showSkip(left: number): void {
    this.btnSkip.visible = left <= 0;
    this.btnSkipCD.visible = left > 0;
    if (left > 0) this.btnSkipCD.label = `${text("battle.skip")} ${Math.floor(left / 1000)}`;
  }

  /** Makes room for the timing of a cast, and comes back. */
  slide(out: boolean, ms = 400): void {
    const { downGroup, rightGroup } = this;
    Tween.of(downGroup, { override: true }).to({ bottom: out ? -downGroup.height - 8 : 8 }, ms);
    Tween.of(rightGroup, { override: true }).to({ right: out ? -rightGroup.width - 8 : 16 }, ms);
  }
}
