import { Image, type Label, registered, type TextRun, UIEvent } from "#engine";
import { Component, skinned } from "#framework";

/** Stands for the currency icon, in a run that links to "img". */
const MARK = "[CS]";
/** Half as wide as the text is high, in any font. */
const BLANK = "\u2002";

const isIcon = ({ href, text }: TextRun) => href === "img" && text.includes(MARK);

/** A label with small currency icons in the middle of its sentences. */
@registered("game.component.GRichLabel")
export class GRichLabel extends skinned(Component, "common_rich_label") {
  private flow: TextRun[] = [];
  private icons: Image[] = [];

  constructor() {
    super();
    this.labelText.on(UIEvent.Resize, this.placeIcons, this);
  }

  /** Styled runs, as the parser gives them. */
  get text(): TextRun[] {
    return this.flow;
  }

  set text(flow: TextRun[]) {
    this.flow = flow;
    this.labelText.runs = flow.map((run) => (isIcon(run) ? { ...run, text: BLANK.repeat(run.text.length) } : run));
    this.placeIcons();
  }

  private placeIcons(): void {
    for (const icon of this.icons.splice(0)) icon.destroy();
    for (const { run, x, y, height } of this.labelText.placedRuns()) {
      if (run.href === "img" && run.text.startsWith(BLANK)) this.addIcon(x, y + height / 2);
    }
  }

  /** `x` is where the mark begins, `y` the middle of its line. */
  private addIcon(x: number, y: number): void {
    const fontSize = this.labelText.size;
    const size = fontSize + 10;
    const icon = new Image("assets/icon/currency/icon_gouyu_small.png");
    icon.includeInLayout = false;
    icon.width = icon.height = size;
    icon.x = x + (2 * fontSize - size) / 2;
    icon.y = y - size / 2;
    this.icons.push(this.addChild(icon));
  }

  get textColor(): string | number {
    return this.labelText.color;
  }

  set textColor(color: string | number) {
    this.labelText.color = color;
  }

  /** Colours of quality turn into ink; a label on indigo switches that off. */
  get onPaper(): boolean {
    return this.labelText.onPaper;
  }

  set onPaper(onPaper: boolean) {
    this.labelText.onPaper = onPaper;
  }

  get textAlign(): Label["align"] {
    return this.labelText.align;
  }

  set textAlign(align: Label["align"]) {
    this.labelText.align = align;
  }

  get verticalAlign(): Label["verticalAlign"] {
    return this.labelText.verticalAlign;
  }

  set verticalAlign(align: Label["verticalAlign"]) {
    this.labelText.verticalAlign = align;
  }

  get fontFamily(): string {
    return this.labelText.font;
  }

  set fontFamily(font: string) {
    this.labelText.font = font;
  }
}
