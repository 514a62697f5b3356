/*
 * Draws the tabs of the ground panels: a kind with its tries left, and a step that is closed, open
 * or passed. The paths reuse the renders of the practice grounds and change only the names from
 * which pictures and texts are found.
 */
import { registered, skinned } from "#engine";
import { GRenderBase } from "#framework";
import { ChallengeRefusal } from "#protocol/requests/challenges";
import { floatError, text } from "#runtime";
import type { Kind, Step } from "./steps";

@registered("ExerciseAreaKindRender")
export class ExerciseAreaKindRender extends skinned(GRenderBase<Kind>, "ui_exercise_area_type") {
  /**
   * Typed as string, not as its literal, so that a subclass can put another name here.
   */
  protected readonly picture: string = "ui_exercise_area_icon";

  override SetData(kind: Kind | null): void {
    super.SetData(kind);
    if (!kind) return;
    this.kindIcon.source = `assets/ui/exercise_area/${this.picture}${kind.type}.png`;
    // The first stage speaks for the whole kind, so there must be one; GroundPanel.draw filters
    // out kinds without stages.
    const { remaintimes } = kind.stages[0];
    this.kindLeft.text = String(remaintimes);
    this.kindLeftGround.visible = this.kindLeft.visible = remaintimes > 0;
    this.SetSelected(false);
  }

  override SetSelected(selected: boolean): void {
    super.SetSelected(selected);
    this.choose.visible = selected;
  }
}

@registered("ExerciseAwakenKindRender")
export class ExerciseAwakenKindRender extends ExerciseAreaKindRender {
  protected override readonly picture = "ui_exercise_awaken_icon";
}

@registered("ExerciseAreaStageRender")
export class ExerciseAreaStageRender extends skinned(GRenderBase<Step>, "ui_exercise_area_level") {
  protected readonly section: string = "exerciseArea";

  override SetData(step: Step | null): void {
    super.SetData(step);
    if (!step) return;
    // Status below 0 is closed, 0 open, above 0 passed.
    const isOpen = step.status >= 0;
    // The index counts from 0, the text keys from 1: the first step reads flr1.
    const floor = text(`${this.section}.flr${this._index + 1}`);
    this.levelIcon.label = this.levelNone.text = floor;
    this.levelIcon.visible = isOpen;
    this.levelGray.visible = this.levelNone.visible = !isOpen;
    this.levelDone.visible = step.status > 0;
    this.levelIcon.touchEnabled = false;
  }

  /**
   * Refuses the choice of a closed step and says why. A render without data counts as closed.
   */
  override SelectEnabled(): boolean {
    const isOpen = (this._data?.status ?? -1) >= 0;
    if (!isOpen) floatError(ChallengeRefusal.NotPassedYet);
    return isOpen;
  }

  override SetSelected(selected: boolean): void {
    super.SetSelected(selected);
    // The chosen step's icon is disabled to mark it; SelectEnabled doesn't look at this.
    this.levelIcon.enabled = !selected;
  }
}

@registered("ExerciseAwakenStageRender")
export class ExerciseAwakenStageRender extends ExerciseAreaStageRender {
  protected override readonly section = "exerciseAwaken";
}
