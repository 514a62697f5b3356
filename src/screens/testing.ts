import { beforeEach } from "vitest";
import { type BaseControl, type PanelValues, UIValueType } from "#framework";
import { Game } from "#runtime";
import type { TestGame } from "#runtime/testing/index";
import { ConfirmUI, FloatUI } from "#uikit";
import "#uikit/testing";

/** For tests of panels: they open with their real skins and texts. */

/** What an opener gives: `data` and `panelType`, and members of the panel. */
type Given<P> = Pick<PanelValues, "data" | "panelType"> & Partial<Omit<P, keyof BaseControl>>;

/** Opens a panel anew with what its opener would give it, and lets it come to rest. */
export function openPanel<P extends BaseControl>(game: TestGame, Panel: new () => P, given?: Given<P>): P {
  const panel = Game.Module.Get(Panel);
  panel.Release();
  const { data, panelType, ...members } = given ?? {};
  if (data !== undefined) panel.SetValue(UIValueType.data, data);
  if (panelType !== undefined) panel.SetValue(UIValueType.panelType, panelType);
  Object.assign(panel, members);
  panel.Load();
  game.stage.step(400);
  return panel;
}

/** What floated over the screen since the last call. */
export function told(): string[] {
  return FloatUI.Ins.showArr.splice(0).map((line) => line.content.text);
}

// what the test before it left on the screen
beforeEach(() => void told());

/** Answers the question that is shown, and gives it back. */
export async function answer(game: TestGame, isYes: boolean): Promise<string> {
  const dialog = ConfirmUI.Ins;
  await game.stage.wait(400);
  const question = dialog.tipsContent.text;
  game.stage.tap(isYes ? dialog.btnConfirm : dialog.btnCancel0);
  await game.stage.wait();
  return question;
}
