import { type Group, registered, UIEvent } from "#engine";
import { DragonBones, State } from "#framework";
import { MsgHead } from "#protocol";
import { Game } from "#runtime";
import { Entry } from "../entry";

DragonBones.keep("ui_effect_moduleguide_point", "ui_effect_moduleguide");

/** From this chapter on nobody needs a hand any more. */
const GROWN_UP = 11;

/** On the strip of things to do: a hand that invites into a new chapter, and a light, brighter where something waits. */
@registered("game.ui.mainFace.ModuleGuideTips")
export class ModuleGuideTips extends Entry {
  /** The chapter into which the hand has invited. */
  private invited = 0;
  private moduleGuideHand: DragonBones | undefined;
  private moduleGuideBones: DragonBones | undefined;

  OnLoad(): void {
    this.listen(MsgHead.DseModuleGuide, this.refresh);
    this.listenTo(this.mainFace, UIEvent.Tap, () => this.moduleGuideHand?.removeFromParent());
    this.refresh();
  }

  private refresh(): void {
    const { chapter = 0, state = 0 } = Game.GameData.getValue(MsgHead.DseModuleGuide) ?? {};
    const isOpen = chapter > 0 && state !== 0;
    // the tutorial's own hand says when the strip can be touched
    if (isOpen && !State.Guide.IsNewPlayer2) this.shine();
    else this.moduleGuideBones?.removeFromParent();
    if (!isOpen || chapter >= GROWN_UP) this.moduleGuideHand?.removeFromParent();
    else if (chapter !== this.invited && !State.Guide.IsNewPlayer2 && !State.Guide.IsLevelGuide) {
      this.invited = chapter;
      this.invite();
    }
  }

  private invite(): void {
    const { module_guideGroup: place } = this.mainFace;
    this.moduleGuideHand ??= new DragonBones();
    put(this.moduleGuideHand, "ui_effect_moduleguide_point", () => "normal", place);
    Object.assign(this.moduleGuideHand, { x: place.width - 56, y: place.height / 2 + 10 });
  }

  private readonly light = () => (this.mainFace.moduleGuideState > 0 ? "get" : "normal");

  /** Not in the button that it lights up: its rays would make that as large as its neighbours. */
  private shine(): void {
    const { module_guideGroup: place } = this.mainFace;
    this.moduleGuideBones ??= new DragonBones();
    put(this.moduleGuideBones, "ui_effect_moduleguide", this.light, place);
    place.setChildIndex(this.moduleGuideBones, 1);
    Object.assign(this.moduleGuideBones, { x: place.width - 56, y: place.height / 2 });
  }

  override SetEnabled(enabled: boolean): void {
    super.SetEnabled(enabled);
    const { moduleGuideHand: hand, moduleGuideBones: light } = this;
    if (enabled) {
      hand?.play();
      light?.play(this.light(), 0);
    } else {
      hand?.stop();
      light?.stop();
    }
  }
}

function put(light: DragonBones, name: string, clip: () => string, place: Group): void {
  const play = () => light.play(clip(), 0);
  if (light.parent === place) {
    if (light.animationName !== clip()) play();
    return;
  }
  place.addChild(light);
  light.touchEnabled = light.touchChildren = false;
  if (!play()) light.Load(name, 1, play);
}
