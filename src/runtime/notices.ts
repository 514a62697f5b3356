import { classByName } from "#engine";
import type { MessageEntry } from "#framework";
import { BagRefusal } from "#protocol/requests/bag";
import { text } from "./language";

// What the player is told. The dialogs belong to a room above and are looked up when they are needed.

export interface Question {
  text: string;
  title?: string;
  yes?: () => void;
  no?: () => void;
  yesLabel?: string;
  noLabel?: string;
  /** There is nothing to choose: the "no" button is hidden. */
  isNotice?: boolean;
}

const floatUI = () => classByName("game.ui.alert.FloatUI")?.Ins;

/** Shows a floating text; it may be styled. */
export function floatText(text: string): void {
  floatUI()?.addText(text);
}

/**
 * Shows the text of a refusal: the one that `err_code` has for this reply and operation type, else the code's own.
 * `args` fill its placeholders: of a shortage, the name of what is missing.
 */
export function floatError(code: number, reply?: MessageEntry, type?: number, args?: unknown): void {
  const filled = code === BagRefusal.NotEnough ? (args ?? text("common.material")) : args;
  floatUI()?.addIdByText(code, filled, reply?.id, type);
}

/** Whether an answer is a refusal, which is told then: `if (refused(res)) return;` */
export function refused(code: number | undefined, reply?: MessageEntry, type?: number, args?: unknown): boolean {
  if (code) floatError(code, reply, type, args);
  return !!code;
}

/** Asks in the confirm dialog; false when there is none yet. */
export function confirm(
  question: Question,
  dialogName: `game.ui.alert.ConfirmUI${"" | "1"}` = "game.ui.alert.ConfirmUI",
): boolean {
  const dialog = classByName(dialogName)?.Ins;
  if (!dialog) return false;
  const yesLabel = question.yesLabel ?? text("common.confirm_yes");
  const noLabel = question.noLabel ?? text("common.confirm_no");
  dialog.setButton(yesLabel, noLabel, true, !question.isNotice);
  dialog.setContent(null, question.text, question.title ?? "", question.yes, question.no);
  dialog.Load();
  return true;
}

/** Takes back a question that has settled itself, unless another one has taken its place. */
export function withdraw(question: string): void {
  const dialog = classByName("game.ui.alert.ConfirmUI")?.Ins;
  if (dialog?.asks(question)) dialog.Release();
}
