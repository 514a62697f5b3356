/*
 * Animates the board's die from the tap to the result. `shake` lifts it into an endless rattle,
 * and either `fall` or `putBack` brings it down again. Two parts move apart from each other: the
 * cube carries place and scale, the face carries angle and picture. New tweens replace the looping
 * ones through `override`, but the timer that changes the sides must be stopped by hand.
 */
import { Ease, registered } from "#engine";
import { Component, skinned } from "#framework";
import { playSound } from "#uikit";

const TURN_MS = 75;
const HIGH = 210;

/** The die on the board. It is picked up with the tap, rattles until the throw is known, and falls on its side. */
@registered("game.ui.activity.MonopolyDiceUI")
export class MonopolyDiceUI extends skinned(Component, "monopoly_die") {
  private side = 6;
  private stopTurning: (() => void) | undefined;

  private show(side: number): void {
    this.side = side;
    this.face.source = `assets/ui/games/die_${side}.png`;
  }

  /** The shadow tells how high it is. */
  private readonly shadow = () => {
    // Up is negative: at y -210 this is 1, which gives alpha 0.35 and scaleX 0.7; on the ground it
    // is 0, which gives 1 and 1.3.
    const high = -this.cube.y / HIGH;
    this.shade.alpha = 1 - 0.65 * high;
    this.shade.scaleX = 1.3 - 0.6 * high;
  };

  shake(): void {
    playSound("town_morra.mp3");
    const onChange = this.shadow;
    this.tween(this.cube, { override: true, onChange })
      .to({ scaleX: 1.12, scaleY: 0.84 }, 60, Ease.quadOut)
      .to({ y: -HIGH, scaleX: 0.96, scaleY: 1.05 }, 240, Ease.quadOut)
      .call(() => {
        this.tween(this.cube, { override: true, loop: true, onChange })
          .to({ y: 26 - HIGH, x: 14 }, 90, Ease.sineInOut)
          .to({ y: -HIGH, x: -14 }, 90, Ease.sineInOut);
      });
    this.tween(this.face, { override: true, loop: true }).to({ angle: this.face.angle + 360 }, 430);
    // Only the newest stop function is kept, so an earlier timer must end before it is replaced.
    this.stopTurning?.();
    this.stopTurning = this.every(TURN_MS, () => this.show((this.side % 6) + 1));
  }

  /** It lands on the side before, lingers on the edge, and tips over. */
  fall(side: number, ended: () => void): void {
    // Any side but the result will do: 3 gives 4, and 6 wraps round to 1.
    const before = (side % 6) + 1;
    const onChange = this.shadow;
    this.tween(this.face, { override: true }).to({ angle: 720 - 14 }, 330);
    this.tween(this.cube, { override: true, onChange })
      .to({ x: -46, y: 0, scaleX: 1, scaleY: 1 }, 330, Ease.quadIn)
      .call(() => {
        // The timer has to stop first, or its next tick would paint over the side shown here.
        this.stopTurning?.();
        this.show(before);
        playSound("dice.mp3");
      })
      .to({ scaleX: 1.16, scaleY: 0.8 }, 50, Ease.quadOut)
      .to({ x: -18, y: -74, scaleX: 1, scaleY: 1 }, 170, Ease.quadOut)
      .to({ x: 0, y: 0 }, 150, Ease.quadIn)
      .to({ scaleX: 1.08, scaleY: 0.92 }, 40)
      .to({ scaleX: 1, scaleY: 1 }, 60)
      .call(() => this.tip(side, ended));
  }

  private tip(side: number, ended: () => void): void {
    this.tween(this.face, { override: true })
      .to({ angle: 720 + 16 }, 190, Ease.sineOut)
      .to({ scaleX: 0.35, angle: 720 + 40 }, 90, Ease.quadIn)
      .call(() => {
        // The side changes while the face is squeezed to 35% of its width, which hides the swap.
        this.show(side);
        playSound("town_strike.mp3");
      })
      .set({ angle: -24 })
      .to({ scaleX: 1, angle: 0 }, 130, Ease.backOut)
      .call(() => {
        this.tween(this.cube, { override: true })
          .to({ scaleX: 1.25, scaleY: 1.25 }, 110, Ease.quadOut)
          .to({ scaleX: 1, scaleY: 1 }, 160, Ease.sineInOut);
      })
      .wait(200)
      .call(ended);
  }

  /** The throw was refused: it is put back. */
  putBack(): void {
    this.stopTurning?.();
    this.tween(this.cube, { override: true, onChange: this.shadow }).to(
      { x: 0, y: 0, scaleX: 1, scaleY: 1 },
      220,
      Ease.quadIn,
    );
    this.tween(this.face, { override: true }).to({ angle: 0 }, 200);
  }
}
