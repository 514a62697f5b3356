/*
 * Draws one row of the hub's scroller and answers taps on it. SetData fills the row from a table
 * row or turns it into an empty margin, SetOffset shapes it by its distance from the middle, and
 * EnterFunction scrolls to it or opens its panel. The signs share one light through static fields:
 * `effect` is the light itself and `effectEnabled` says whether scrolling may move it. The hub has
 * to set `effect` and `marginHeight` before it hands rows to the scroller.
 */
import { Image, registered, skinned, UIEvent } from "#engine";
import { type BaseControl, Dates, GScrollRender } from "#framework";
import { CfgHead, type TableRow } from "#protocol";
import { SEASON_DAYS } from "#protocol/requests/championship";
import { Championship, User } from "#rules";
import { floatText, Game, openPanel, type PanelName, text } from "#runtime";
import { countDown, type ExtraScroller, playMusic } from "#uikit";
import { InitState } from "../init-state";
import type { ChallengeEntranceEffect } from "./challenge-entrance-effect";

export type Mode = TableRow<"challenge_data">;

const CHAMPIONSHIP = 6;
/** From then on the championship rests until the next day. */
const LATE = 23;
const [SMALL, DARK] = [0.7, 0.6];

/** A mode's sign: it opens the mode when it hangs in the middle, and comes there when it doesn't. */
@registered("game.ui.challenge.ChallengeEntranceOption")
export class ChallengeEntranceOption extends skinned(GScrollRender<Mode>, "ui_challenge_icon") {
  static readonly HEIGHT = 360;
  /** The room before the first sign and after the last one. */
  static marginHeight = 0;
  static effect: ChallengeEntranceEffect | null = null;
  static effectEnabled = false;

  levelFuncCfg: TableRow<"level_function"> | undefined;
  MatchEnd = false;
  isSelected = false;

  constructor() {
    super();
    this.content.touchEnabled = true;
    this.content.on(UIEvent.Tap, this.EnterFunction, this);
  }

  override SetData(mode: Mode | null): void {
    super.SetData(mode);
    this.content.visible = !!mode;
    // A row without a mode is the margin at an end of the list: it keeps its room but shows
    // nothing, and EnterFunction ignores it.
    this.height = mode ? ChallengeEntranceOption.HEIGHT : ChallengeEntranceOption.marginHeight;
    if (!mode) return;
    const { panelClass, iconLabel, icon, iconHb, host, dotNum } = mode;
    // Has to come before the state is drawn, because `isLocked` reads it. Without a matching row
    // the needed level counts as 0, so the mode is open.
    this.levelFuncCfg = Game.ConfigData.getTableArray(CfgHead.level_function).find(
      ({ Panel }) => Panel?.join() === panelClass,
    );
    this.showTitle(`assets/icon/challenge/${iconLabel}.png`);
    this.image.source = `assets/ui/challenge/${icon}.png`;
    this.imagehb.source = `assets/icon/challenge/${iconHb}.png`;
    this.host.source = `assets/spirits/half/half_${host}.png`;
    this.dot.data = dotNum.join();
    this.state = this.isLocked ? "locked" : "open";
    this.information.text = this.isLocked ? text("challenge.openLimit", this.levelFuncCfg?.Level) : mode.label_l;
    this.drawChampionship(mode);
  }

  private showTitle(source: string): void {
    const title = new Image(source);
    for (const old of this.groupImagelabel.removeChildren()) old.destroy();
    this.groupImagelabel.addChild(title);
    // The height is known once the picture has loaded, so the title is placed again then. Its
    // middle lies at 100: a title 60 high gets y = 70.
    const place = () => {
      title.y = 100 - title.height / 2;
    };
    title.on(UIEvent.Complete, place);
    place();
  }

  private get isLocked(): boolean {
    return User.User().info.level < (this.levelFuncCfg?.Level ?? 0);
  }

  /** Its grade, and the time until the day's ranking is taken. */
  private drawChampionship({ id }: Mode): void {
    const { startDay, isopen, tiaoZhanCurtGrade } = Championship.season;
    const hour = Dates.GetServerDate().getHours();
    // Over after the last day, or on the last day from 23 o'clock. In that late hour `isShown` is
    // false as well, so the plain information line takes the place of the grade.
    this.MatchEnd = startDay > SEASON_DAYS || (startDay === SEASON_DAYS && hour >= LATE);
    const isShown = id === CHAMPIONSHIP && isopen && hour < LATE;
    this.championshipsGroup.visible = isShown;
    this.information.visible = !isShown || this.MatchEnd;
    if (!isShown) return;
    const grade = Game.ConfigData.getValue(CfgHead.champtionships_grade, tiaoZhanCurtGrade);
    this.duanwei.source = `assets/ui/challenge/${grade?.picture_2}a.png`;
    const end = Dates.GetServerDate();
    end.setHours(Game.ConfigData.getValue(CfgHead.champtionships_base, 1)?.countRank[0] ?? 0, 0, 0, 0);
    countDown(this.championships_time, end.getTime() / 1000);
    this.championships_time.visible = !this.MatchEnd;
  }

  /**
   * Offset 0 is the middle, and from a distance of 1 on nothing changes further. At 0.5 the
   * nearness is 0.5 and the scale 0.85. An open sign then has a light of 0.8 × 255 = 204, which
   * the factor 0x10101 repeats for red, green and blue as 0xcccccc. A locked sign stays at 153
   * wherever it hangs.
   */
  override SetOffset(offset: number): void {
    super.SetOffset(offset);
    const way = Math.max(-1, Math.min(1, offset));
    const nearness = 1 - Math.abs(way);
    const scale = SMALL + (1 - SMALL) * nearness;
    const { content } = this;
    content.scaleX = content.scaleY = scale;
    content.x = (this.width - content.width * scale) / 2;
    // Past the middle on the positive side the shrunken sign keeps its lower edge in place, on the
    // other side its upper edge.
    content.y = way > 0 ? content.height * (1 - scale) : 0;
    const light = Math.round(255 * (this.isLocked ? DARK : DARK + (1 - DARK) * nearness));
    content.tint = light * 0x10101;
    this.moveEffect(Math.abs(way) < 0.2);
  }

  /**
   * Acts when the sign crosses the 0.2 border, not on each scroll step. A sign that leaves the
   * middle takes the light away if it still holds it: the next sign may have fetched it already.
   */
  private moveEffect(isWanted: boolean): void {
    const { effect, effectEnabled } = ChallengeEntranceOption;
    if (!effectEnabled || !effect || isWanted === this.isSelected || !this.GetData()) return;
    this.isSelected = isWanted;
    if (isWanted) this.lightUp(effect);
    else if (effect.parent === this.effectPlace) {
      effect.removeFromParent();
      effect.Stop();
    }
  }

  private lightUp(effect: ChallengeEntranceEffect): void {
    this.effectPlace.addChild(effect);
    effect.Start();
  }

  /**
   * Sets the switch for all signs at once but moves the light to or from this one. `isSelected`
   * has to follow, since moveEffect compares against it.
   */
  SetEffectEnabled(isOn: boolean): void {
    const { effect } = ChallengeEntranceOption;
    ChallengeEntranceOption.effectEnabled = isOn;
    this.isSelected = isOn;
    if (!effect) return;
    if (isOn) this.lightUp(effect);
    else {
      effect.removeFromParent();
      effect.Stop();
    }
  }

  EnterFunction(): void {
    const mode = this.GetData();
    if (!mode) return;
    // Away from the middle a tap brings the sign there and ends, so entering takes another tap.
    if (this.GetScrollSelected() !== 0) {
      (this.owner as ExtraScroller<Mode>).scrollToTarget(this.GetIndex());
      return;
    }
    if (this.isLocked) {
      floatText(this.levelFuncCfg?.Tips1_l ?? "");
      return;
    }
    if (mode.id === CHAMPIONSHIP && !Championship.season.isopen) {
      floatText(text("challenge.desc_0"));
      return;
    }
    if (mode.panelClass) this.open(mode);
    this.SetData(mode);
  }

  private open({ panelClass, panelParam }: Mode): void {
    const isFirstKind = Number(panelParam[0]) === 1;
    // The light goes out while the mode's panel is open. Scrolling can't bring it back until
    // SetEffectEnabled(true) is called again.
    openPanel(panelClass as PanelName, { panelType: panelParam as [tab?: number] }, (panel: BaseControl) => {
      if (isFirstKind) panel.SetValue(InitState, true);
      playMusic("challenge.mp3");
      this.SetEffectEnabled(false);
    });
  }

  override Release(): void {
    this.SetData(null);
    super.Release();
  }
}
