import { registerClass } from "#engine";

/** Stand-ins for the kit's dialogs, which tests of the rooms below it can't load. */
export const shown = {
  /** Texts of the floating lines, or the arguments of error lines. */
  floating: [] as unknown[],
  question: null as null | { text: string; isNotice: boolean; yes(): void; no(): void },
};

class TestFloatUI {
  static Ins = new TestFloatUI();
  addText = (text: string) => shown.floating.push(text);
  addIdByText = (...args: unknown[]) => shown.floating.push(args);
}

class TestConfirmUI {
  static Ins = new TestConfirmUI();
  private isNotice = false;

  setButton(_yes: string, _no: string, _yesVisible: boolean, noVisible: boolean): void {
    this.isNotice = !noVisible;
  }

  setContent(owner: unknown, text: string, _title: string, yes?: () => void, no?: () => void): void {
    const { isNotice } = this;
    shown.question = { text, isNotice, yes: () => yes?.call(owner), no: () => no?.call(owner) };
  }

  Load(): void {}

  Release(): void {
    shown.question = null;
  }

  asks = (text: string) => shown.question?.text === text;
}

export function useTestDialogs(): void {
  registerClass("game.ui.alert.FloatUI", TestFloatUI);
  registerClass("game.ui.alert.ConfirmUI", TestConfirmUI);
  shown.floating = [];
  shown.question = null;
}
