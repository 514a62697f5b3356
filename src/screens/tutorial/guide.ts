import { classNameOf, type Node } from "#engine";
import { GuideOverlay, type GuideRow } from "./guide-overlay";
import { controlOf, findControl, isAbsent, STOP, type Target } from "./target";

const LOOK = 100;
const SETTLE = 600;
/** Who has waited so long for a control that doesn't come gets the screen back. */
const PATIENCE = 10_000;
/** Whoever doesn't do in this time what the hand shows may not be able to. */
const LETS_GO = 30_000;

type MainFace = Node & { updateBones(): void };

/** A guide that leads from control to control: views announce themselves, and it finds in them what its row names. */
export abstract class Guide extends GuideOverlay {
  /** In ms: so long it waits for a control that something covers. */
  protected readonly endurance: number = Infinity;
  protected panelOrScene: object | null = null;
  protected mainFace: MainFace | null = null;
  private stopLooking: (() => void) | null = null;
  private endHolding: (() => void) | undefined;
  /** A panel has taken the screen over. */
  private isResting = false;
  /** Where the hand points. */
  private shown = "";
  /** Why the control isn't pointed at yet. */
  missing = "";
  /** In ms: without the control, while the view hasn't got it, with only the way to it, with the hand at one place. */
  private waited = 0;
  private absentFor = 0;
  private wayFor = 0;
  private pointedFor = 0;

  /** The view with the next control. Says whether it is the first one of the home screen. */
  protected arrived(view: object): boolean {
    this.panelOrScene = view;
    this.shown = "";
    this.setBattle(false);
    this.isResting = false;
    if (this.mainFace) return false;
    const type = classNameOf(view);
    if (type === "game.ui.mainFace.MainFace") this.mainFace = view as MainFace;
    if (type === "game.scene.MainScene") this.mainFace = (view as { getUIMainFace(): MainFace | null }).getUIMainFace();
    return !!this.mainFace;
  }

  /**
   * From then on the panel rules the screen, until the next view is announced or the next sub-step begins. What it waits
   * for may never come, and then the player gets the screen back.
   */
  override setBattle(stepAside = false): void {
    super.setBattle(stepAside);
    this.isResting = true;
    this.endHolding?.();
    if (stepAside) return;
    this.endHolding = this.after(PATIENCE, () => {
      if (this.mode !== "hold" || (this.isLooking && !this.isResting)) return;
      super.setBattle(true);
      this.isResting = false;
    });
  }

  /** A row may ask for a pause before its talk, or before its control is looked for. */
  protected afterDelay(row: GuideRow, act: () => void): void {
    if (row.Delay) this.after(row.Delay, () => this.row === row && act());
    else act();
  }

  protected get isLooking(): boolean {
    return !!this.stopLooking;
  }

  protected get view(): object | null {
    const { panelOrScene } = this;
    return panelOrScene && classNameOf(panelOrScene) === "game.scene.MainScene" ? this.mainFace : panelOrScene;
  }

  /**
   * Waits for the control and points at it, or at the way back to it. When it moves, the hand follows. What a panel does
   * to the screen meanwhile holds until the next announcement.
   */
  protected look(names: string, point = this.pointAtFound): void {
    this.endLooking();
    this.shown = "";
    this.isResting = false;
    this.waited = this.absentFor = this.wayFor = this.pointedFor = 0;
    if (this.mode === "message") super.setBattle(false);
    const stop = this.every(LOOK, () => {
      if (!this.isResting) this.search(names, point);
    });
    this.stopLooking = () => {
      stop();
      this.stopLooking = null;
    };
  }

  private pointAtFound(found: Target): void {
    // rewards speak for themselves
    this.pointAt(found, !found.isWay && !found.isAnywhere);
    if (found.isAnywhere) this.letGo();
  }

  private search(names: string, point: (found: Target) => void): void {
    const { view, mainFace } = this;
    const place = mainFace && !(view && controlOf(view, names)) && controlOf(mainFace, names) ? mainFace : view;
    let found = findControl(place, names, place === mainFace);
    // who opens a panel may announce it a moment later
    this.wayFor = typeof found !== "string" && found.isWay ? this.wayFor + LOOK : 0;
    if (this.wayFor && this.wayFor < SETTLE) found = "a panel lies over it";
    this.missing = typeof found === "string" ? found : "";
    if (found === STOP) this.giveUp();
    else if (typeof found === "string") this.wait(!!place && isAbsent(place, names));
    else this.follow(found, point);
  }

  /** What is covered will be free again; only what the view itself hasn't got won't come any more. */
  private wait(isAbsent: boolean): void {
    // whoever could touch everything may have opened what lies over it
    if (this.mode === "point") super.setBattle(this.pointedFor >= LETS_GO);
    this.shown = "";
    const isWaiting = this.mode === "hold" || this.mode === "aside";
    this.waited = isWaiting ? this.waited + LOOK : 0;
    this.absentFor = isWaiting && isAbsent ? this.absentFor + LOOK : 0;
    if (this.waited === PATIENCE) {
      console.warn(`the guide steps aside: ${this.missing}`);
      super.setBattle(true);
    }
    if (this.absentFor === PATIENCE || this.waited === this.endurance) this.giveUp();
  }

  private follow(target: Target, point: (found: Target) => void): void {
    const place = JSON.stringify(target);
    this.waited = this.absentFor = 0;
    this.pointedFor = place === this.shown ? this.pointedFor + LOOK : 0;
    if (this.pointedFor === LETS_GO) this.letGo();
    if (this.pointedFor) return;
    this.shown = place;
    point.call(this, target);
  }

  private giveUp(): void {
    this.endLooking();
    this.lost();
  }

  /** What it should point at doesn't exist for this player, who may have done it already. */
  protected abstract lost(): void;

  protected endLooking(): void {
    this.stopLooking?.();
  }

  override OnRelease(): void {
    this.endLooking();
    this.panelOrScene = this.mainFace = null;
    super.OnRelease();
  }
}
