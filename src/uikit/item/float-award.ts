import { Clock, type Node, registered } from "#engine";
import { Maths } from "#framework";
import { Game } from "#runtime";
import { DropItemIcon } from "./drop-item-icon";
import type { DropItemList } from "./drop-item-list";

const STEP_MS = 50;

/** One thing on its way: along a curve, smaller and smaller. */
@registered("game.ui.bagSystem.FloatAwardItem")
export class FloatAwardItem {
  /** How far it is, from 0 to 1. */
  count = 0;
  private readonly timer = setInterval(() => Clock.nextFrame(this.step, this), STEP_MS);

  constructor(
    readonly target: Node,
    readonly startX: number,
    readonly startY: number,
    readonly endX: number,
    readonly endY: number,
    readonly speed: number,
  ) {
    target.x = startX;
    target.y = startY;
    Game.Layer.TipLayout.addChild(target);
  }

  private step(): void {
    const { target, count, startX, startY, endX, endY } = this;
    if (count >= 1 || target.destroyed) {
      clearInterval(this.timer);
      target.removeFromParent();
      return;
    }
    const [bendX, bendY] = [startX + 100, startY - 100];
    target.scaleX = target.scaleY = 1.2 * (1 - count);
    const point = Maths.bazierTypeEvaluators(count, startX, startY, endX, endY, bendX, bendY, bendX, bendY);
    target.x = point.x;
    target.y = point.y;
    this.count += this.speed;
  }
}

/** Lets rewards fly to where they are counted. */
@registered("game.ui.bagSystem.FloatAward")
export class FloatAward {
  static readonly Ins = new FloatAward();

  /** From one point of the stage to another; the object is taken from wherever it is. */
  play(
    target: Node | null | undefined,
    startX: number,
    startY: number,
    endX: number,
    endY: number,
    speed = 0.08,
  ): void {
    if (target) new FloatAwardItem(target, startX, startY, endX, endY, speed);
  }
}

/** What is seen of a list flies down to the menu, where the bag is. */
export function flyToBag(list: DropItemList): void {
  const { stage } = list;
  if (!stage) return;
  for (const cell of list.cells) {
    const centre = cell.localToGlobal(cell.width / 2, cell.height / 2);
    if (cell.scaleX < 1 || !list.hitTest(centre.x, centre.y)) continue;
    const copy = new DropItemIcon();
    copy.isTip = copy.touchEnabled = false;
    copy.data = cell.data;
    const { x, y } = cell.localToGlobal(0, 0);
    FloatAward.Ins.play(copy, x, y, stage.width / 2, stage.height - 60);
  }
}
