import { type Node, registered } from "#engine";
import { DragonBones, owning } from "#framework";
import type { MainFace } from "./main-face";
import type { MenuType } from "./menu-type";

// the main face is made once, with all that lights it up
DragonBones.keep("ui_zhujianmian_ty_glow");

/**
 * A feature's hand on the home screen: an icon, a strip, a figure. The main face makes each entry once, and loads and
 * releases it with itself. What an entry adds through its own methods (`listen`, `tween`, …) ends with the release.
 */
@registered("game.ui.mainFace.Entry", "game.ui.mainFace.IFunc")
export abstract class Entry extends owning(Object) {
  /** Set before the entry is loaded. */
  mainFace!: MainFace;
  private enabled = false;

  abstract OnLoad(): void;

  GetEnabled(): boolean {
    return this.enabled;
  }

  /** Off while a panel lies over the home screen: nothing of the entry moves then. */
  SetEnabled(enabled: boolean): void {
    this.enabled = enabled;
  }

  /** Every second and a half while enabled. */
  OnUpdate(_now: number): void {}

  OnRelease(): void {
    this.endBelongings();
  }
}

export enum EntryStatus {
  Hidden = 0,
  Shown = 1,
  Glowing = 2,
}

export type MenuColumn = "RightMenu" | "Left1Menu" | "Left2Menu";

/** An entry with an icon in one of the columns. */
@registered("game.ui.mainFace.MenuEntry", "game.ui.mainFace.IActivity", "game.ui.mainFace.IActivityStatus")
export abstract class MenuEntry extends Entry {
  /** The icon, while the entry is loaded. */
  skinRoot: Node | null = null;
  light: DragonBones | null = null;
  protected status = EntryStatus.Hidden;

  constructor(
    readonly menuType: MenuType,
    private readonly column: MenuColumn,
  ) {
    super();
  }

  OnLoad(): void {
    this.mainFace[this.column].RegistActivity(this.menuType, this);
  }

  override OnRelease(): void {
    super.OnRelease();
    this.mainFace[this.column].UnregistActivity(this.menuType);
  }

  /** The column looks at it with every update. */
  GetStatus(): EntryStatus {
    return this.status;
  }

  SetStatus(status: EntryStatus): void {
    this.status = status;
  }

  abstract OnTouch(): void;

  override SetEnabled(enabled: boolean): void {
    super.SetEnabled(enabled);
    if (enabled) this.light?.play();
    else this.light?.stop();
  }

  /** A glow around the icon, made when it is first needed. */
  glow(): DragonBones {
    if (this.light) return this.light;
    const light = new DragonBones();
    this.light = light;
    light.removeGlobalEvent();
    light.x = 49;
    light.y = 54;
    light.Load("ui_zhujianmian_ty_glow", 1, () => {
      if (this.GetEnabled()) light.play();
    });
    return light;
  }
}
