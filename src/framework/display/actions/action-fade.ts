/*
 * Tweens the alpha of a node and then calls `onFaded`, where the subclass picks the ending: the
 * fade-in finishes, the fade-out cancels. Sprite, duration and target are read once, in
 * `OnExecute`, so they have to be set before it.
 */
import { type Node, registered, Tween } from "#engine";
import { Action } from "./action";

abstract class ActionFade extends Action {
  protected sprite: Node | null = null;
  private duration = 200;
  private tween?: Tween<Node>;

  constructor(private targetAlpha: number) {
    super();
  }

  SetSprite(sprite: Node): void {
    this.sprite = sprite;
  }

  SetDuration(ms: number): void {
    this.duration = ms;
  }

  SetTargetAlpha(alpha: number): void {
    this.targetAlpha = alpha;
  }

  protected abstract onFaded(): void;

  override OnExecute(): void {
    // With nothing to fade the action ends inside its own start, so a queue isn't held up.
    if (!this.sprite) this.onFaded();
    else this.tween = Tween.of(this.sprite).to({ alpha: this.targetAlpha }, this.duration).call(this.onFaded, this);
  }

  override OnCancel(): void {
    // A tween left running would call `onFaded` later and end the action twice.
    this.tween?.stop();
    this.sprite = null;
  }
}

@registered("game.common.actions.ActionFadeIn")
export class ActionFadeIn extends ActionFade {
  constructor() {
    super(1);
  }

  protected override onFaded(): void {
    this.Finish();
  }
}

/** Ends as cancelled, also when it has run to its end. */
@registered("game.common.actions.ActionFadeOut")
export class ActionFadeOut extends ActionFade {
  private autoRemove = false;

  constructor() {
    super(0);
  }

  SetAutoRemove(autoRemove: boolean): void {
    this.autoRemove = autoRemove;
  }

  protected override onFaded(): void {
    this.Cancel();
  }

  override OnCancel(): void {
    // Comes before `super.OnCancel`, which clears `sprite`; a cancel in mid-fade removes the node
    // as well.
    if (this.autoRemove) this.sprite?.removeFromParent();
    super.OnCancel();
  }
}
