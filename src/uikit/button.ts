import { classByName, Button as EngineButton, Image, type Node, registered, Tween, UIEvent } from "#engine";
import { Controller, Scenes, withOneTap } from "#framework";
import { MainScene, OpenPanelEvent, type PlaceName, type TabOf } from "#runtime";
import { playSound } from "./sounds";

/** Plays a sound when tapped and opens the panel that it names, so that skins need no code for their ways on. */
@registered("aui.Button")
export class Button extends withOneTap(EngineButton) {
  static readonly OpenPanelEvent = OpenPanelEvent;

  /** File name of the sound; empty plays the usual one. */
  soundId = "";
  /** Registered name of a panel or scene. */
  panelClass = "";
  /** The tab to open it with. */
  panelParam: string | number | undefined;
  /** Kept for the owner. */
  panelOpenLv: number | undefined;

  constructor() {
    super();
    this.on(UIEvent.Tap, this.answerTap, this);
  }

  private answerTap(): void {
    playSound(this.soundId || "button_normal.mp3");
    if (this.panelClass) Button.gotoPanel(this.panelClass as PlaceName, this.panelParam);
  }

  /** Other pictures for the skin's part `_Image1`; an empty name leaves that state as it is. */
  setButtonSkin(up = "", down = "", disabled = ""): void {
    for (const [state, source] of Object.entries({ up, down, disabled })) {
      if (source) this.setStateAttributes(state, "_Image1", { source });
    }
    const picture = this.getPart("_Image1");
    if (up && picture instanceof Image) picture.source = up;
    this.validateNow();
  }

  /** Goes to a scene or opens a panel, if the player's level allows it. */
  static gotoPanel<N extends PlaceName>(name: N, param?: TabOf<N> | string): void {
    if (name === "game.scene.MainScene") Scenes.Open(MainScene, MainScene.LoadMainSceneRes());
    else if (name === "game.scene.World") classByName("game.scene.World")?.EnterWorld();
    else Controller.SendName(OpenPanelEvent, [name, param]);
  }

  /** Draws the eye: pulses until the target's animations are stopped. */
  static buttonTween(target: Node): void {
    Tween.stopAll(target);
    Tween.of(target, { loop: true }).to({ scaleX: 1.2, scaleY: 1.2 }, 900).to({ scaleX: 1, scaleY: 1 }, 900);
  }
}
