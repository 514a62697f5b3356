import { registered } from "#engine";
import {
  BaseControl,
  DisplayUtil,
  Effect,
  HTMLParser,
  ModalType,
  ObjectState,
  ResizeAlign,
  ResizeManager,
  skinned,
} from "#framework";
import { Game } from "#runtime";
import { wrapEvenly } from "../wrap-evenly";

// biome-ignore lint/suspicious/noExplicitAny: the asker chooses what its callback gets
type Callback = ((...args: any[]) => void) | null;

/** Nothing before the display texts are there: the first downloads may already fail. */
const usual = (key: string) => Game.language.common?.[key] ?? "";

const TEXT_WIDTH = 496;

const dialogs = new Map<typeof ConfirmUI, ConfirmUI>();

function sharedDialog(Dialog: typeof ConfirmUI): ConfirmUI {
  const dialog = dialogs.get(Dialog) ?? new Dialog();
  dialogs.set(Dialog, dialog);
  return dialog;
}

/** What the next question shows; each answer clears it. */
const blank = {
  thisObj: null as unknown,
  title: "",
  content: "",
  yesCall: null as Callback,
  noCall: null as Callback,
  yesLabel: null as string | null,
  noLabel: null as string | null,
  yesVisible: true,
  noVisible: true,
  args: [] as unknown[],
};

/**
 * The question dialog. It is closed before the answer's callback runs, so that the callback may ask again. A question
 * that comes while another one shows takes its place.
 */
@registered("game.ui.alert.ConfirmUI")
export class ConfirmUI extends skinned(BaseControl, "common_panel_confirm") {
  /** Where the buttons stand: one alone; of two, "yes" and "no". */
  protected _layout: { 1: [number]; 2: [yes: number, no: number] } = { 1: [264], 2: [406, 96] };
  private question = { ...blank };

  constructor() {
    super();
    this.isDestroyedOnRelease = true;
    // a battle closes the panels, but nobody has answered yet
    this.isSubPanel = true;
    this.SetValues({
      alignType: ResizeAlign.CENTER,
      modalType: ModalType.Block,
      fadeInEffect: Effect.uiScaleFadeIn,
    });
  }

  static get Ins(): ConfirmUI {
    // biome-ignore lint/complexity/noThisInStatic: each class that builds on this one has a dialog of its own
    return sharedDialog(this);
  }

  addText(thisObj: unknown, content: string, title?: string | null, yesCall?: Callback, noCall?: Callback): void {
    this.setContent(thisObj, content, title, yesCall, noCall);
    this.Load();
  }

  /** The text may be styled; "<font textAlign='left'>" in it aligns the whole. */
  setContent(
    thisObj: unknown,
    content: string,
    title: string | null = null,
    yesCall: Callback = null,
    noCall: Callback = null,
  ): void {
    this.change({ thisObj, content, title: title || usual("confirm_title"), yesCall, noCall });
  }

  /** A label that is null is the usual one. */
  setButton(yesLabel: string | null, noLabel: string | null, yesVisible = false, noVisible = false): void {
    this.change({ yesLabel, noLabel, yesVisible, noVisible });
  }

  setNoButtonVisible(noVisible = false): void {
    this.change({ noVisible });
  }

  /** What the callbacks are called with. */
  setParsm(args: unknown[]): void {
    this.question.args = args;
  }

  asks(content: string): boolean {
    return this.State === ObjectState.Ready && this.question.content === content;
  }

  private change(changes: Partial<typeof blank>): void {
    Object.assign(this.question, changes);
    if (this.State !== ObjectState.Ready) return;
    this.drawInfo();
    Effect.finishFade(this);
    ResizeManager.Refresh();
  }

  override OnLoad(): void {
    this.drawInfo();
    super.OnLoad();
    this.onTap(this.btnConfirm, () => this.answer(this.question.yesCall));
    this.onTap(this.btnCancel0, () => this.answer(this.question.noCall));
    Game.Layer.topLayout.addChild(this);
  }

  private drawInfo(): void {
    const { content, title, yesLabel, noLabel, yesVisible, noVisible } = this.question;
    this.tipsTitle.text = title;
    const tag = (align: string) => `<font textAlign='${align}'>`;
    const align = (["left", "right", "center"] as const).find((side) => content?.includes(tag(side))) ?? "center";
    const { tipsContent } = this;
    tipsContent.align = align;
    tipsContent.runs = HTMLParser.parse(content?.replace(tag(align), ""));
    tipsContent.width = align === "center" ? Number.NaN : TEXT_WIDTH;
    if (align === "center") wrapEvenly(tipsContent, TEXT_WIDTH);

    const { btnConfirm, btnCancel0, _layout } = this;
    btnConfirm.label = yesLabel ?? usual("confirm_yes");
    btnCancel0.label = noLabel ?? usual("confirm_no");
    btnConfirm.visible = yesVisible;
    btnCancel0.visible = noVisible;
    const [yes, no] = yesVisible && noVisible ? _layout[2] : [_layout[1][0], _layout[1][0]];
    btnConfirm.x = yes;
    btnCancel0.x = no;
    // the places for one and for two have different middles
    this.buttons.x = DisplayUtil.half(this.width - btnConfirm.width - yes - no);
  }

  private answer(call: Callback): void {
    const { thisObj, args } = this.question;
    this.Release();
    call?.apply(thisObj, args);
  }

  override OnRelease(): void {
    this.question = { ...blank };
    super.OnRelease();
  }
}

/** The same with a figure that asks. */
@registered("game.ui.alert.ConfirmUI1")
export class ConfirmUI1 extends ConfirmUI {
  constructor() {
    super();
    this.skinNameStr = "common_panel_confirm_npc";
  }
}
