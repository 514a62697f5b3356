import { type Node, Tween } from "#engine";

/** Shakes one object at a time; a request during a shake is dropped. */
export class ShakeTool {
  private static instance?: ShakeTool;

  private target: Node | null = null;
  private initX = 0;
  private initY = 0;
  private timer?: ReturnType<typeof setInterval>;

  static getInstance(): ShakeTool {
    ShakeTool.instance ??= new ShakeTool();
    return ShakeTool.instance;
  }

  /** `rate` jolts a second, at least two in all, each up to `maxDistance` away from the place of rest. */
  shakeObj(target: Node, seconds: number, rate: number, maxDistance: number): void {
    if (this.target) return;
    this.target = target;
    this.initX = target.x;
    this.initY = target.y;
    let jolts = Math.max(2, Math.floor(seconds * rate) || 0);
    this.timer = setInterval(() => {
      this.jolt(target, rate, maxDistance);
      if (--jolts === 0) this.stop();
    }, 1000 / rate);
  }

  stop(): void {
    clearInterval(this.timer);
    if (!this.target) return;
    Tween.stopAll(this.target);
    this.target.x = this.initX;
    this.target.y = this.initY;
    this.target = null;
  }

  private jolt(target: Node, rate: number, maxDistance: number): void {
    const away = () => (Math.random() * 2 - 1) * maxDistance;
    Tween.stopAll(target);
    target.x = this.initX + away();
    target.y = this.initY + away();
    Tween.of(target).to({ x: this.initX, y: this.initY }, 999 / rate);
  }
}
