/*
 * Loads an animation, waits out a delay, then puts a player on the layer and runs it once; the end
 * of that loop finishes the action. Finishing and cancelling share one clean-up, which also stops
 * a start that is still pending.
 */
import { Clock, type Group, registered } from "#engine";
import { Action, Console, DragonBones, Load } from "#framework";

/** Plays an animation once at a place of a layer and ends with it. */
@registered("game.common.actions.ActionArmature")
export class ActionArmature extends Action {
  private readonly animationName = "normal";
  private x = 0;
  private y = 0;
  private delay = 0;
  private dbName = "";
  private layer: Group | null = null;
  private effect: DragonBones | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;

  setPostion(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  setDelayTime(ms: number): void {
    this.delay = ms;
  }

  setDbName(name: string): void {
    this.dbName = name;
  }

  setLayer(layer: Group): void {
    this.layer = layer;
  }

  override OnExecute(): void {
    Console.log("ActionArmature", Clock.now());
    const player = new DragonBones();
    this.effect = player;
    Load.Ins().load(
      DragonBones.getLoadResGroup(this.dbName),
      () => {
        // If the action ended or ran anew while loading, the field no longer holds this player,
        // and nothing starts.
        if (this.effect === player) this.timer = setTimeout(() => this.play(player), this.delay);
      },
      this,
      false,
    );
  }

  private play(player: DragonBones): void {
    Console.log("ActionArmature", Clock.now(), "read");
    player.x = this.x;
    player.y = this.y;
    this.layer?.addChild(player);
    // Set before loading begins, so that an end that comes at once isn't missed.
    player.addLoopCompleteEvent(() => this.Finish());
    player.Load(this.dbName, 1, () => player.play(this.animationName, 1));
  }

  override OnFinish(): void {
    this.release();
    Console.log("ActionArmature", Clock.now(), "end");
  }

  override OnCancel(): void {
    this.release();
  }

  /**
   * Nulling the field makes a late load fail its check, and a second call finds no player left to
   * release.
   */
  private release(): void {
    clearTimeout(this.timer);
    this.effect?.Release(true);
    this.effect?.removeFromParent();
    this.effect = null;
  }
}
