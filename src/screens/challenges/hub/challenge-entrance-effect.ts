/*
 * Plays a skeleton animation with two particle sources beside it, in a group that takes no
 * touches. Start and Stop steer the animation alone, and `running` remembers which of them came
 * last, so that a repeated call changes nothing. Release stops the animation before it lets go of
 * it and leaves the parent.
 */
import { Group, registered } from "#engine";
import { DragonBones } from "#framework";
import { Particle } from "#uikit";

const [X, Y] = [360, 280];
const SPARKS: [name: string, x: number, y: number][] = [
  ["lizi02", 620, 230],
  ["lizi", 170, 440],
];

/** The light behind the sign in the middle. */
@registered("game.ui.challenge.ChallengeEntranceEffect")
export class ChallengeEntranceEffect extends Group {
  running = false;
  private readonly light = new DragonBones();

  constructor() {
    super();
    this.touchEnabled = this.touchChildren = false;
    this.light.position.set(X, Y);
    this.addChild(this.light);
    // they fly as long as they are on the stage
    for (const [name, x, y] of SPARKS) {
      const spark = new Particle();
      spark.resName = `assets/particle/ui_effect_challenge_${name}.png`;
      spark.openPanelPlay = true;
      spark.position.set(x, y);
      this.addChild(spark);
    }
    // Start may be called before the skeleton has loaded. The callback then begins the animation,
    // unless Stop has come in between.
    this.light.Load("ui_effect_challenge_entrance", 1, () => {
      if (this.running) this.light.play("normal", 0);
    });
  }

  Start(): void {
    if (this.running) return;
    this.running = true;
    this.light.play("normal", 0);
  }

  Stop(): void {
    if (!this.running) return;
    this.running = false;
    this.light.stop();
  }

  Release(): void {
    this.Stop();
    this.light.Release();
    this.removeFromParent();
  }
}
