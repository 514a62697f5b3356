import { UIValueType } from "#framework";
import { type DseUseItem, MsgHead } from "#protocol";
import { Dialog } from "#uikit";

/** Asks something before a thing is used, and closes with the answer to any use. Its opener's wishes hold once. */
export abstract class UseDialog extends Dialog {
  private onAnswer: ((isUsed: boolean) => void) | null = null;

  /** Tells whether the thing has been used. */
  setCall(owner: unknown, callback: (isUsed: boolean) => void): void {
    this.onAnswer = (isUsed) => callback.call(owner, isUsed);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listen(MsgHead.DseUseItem, this.answered);
  }

  private answered({ code }: DseUseItem): void {
    this.onAnswer?.(code === 0);
    this.Release();
  }

  override OnRelease(): void {
    this.onAnswer = null;
    this.SetValue(UIValueType.data, null);
    super.OnRelease();
  }
}
