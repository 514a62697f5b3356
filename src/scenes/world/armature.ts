import { Group, registered } from "#engine";
import { DragonBones } from "#framework";

const STAND_IN = "world_boss_replace";
/** Seen through the mist, until the beast itself has come. */
const MIST = 0.35;

/** What a beast does, and how much it takes to break that off. */
const CLIPS = { standby: 0, standby2: 1, hit: 10, dead: 11 };
export type Clip = keyof typeof CLIPS;

/** A beast's figure. A weaker clip doesn't break off a stronger one, and after each the beast rests. */
@registered("game.scene.world.component.WorldArmature")
export class WorldArmature extends Group {
  private readonly figure = Object.assign(new DragonBones(), { isOneOfMany: true });
  private readonly standIn = Object.assign(new DragonBones(), { isOneOfMany: true, alpha: MIST });
  private isHere = false;
  private doing: Clip = "standby";
  private passes = 0;
  private ended: (() => void) | undefined;

  constructor(name: string, ready: () => void) {
    super();
    this.addChild(this.standIn, this.figure);
    this.standIn.Load(STAND_IN, 1, () => this.standIn.play("standby", 0));
    this.figure.addLoopCompleteEvent(this.passed, this);
    this.figure.Load(name, 1, () => {
      // files that are missing or broken leave the other one in the mist
      if (!this.figure.frameCount("standby")?.frameCount) return;
      this.isHere = true;
      this.standIn.Release();
      this.figure.play("standby", 0);
      ready();
    });
  }

  static get files(): string[] {
    return DragonBones.getLoadResGroup(STAND_IN);
  }

  /** False when the beast isn't there yet or has better to do; `ended` isn't called then. */
  play(clip: Clip, times = 1, ended?: () => void): boolean {
    if (!this.isHere || CLIPS[clip] < CLIPS[this.doing] || !this.figure.play(clip, times)) return false;
    this.doing = clip;
    this.passes = times;
    this.ended = ended;
    return true;
  }

  private passed(): void {
    if (this.doing === "standby" || --this.passes > 0) return;
    const { ended } = this;
    this.doing = "standby";
    this.figure.play("standby", 0);
    ended?.();
  }

  override destroy(options?: Parameters<Group["destroy"]>[0]): void {
    for (const one of [this.figure, this.standIn]) one.destroy();
    super.destroy(options);
  }
}
