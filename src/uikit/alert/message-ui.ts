import { Clock, Ease, registered } from "#engine";
import { Component, Config, Maths, skinned } from "#framework";
import { Game } from "#runtime";

export interface MessageData {
  upordowm: boolean;
  numberLb: number | string;
  icon: string | null;
  oldValue: number;
  newValue: number;
}

const RISE = { color: 0x48ff00, stroke: 0x1e5209, arrow: "assets/common/common_power_up.png" };
const FALL = { color: 0xff436f, stroke: 0x720c24, arrow: "assets/common/common_power_down.png" };

const ROLL_STEPS = 14;
const ROLL_STEP = 30;

/** How many digits, from the end, differ between two numbers. */
export function rollingDigits(oldValue: number, newValue: number): number {
  const [from, to] = [String(oldValue), String(newValue)];
  if (from.length !== to.length) return to.length;
  const same = [...to].findIndex((digit, place) => digit !== from[place]);
  return same < 0 ? 0 : to.length - same;
}

/** One pop-up: the change flies up beside the figure, whose digits roll to the new value. */
@registered("game.ui.alert.MessageUIItem")
export class MessageUIItem extends skinned(Component, "common_message") {
  showUI({ upordowm, numberLb, icon, oldValue, newValue }: MessageData): void {
    const look = upordowm ? RISE : FALL;
    this.touchEnabled = this.touchChildren = false;
    this.upordowm.source = look.arrow;
    this.numberLb.text = String(numberLb);
    this.numberLb.color = look.color;
    this.numberLb.strokeColor = look.stroke;
    this.icon.source = icon ?? "assets/common/common_new_e.png";
    this.fighting_capacity.text = String(oldValue);
    this.fighting_capacity.visible = false;
    // a celebration that comes at the same time keeps its lettering
    Game.Layer.TipLayout.addChildAt(this, 0);

    this.alpha = 0.3;
    this.tween<MessageUIItem>(this).to({ alpha: 1 }, 200, Ease.sineOut);
    this.imgBg.scaleX = 1.2;
    this.tween(this.imgBg).to({ scaleX: 1 }, 80, Ease.sineOut);
    this.icon.x = 100;
    this.tween(this.icon)
      .to({ x: 0 }, 80, Ease.sineOut)
      .call(() => {
        this.fighting_capacity.visible = true;
      });
    this.showChange();
    this.after(280, () => this.roll(oldValue, newValue));
  }

  private showChange(): void {
    const { groupBg, textGroup } = this;
    Object.assign(textGroup, { x: groupBg.x + groupBg.width - 30, y: 18, scaleX: 1.5, scaleY: 1.5, alpha: 0 });
    this.tween(textGroup)
      .to({ scaleX: 1, scaleY: 1, alpha: 1 }, 100, Ease.sineOut)
      .wait(300)
      .to({ y: -10, alpha: 0 }, 400, Ease.sineOut);
  }

  private roll(oldValue: number, newValue: number): void {
    const text = String(newValue);
    const rolling = rollingDigits(oldValue, newValue);
    let left = ROLL_STEPS;
    const stop = this.every(ROLL_STEP, () => {
      // a number doesn't begin with a zero
      const least = rolling === text.length ? 1 : 0;
      const digits = Array.from({ length: rolling }, (_, i) => Maths.randomInt(i ? 0 : least, 10)).join("");
      this.fighting_capacity.text = left > 0 ? text.slice(0, text.length - rolling) + digits : text;
      if (left-- > 0) return;
      stop();
      this.after(50, this.close);
    });
  }

  private close(): void {
    this.tween(this.imgBg).to({ scaleY: 0.5 }, 100);
    this.fade();
  }

  private fade(): void {
    this.tween<MessageUIItem>(this)
      .to({ alpha: 0 }, 100)
      .call(() => this.Release());
  }

  /** Makes room for the next one. */
  speedHide(): void {
    this.endBelongings();
    this.fade();
  }

  override Release(): void {
    super.Release();
    this.destroy();
  }
}

const SLOTS = 2;

/** Tells how the player's power changes. Two pop-ups have room at a time, and they start one after the other. */
@registered("game.ui.alert.MessageUI")
export class MessageUI {
  private static ins?: MessageUI;
  /** Least time between the starts of two pop-ups. */
  timeGap = 300;
  private nextStart = 0;
  private index = 0;
  private readonly shown: (MessageUIItem | undefined)[] = [];

  static get Ins(): MessageUI {
    MessageUI.ins ??= new MessageUI();
    return MessageUI.ins;
  }

  /** `content` says what changes; the pop-up shows its icon instead. */
  addText(
    _content: string,
    upordowm: boolean,
    numberLb: number | string,
    oldValue: number,
    newValue: number,
    icon: string | null = null,
  ): void {
    const now = Clock.now();
    const start = Math.max(now, this.nextStart);
    this.nextStart = start + this.timeGap;
    setTimeout(() => this.show({ upordowm, numberLb, icon, oldValue, newValue }), start - now);
  }

  private show(message: MessageData): void {
    if (this.index >= SLOTS || !this.isActive(0)) this.index = 0;
    const slot = this.index++;
    if (this.isActive(slot)) this.shown[slot]?.speedHide();
    const item = new MessageUIItem();
    item.x = (Config.GameWidth - item.width) / 2;
    // clear of the floating texts, which often come at the same time
    item.y = Config.GameHeight / 2 - 312 + slot * item.height;
    this.shown[slot] = item;
    item.showUI(message);
  }

  private isActive(slot: number): boolean {
    return this.shown[slot]?.destroyed === false;
  }

  hide(): void {
    for (const item of this.shown) if (item && !item.destroyed) item.Release();
  }
}
