/*
 * Walks towards a target with `CalculateNextPosition`, in two ways. `ActionMove` drives itself
 * with an interval timer and sets a node's x and y; `ActionSpriteMove` takes one step per
 * `OnUpdate` and moves its owner's `CenterPoint`. Both know that they have arrived when the next
 * position is the target object itself.
 */
import { type Node, registered } from "#engine";
import { CalculateNextPosition } from "../screen-coordinates";
import { SpriteShow } from "../sprite-show";
import { Action } from "./action";
import { SpriteAction } from "./sprite-action";

/** The part of a moving speed that one step covers. */
const STEP_FACTOR = 0.1;

/** Moves an object in a straight line, one step every 20 ms. */
@registered("game.common.actions.ActionMove")
export class ActionMove extends Action {
  private sprite: Node | null = null;
  private speed = 15;
  private target = { x: 0, y: 0 };
  private timer?: ReturnType<typeof setInterval>;

  SetSprite(sprite: Node): void {
    this.sprite = sprite;
  }

  SetMovingSpeed(speed: number): void {
    this.speed = speed;
  }

  SetTargetPostion(x: number, y: number): void {
    this.target = { x, y };
  }

  override OnExecute(): void {
    this.timer = setInterval(() => this.step(), 20);
  }

  private step(): void {
    // Without a sprite the target counts as reached, so the action finishes on its first step, 20
    // ms after the start.
    const next = this.sprite ? CalculateNextPosition(this.sprite, this.target, this.speed, STEP_FACTOR) : this.target;
    if (this.sprite) {
      this.sprite.x = next.x;
      this.sprite.y = next.y;
    }
    // Compares identity, not coordinates: an equal copy wouldn't end the move. At speed 15 a step
    // covers 1.5, so 15 pixels take ten steps or 200 ms.
    if (next === this.target) this.Finish();
  }

  /**
   * The timer runs apart from the ticks that the base class stops, so both endings must clear it;
   * otherwise `step` would go on and finish again.
   */
  override OnFinish(): void {
    clearInterval(this.timer);
  }

  override OnCancel(): void {
    clearInterval(this.timer);
  }
}

@registered("game.common.actions.ActionMoveBack")
export class ActionMoveBack extends ActionMove {}

/** Moves a fighter within its own queue. */
@registered("game.common.actions.ActionSpriteMove")
export class ActionSpriteMove extends SpriteAction {
  MovingSpeed = 15;
  ShowID: string = SpriteShow.standby;
  Target = { x: 0, y: 0 };

  override OnExecute(): void {
    if (this.Owner) this.Owner.Show = this.ShowID;
  }

  override OnUpdate(_time: number): boolean {
    if (!this.Owner) return false;
    const next = CalculateNextPosition(this.Owner.CenterPoint, this.Target, this.MovingSpeed, STEP_FACTOR);
    this.Owner.CenterPoint = next;
    if (next === this.Target) this.Finish();
    return false;
  }
}
