/*
 * Builds the hub: a vertical scroller of mode signs with one light that follows the chosen sign.
 * Loading is held back until the feature gate agrees. OnLoad then prepares the light and the
 * margins, fills the scroller, chooses a sign and lights it, and registers the clean-up that
 * undoes this. A mode's panel calls back through TryActiveEffect when it closes.
 */
import { registered, skinned } from "#engine";
import { Config } from "#framework";
import { CfgHead } from "#protocol";
import { Gate } from "#protocol/requests/options";
import { Game } from "#runtime";
import { CommonTop, ExtraScroller, FullPanel, playMusic, showLevelGuide, TopCommonId } from "#uikit";
import { GetEnterDetailByID } from "../../feature-gate";
import { InitState } from "../init-state";
import { ChallengeEntranceEffect } from "./challenge-entrance-effect";
import { ChallengeEntranceOption, type Mode } from "./challenge-entrance-option";

const PADDING = 350;
/** The chosen sign hangs near the top: what else the day has is seen below it. */
const CHOSEN_TOP = 120;
/** Modes that stores don't see while they review the app. */
const HIDDEN_IN_REVIEW = [4, 7];

const LIGHT = ["lizi", "lizi02"].flatMap((name) =>
  ["plist", "png"].map((type) => `assets/particle/ui_effect_challenge_${name}.${type}`),
);

/** The way to all challenges: a string of signs, one for each mode. */
@registered("game.ui.challenge.ChallengeEntrance")
export class ChallengeEntrance extends skinned(FullPanel, "ui_challenge") {
  static readonly InitState = InitState;
  private carousel!: ExtraScroller<Mode>;
  /** Where the player left it for a fight. */
  private place = 0;

  constructor() {
    super();
    this.isShowLoading = false;
    this.isDestroyedOnRelease = true;
    this.resGroupArr.push("ui_challenge_icon", ...LIGHT);
  }

  override Load(): void {
    if (GetEnterDetailByID(Gate.Challenges)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.CHALLENGE);
    const Option = ChallengeEntranceOption;
    // The signs reach the light through this static field, so it is set before the scroller gets
    // its data.
    Option.effect = new ChallengeEntranceEffect();
    this.carousel = new ExtraScroller(this.iconScroller, this.icons, Option);
    // The rows read this for their height when they get their data, so it has to be set before
    // SetData. It comes to 350 + 120 = 470.
    Option.marginHeight = PADDING + CHOSEN_TOP;
    const modes = Game.ConfigData.getTableArray(CfgHead.challenge_data)
      .filter(({ id }) => !(Config.IsAudit && HIDDEN_IN_REVIEW.includes(id)))
      .toSorted((a, b) => a.sort - b.sort);
    this.carousel.SetData(modes);
    this.carousel.SetPaddingTop(PADDING);
    // The index and the chosen sign are read while the scroller still exists, hence its Release
    // comes after them.
    this.own(() => {
      this.place = this.carousel.GetSelectedIndex();
      this.selected?.SetEffectEnabled(false);
      Option.effect?.Release();
      this.carousel.Release();
      playMusic("main.mp3");
    });
    const wanted = modes.findIndex(({ id }) => id === this.wantedTab);
    // Without a wanted mode, or with one that isn't in the list, findIndex gives -1 and the
    // remembered place is used.
    this.setScrollerIndex(wanted >= 0 ? wanted : this.place);
    // Needs the line above: EnterFunction opens a sign that is in the middle and would merely
    // scroll to another one.
    if (wanted >= 0) this.selected?.EnterFunction();
    this.selected?.SetEffectEnabled(true);
    showLevelGuide(this);
  }

  private get selected(): ChallengeEntranceOption | undefined {
    return this.carousel.GetSelectedItem() as ChallengeEntranceOption | undefined;
  }

  setScrollerIndex(index: number): void {
    this.carousel.SetSelectedIndex(index);
  }

  /** A mode has closed: the light comes back. */
  TryActiveEffect(): void {
    // The call can come when the hub isn't shown, and then there is nothing to light.
    if (this.onStage) this.selected?.SetEffectEnabled(true);
  }

  get levelGuildGetChildJuexing() {
    return this.icons.children[1] ?? null;
  }
}
