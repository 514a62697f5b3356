import { registered } from "#engine";
import { ObjectState } from "#framework";
import type { Area } from "#uikit";
import { GuideOverlay } from "./guide-overlay";

/** Leaves one place of the screen touchable and points at it, for lessons outside the tutorial. Whoever lights it puts it out. */
@registered("game.ui.guide.commonGuide")
export class CommonGuide extends GuideOverlay {
  private static only: CommonGuide | undefined;
  private wanted: Area | "all" | undefined;

  static get Ins(): CommonGuide {
    CommonGuide.only ??= new CommonGuide();
    return CommonGuide.only;
  }

  setXY([x, y, width, height]: readonly [number, number, number, number]): void {
    this.show({ x, y, width, height });
  }

  /** Lets every touch through, or none. */
  setCover(isFull = false): void {
    this.show(isFull ? "all" : undefined);
  }

  private show(wanted: Area | "all" | undefined): void {
    this.wanted = wanted;
    if (this.State !== ObjectState.Ready) {
      if (wanted) this.Load();
    } else if (wanted && wanted !== "all") this.pointAt(wanted, false);
    else this.setBattle(!wanted);
  }

  override OnLoad(): void {
    super.OnLoad();
    this.show(this.wanted);
  }
}
