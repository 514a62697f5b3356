/*
 * Moves the player's piece over the board, one square at a time, and calls back when the way is
 * done. A walk starts with a wriggle, then hop calls itself with the rest of the way until nothing
 * is left. Two tweens run side by side: the piece travels across the board while the figure inside
 * it leaps and squeezes, so neither disturbs the other.
 */
import { type Component, Ease, Group, type Image } from "#engine";
import type { BaseControl } from "#framework";
import { SQUARES } from "#protocol/requests/games";
import { EffectPlayer, playSound } from "#uikit";
import { facing } from "./board-way";

export const PIECE = "ui_boss_bailang_qingren";
/** The piece takes its time for a square. Who taps has it hurry. */
const [STEP_MS, HURRIED_MS] = [800, 110];
const PAUSE_MS = 10;

export type Land = Component & { eventicon: Image };

/** The player's piece, and how it gets from square to square. */
export class BoardPiece extends Group {
  isHurried = false;
  /** Where it stands; -1 before that is known. */
  square = -1;
  private readonly figure = new Group();
  private readonly look: EffectPlayer;

  constructor(
    private readonly panel: BaseControl,
    private readonly landAt: (square: number) => Land,
  ) {
    super();
    this.addChild(this.figure);
    this.scaleX = this.scaleY = 0.62;
    this.look = new EffectPlayer(panel, this.figure, PIECE);
    panel.own(() => {
      this.square = -1;
      this.destroy();
    });
  }

  /**
   * Puts the piece on a square at once, without a walk. The square is set first because the
   * direction it faces depends on it.
   */
  stand(square: number): void {
    this.square = square;
    const { x, y } = this.landAt(square);
    Object.assign(this, { x: x + 46, y: y + 46 });
    this.face("wait");
  }

  walk(way: number[], ended: () => void): void {
    this.wriggle();
    this.panel.after(this.isHurried ? HURRIED_MS : STEP_MS, () =>
      this.hop(way, () => {
        // Ends the wriggle as well if the way was empty and no hop has replaced it.
        this.panel.tween(this.figure, { override: true }).to({ scaleX: 1, scaleY: 1 }, 120, Ease.backOut);
        this.face("wait");
        ended();
      }),
    );
  }

  private face(what: "wait" | "run"): void {
    // The piece looks towards the next square; on the last one it looks towards square 1, not 0.
    const next = this.landAt(this.square < SQUARES - 1 ? this.square + 1 : 1);
    this.look.playLoop(`${what}_${facing(this.landAt(this.square), next)}`);
  }

  /** As one who is about to leap. */
  private wriggle(): void {
    this.panel
      .tween(this.figure, { override: true, loop: true })
      .to({ scaleX: 1.06, scaleY: 0.92, angle: 3 }, 120, Ease.sineInOut)
      .to({ scaleX: 1.02, scaleY: 0.97, angle: -3 }, 120, Ease.sineInOut);
  }

  private hop([square, ...rest]: number[], ended: () => void): void {
    if (square === undefined) {
      ended();
      return;
    }
    const { x, y } = this.landAt(square);
    // Read anew for each square, so a tap in the middle of a walk takes effect from the next hop
    // on.
    const ms = this.isHurried ? HURRIED_MS : STEP_MS;
    // The square is still the one being left, so the piece looks the way it is about to go.
    this.face("run");
    // it crouches, leaps, and stands for a moment
    this.panel
      .tween(this.figure, { override: true })
      .to({ scaleX: 1.08, scaleY: 0.9, angle: 0 }, ms * 0.2, Ease.sineOut)
      .to({ y: -54, scaleX: 0.95, scaleY: 1.06 }, ms * 0.25, Ease.quadOut)
      .to({ y: 0 }, ms * 0.2, Ease.quadIn)
      .to({ scaleX: 1.1, scaleY: 0.88 }, ms * 0.08)
      .to({ scaleX: 1, scaleY: 1 }, ms * 0.12, Ease.backOut);
    // Keeps time with the figure: a wait for the crouch, then travel for 0.45, the leap's 0.25 up
    // and 0.2 down. At 800 ms that is 160 of waiting, 360 of travel and 290 of standing, 810 in
    // all.
    this.panel
      .tween<BoardPiece>(this, { override: true })
      .wait(ms * 0.2)
      .to({ x: x + 46, y: y + 46 }, ms * 0.45)
      .call(() => {
        playSound("town_count.mp3");
        this.press(this.landAt(square));
        // Set on landing and before the next hop, which takes its direction from it.
        this.square = square;
      })
      .wait(ms * 0.35 + PAUSE_MS)
      .call(() => this.hop(rest, ended));
  }

  /** A stone gives way under the foot. */
  private press(stone: Land): void {
    // The height is noted before the stone sinks, so that it comes back to where it lay.
    const { y } = stone;
    this.panel
      .tween(stone)
      .to({ y: y + 9 }, 50, Ease.quadOut)
      .to({ y }, 190, Ease.backOut);
  }
}
