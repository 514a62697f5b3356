/*
 * Queues texts and runs them one at a time from right to left through a clipped window. Each run
 * ends by calling play again, which takes the next text or, when none is left, fades the window
 * out and removes it.
 */
import { Rect, registered, Tween } from "#engine";
import { Component, Config, HTMLParser, skinned } from "#framework";
import { Game } from "#runtime";

interface Notice {
  /** Styled text. */
  content: string;
  priority: number;
}

const FADE_MS = 200;

/** The broadcasts: one after the other runs through a narrow window, those of higher priority first. */
@registered("game.ui.alert.NoticeUI")
export class NoticeUI extends skinned(Component, "common_notice") {
  private static ins?: NoticeUI;
  readonly source: Notice[] = [];
  isPlay = false;

  constructor() {
    super();
    this.touchEnabled = this.touchChildren = false;
    this.window.clip = new Rect(0, 0, this.window.width, this.window.height);
  }

  static get Ins(): NoticeUI {
    NoticeUI.ins ??= new NoticeUI();
    return NoticeUI.ins;
  }

  addText(content: string, priority = 0): void {
    if (!content) return;
    this.source.push({ content, priority });
    // The sort is stable, so equal priorities keep their order of arrival. The running text has
    // already left the queue and isn't interrupted.
    this.source.sort((a, b) => b.priority - a.priority);
    if (!this.isPlay) this.play();
  }

  private play(): void {
    // Counted before the next text is taken out: one waiting runs 10000 ms, two or more run 5000
    // each.
    const ms = Math.max(10000 / this.source.length, 5000);
    const notice = this.source.shift();
    this.isPlay = notice !== undefined;
    if (!notice) {
      Tween.of<NoticeUI>(this, { override: true }).to({ alpha: 0 }, FADE_MS).call(this.removeFromParent, this);
      return;
    }
    this.labelBroadcast.runs = HTMLParser.parse(notice.content);
    this.labelBroadcast.x = this.window.width;
    this.x = Config.GameWidth - this.width - 30;
    this.y = 240;
    // Fades in only from off the stage; between two texts the window stays visible.
    if (!this.onStage) this.alpha = 0;
    Game.Layer.TipLayout.addChild(this);
    Tween.of<NoticeUI>(this, { override: true }).to({ alpha: 1 }, FADE_MS);
    Tween.of(this.labelBroadcast)
      .to({ x: 4 - this.window.width }, ms)
      .call(this.play, this);
  }
}
