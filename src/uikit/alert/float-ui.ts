import { Clock, Ease, registered, Tween } from "#engine";
import { Component, Config, HTMLParser, Strings, skinned } from "#framework";
import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { wrapEvenly } from "../wrap-evenly";

/** Where the lines stand and how long they stay. */
export const FloatUIInfo = {
  STARTY: 250,
  OFFSETY: 70,
  SHOWTIME: 1500,
};

const MOST_LINES = 3;
const TEXT_WIDTH = 540;
/** What is said again so soon is the same. */
const ECHO_MS = 10;
/** Pixels a tick on the way to a place that has become free. */
const RISE_SPEED = 4;

/** Placeholders without a value stay empty. */
const fill = (text: string, args: unknown) => Strings.Format(text, args ?? []).replace(/\{\d\}/g, "");

/** One line of text; it takes no touches. */
@registered("game.ui.alert.FloatUIItem")
export class FloatUIItem extends skinned(Component, "float_line") {
  readonly endTime = Clock.now() + FloatUIInfo.SHOWTIME;

  constructor(readonly html: string) {
    super();
    this.touchEnabled = this.touchChildren = false;
    this.content.runs = HTMLParser.parse(html);
    if (wrapEvenly(this.content, TEXT_WIDTH)) {
      // two lines of a smaller size need no more room than one
      this.content.size = 22;
      wrapEvenly(this.content, TEXT_WIDTH);
    }
    this.x = Math.floor((Config.GameWidth - this.width) / 2);
  }

  appear(): void {
    const { plate } = this;
    plate.pivotX = plate.width / 2;
    plate.pivotY = plate.y = plate.height / 2;
    plate.scaleX = plate.scaleY = 0.8;
    Tween.of(plate).to({ scaleX: 1, scaleY: 1 }, 200, Ease.backOut);
    this.alpha = 0;
    Tween.of<FloatUIItem>(this).to({ alpha: 1 }, 120);
  }

  leave(): void {
    Tween.of<FloatUIItem>(this, { override: true })
      .to({ alpha: 0, y: FloatUIInfo.STARTY - 200 }, 1000)
      .call(() => this.destroy());
  }
}

/** Short texts that rise in the middle of the screen and fade: what an action brought, or why it was refused. */
@registered("game.ui.alert.FloatUI")
export class FloatUI {
  private static ins?: FloatUI;
  /** The oldest first. */
  readonly showArr: FloatUIItem[] = [];

  constructor() {
    FloatUIInfo.STARTY = 0.38 * Config.GameHeight - 30;
  }

  static get Ins(): FloatUI {
    FloatUI.ins ??= new FloatUI();
    return FloatUI.ins;
  }

  /** The text may be styled. */
  addText(html: string): void {
    const line = new FloatUIItem(html);
    line.y = FloatUIInfo.STARTY + FloatUIInfo.OFFSETY * Math.min(this.showArr.length, MOST_LINES - 1);
    Game.Layer.TipLayout.addChild(line);
    line.appear();
    this.showArr.push(line);
    Clock.onTick(this.update, this);
  }

  /** Panels that lie above each other hear the same answer: it is told once. */
  addErrorText(text: string): void {
    const html = `<font color=0xffffff>${text}</font>`;
    const last = this.showArr.at(-1);
    const isEcho = last?.html === html && last.endTime - Clock.now() > FloatUIInfo.SHOWTIME - ECHO_MS;
    if (!isEcho) this.addText(html);
  }

  /**
   * What a server's refusal means: the text that `err_code` has for this reply and operation type, else the one that
   * it has for the error alone. `args` fill its placeholders.
   */
  addIdByText(errorId: number, args?: unknown, messageId?: number | null, subtype?: number | null): void {
    const key = 10_000_000 * (messageId ?? 0) + 10_000 * (messageId ? (subtype ?? 0) : 0) + errorId;
    const row = Game.ConfigData.getValue(CfgHead.err_code, key) ?? Game.ConfigData.getValue(CfgHead.err_code, errorId);
    this.addErrorText(row ? fill(row.ErrorWords_l, args) : `配置error_code中缺少ID：${errorId}`);
  }

  private update(): void {
    const now = Clock.now();
    const { showArr } = this;
    while (showArr.length && (showArr.length > MOST_LINES || showArr[0].endTime < now)) showArr.shift()?.leave();
    showArr.forEach((line, place) => {
      if (line.y > FloatUIInfo.STARTY + FloatUIInfo.OFFSETY * place) line.y -= RISE_SPEED;
    });
    if (!showArr.length) Clock.offTick(this.update, this);
  }
}
