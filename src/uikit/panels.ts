import { type Button, type Group, type Node, Scroller, UIEvent } from "#engine";
import { BaseControl, Effect, ModalType, ResizeAlign } from "#framework";
import { Game } from "#runtime";

abstract class Tabbed extends BaseControl {
  private readonly pages = new Map<PageType, TabPage>();
  private shownPage: TabPage | undefined;

  protected get hasPage(): boolean {
    return !!this.shownPage;
  }

  /** Runs when the player comes back from a panel that lay over this one. */
  protected onReturn(act: () => void): void {
    const { Uilayout } = Game.Layer;
    this.listenTo(Uilayout, UIEvent.ChildRemoved, () => {
      const top = Uilayout.children.at(-1) as Node | undefined;
      if (top?.contains(this)) act.call(this);
    });
  }

  /** Shows a page in place of the one before. It closes with the panel. */
  protected showPage(page: TabPage | undefined, place: Group): void {
    this.shownPage?.Release();
    this.shownPage = page;
    this.own(() => {
      this.shownPage?.Release();
      this.shownPage = undefined;
    }, "page");
    if (!page) return;
    page.place = place;
    page.Load();
  }

  /** A page is made when it is first shown, and kept. */
  protected pageOf(type: PageType): TabPage {
    const page = this.pages.get(type) ?? new type();
    this.pages.set(type, page);
    return page;
  }

  /** As `tabButtons`, with a page for each tab. */
  protected tabPages(buttons: readonly Button[], place: Group, types: readonly PageType[], first = 0) {
    return this.tabButtons(buttons, (tab) => this.showPage(this.pageOf(types[tab]), place), first);
  }
}

/** A panel that lays itself on its layer. */
export abstract class Panel extends Tabbed {
  protected get layer(): Group {
    return Game.Layer.Uilayout;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.layer.addChild(this);
  }
}

type PageType = new () => TabPage;

/** What a tab of a panel shows. It fills its place, and loads and releases as panels do. */
export abstract class TabPage extends Tabbed {
  place!: Group;

  constructor() {
    super();
    this.isSubPanel = true;
    this.AutoRegisterToModuleManager = false;
    this.left = this.right = this.top = this.bottom = 0;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.place.addChild(this);
  }
}

/** Opens in the middle, over a mask. A tap beside it closes it, or the button at the bottom left. */
export abstract class Dialog extends Panel {
  constructor() {
    super();
    this.SetValues({
      alignType: ResizeAlign.CENTER,
      modalType: ModalType.TapToClose,
      closeType: 1,
      fadeInEffect: Effect.uiScaleFadeIn,
    });
  }

  override OnLoad(): void {
    super.OnLoad();
    scrollToTop(this);
  }
}

/** Whoever opens a list again begins at its first row. */
function scrollToTop(part: Node): void {
  if (part instanceof Scroller) part.scrollV = 0;
  for (const child of part.children) scrollToTop(child as Node);
}

/** A dialog that also lies over other dialogs. */
export abstract class TopDialog extends Dialog {
  protected override get layer(): Group {
    return Game.Layer.AlertUilayout;
  }
}

/** So much of somebody's hair may be behind the paper. */
const HAIR = 50;

/** Covers the screen. The pictures of its skin are there before it opens. */
export abstract class FullPanel extends Panel {
  constructor() {
    super();
    this.SetValues({ alignType: ResizeAlign.FILL, fadeInEffect: Effect.uiMoveDownFadeIn });
  }

  override wearSkin(name: string): void {
    super.wearSkin(name);
    this.resGroupArr = [name];
  }

  /** Whoever stands behind the paper leaves when a longer list would hide the face. */
  override OnLoad(): void {
    super.OnLoad();
    const [host, sheet] = [this.getPart("host"), this.getPart("sheet")];
    if (!host || !sheet) return;
    const look = () => {
      host.visible = sheet.y + sheet.height < host.y + HAIR;
    };
    this.listenTo(sheet, UIEvent.Resize, look);
    look();
  }
}
