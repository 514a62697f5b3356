import { classByName, type Image, skinned, Tween, UIEvent } from "#engine";
import { Component, Config, Maths, State } from "#framework";
import { Battle, EnumStopType, Spirits, User } from "#rules";
import { floatText, text } from "#runtime";
import { Face, printedPlace } from "./face";
import { EventType } from "./names";
import type { Unit } from "./unit";

class EdgeBar extends skinned(Component, "battle_edge_hp") {
  constructor({ place, face }: Unit) {
    super();
    this.positionTxt.text = printedPlace(place);
    if (!face) return;
    this.setHp(face.points, face.mostPoints);
    this.setFury(face.furyPoints);
    this.listen(EventType.DefHpEventChange, ([at, points, most]) => at === place && this.setHp(points, most));
    this.listen(EventType.DefMpEventChange, ([at, points]) => at === place && this.setFury(points));
  }

  private setHp(points: number, most: number): void {
    this.imgHp.width = Maths.numPrecentage(points, most, this.imgHpBg.width - 2);
  }

  private setFury(points: number): void {
    this.imgMp2.width = Maths.numPrecentage(points, 100, this.imgMpBg.width - 2);
  }
}

/** Whether the player's level allows somebody there. */
const isOpen = (place: number) => Spirits.getTeamLockByPos(User.User().info.level, place);

/** The controls of a fight and the cards of the player's side. It is made once and stays from fight to fight. */
export class Hud extends skinned(Component, "ui_battle") {
  constructor() {
    super();
    this.touchEnabled = false;
    this.touchThrough = true;
    for (let place = 0; place < 5; place++) {
      const tip = this.card(place).getPart<Image>("formationImg");
      tip?.on(UIEvent.Tap, () => floatText(text(isOpen(place) ? "battle.formationTip" : "battle.formationTip1")));
    }
  }

  /** Where it all rests, also after a fight that was broken off in a cast. */
  reset(isReplay: boolean): void {
    this.fit();
    this.slide(false, 0);
    this.rightGroup.visible = false;
    this.downBtnGroup.visible = !isReplay;
    this.downBtnSkipGroup.visible = isReplay;
    this.btnExplain.visible = !State.Guide.IsNewPlayer2 && !classByName("PlatformMinQQ");
    this.touchChildren = true;
    this.validateNow();
  }

  fit(): void {
    this.width = Config.GameWidth;
    this.height = Config.GameHeight;
  }

  card(place: number): Component {
    return this.getPart<Component>(`face${place}`) as Component;
  }

  /** The card of an empty place, which tells in the player's own fights whether somebody could stand there. */
  emptyCard(place: number, isReview: boolean): void {
    const face = new Face(this.card(place));
    face.setEmpty(place);
    if (!isReview) face.setTip(isOpen(place) ? "lineup" : "unlock");
  }

  /** The enemies that the camera doesn't look at: on its left side or on its right. */
  showEdges(units: readonly Unit[], place: number): void {
    for (const edge of [this.leftDefHp, this.rightDefHp]) for (const bar of edge.removeChildren()) bar.destroy();
    for (const unit of units) (unit.place < place ? this.leftDefHp : this.rightDefHp).addChild(new EdgeBar(unit));
  }

  /** `hasTip`: who never used it is told of the automatic fight. */
  showAuto(isAuto: boolean, hasTip: boolean): void {
    this.battle_switch.visible = hasTip && !isAuto;
    this.btnAuto.enabled = this.btnHandy.enabled = true;
    this.btnAuto.visible = isAuto;
    this.btnHandy.visible = !isAuto;
  }

  /** In the tutorial's fight there is nothing to switch or to skip. */
  showControls(): void {
    this.rightGroup.visible = Battle.stopType === EnumStopType.default;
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
    // with the hint, which stands out to the left
    Tween.of(rightGroup, { override: true }).to({ right: out ? -rightGroup.width - 80 : 16 }, ms);
  }
}
