/*
 * Shows up to three goal buttons on the main screen and repeats an animation on each, with a pause
 * between rounds. Every draw throws the old buttons away and builds new ones. `buttons` and
 * `pauses` are kept in step by clear, which ends what is running before a button is destroyed.
 */
import { Component, registered, UIEvent } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { MsgHead } from "#protocol";
import { Game, openPanel } from "#runtime";
import { Entry } from "#screens/home/entry";

type GoalButton = Component & SkinParts["spirit_target_btn"];

const MOST = 3;
const PAUSE = 3000;

/** The goals of the line-up: a numbered button for each, which draws the eye from time to time. */
@registered("game.ui.spiritsSystem.SpiritTargetIcon", "game.ui.mainFace.IActivity", "game.ui.mainFace.IActivityStatus")
export class SpiritTargetIcon extends Entry {
  private buttons: GoalButton[] = [];
  /** End the pauses between the animations. */
  private readonly pauses = new Map<GoalButton, () => void>();

  OnLoad(): void {
    this.drawOn(this.draw, MsgHead.DseSpiritTargetInfo);
  }

  private draw(): void {
    this.clear();
    const { id: goals = [], reddot = [] } = Game.GameData.getValue(MsgHead.DseSpiritTargetInfo) ?? {};
    this.mainFace.spiritTargetGroup.visible = goals.length > 0;
    // Dots belong to goals by their place in the list; a goal without an entry has none.
    this.buttons = goals.slice(0, MOST).map((goal, place) => this.addButton(goal, !!reddot[place]));
  }

  private addButton(goal: number, isDone: boolean): GoalButton {
    const button = new Component() as GoalButton;
    button.skinName = "spirit_target_btn";
    button.data = goal;
    button.touchChildren = false;
    button.bitTxt.text = String(goal);
    button.dot.visible = isDone;
    button.on(UIEvent.Tap, () => openPanel("game.ui.spiritsSystem.SpiritTargetMain", { panelType: [goal] }));
    // Each round ends in a wait of 3000 ms, whose canceller replaces the last one. If the icon is
    // disabled when the wait is over, nothing plays until SetEnabled starts it again.
    button.a1.on(UIEvent.Complete, () => {
      button.a1.stop();
      this.pauses.set(
        button,
        this.after(PAUSE, () => this.GetEnabled() && button.a1.play()),
      );
    });
    button.a1.play();
    this.mainFace.spiritTargetItemGroup.addChild(button);
    return button;
  }

  override SetEnabled(enabled: boolean): void {
    super.SetEnabled(enabled);
    for (const { a1 } of this.buttons) {
      if (enabled) a1.play();
      else a1.pause();
    }
  }

  private clear(): void {
    for (const button of this.buttons) {
      button.a1.stop();
      // A pause left running would play the animation of a destroyed button.
      this.pauses.get(button)?.();
      button.destroy();
    }
    this.pauses.clear();
    this.buttons = [];
  }

  override OnRelease(): void {
    this.clear();
    super.OnRelease();
  }
}
