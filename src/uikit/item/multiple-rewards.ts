/*
 * Celebrates one batch of rewards at a time. `show` loads the panel or queues the batch if the
 * panel is busy; `OnLoad` then draws the list, lets its cells pop up and calls the opening
 * callback. Up to eight rewards get names, while a longer list scrolls by itself. On release the
 * visible rewards fly to the bag, and the next queued batch follows a frame later.
 */
import { Clock, Ease, Group, Label, registered, TileLayout, type TouchEvent, Tween, UIEvent } from "#engine";
import { BaseControl, DragonBones, ModalType, ObjectState, ResizeAlign, skinned } from "#framework";
import type { DropDescriptor } from "#rules/drop";
import { Game } from "#runtime";
import { CONGRATULATIONS, congratulate } from "../congratulate";
import { guideClosed, guideOpened, tutorial } from "../guide/tutorial";
import { wrapEvenly } from "../wrap-evenly";
import { DropItemIcon } from "./drop-item-icon";
import { DropItemList, DropLayout } from "./drop-item-list";
import { flyToBag } from "./float-award";
import { welcomeSpirits } from "./reveal-spirits";

/** The rewards pop up one after the other. */
const FIRST_POP_MS = 150;
/**
 * The last of twelve rewards starts at 150 + 11 × 70 = 920 ms and stands at 1180 ms.
 */
const POP_GAP_MS = 70;
const POP_MS = 260;
/** A long list: so many are seen without scrolling. */
const COLUMNS = 4;
/**
 * Three rows fill the height of `DropLayout.Grid` exactly: 3 × 94 + 2 × 15 = 312.
 */
const ROWS_SEEN = 3;
const NAME_WIDTH = 112;
/** So many have their names below them, in rows of this height. */
const MOST_NAMED = 2 * COLUMNS;
/**
 * A cell of 94 and 74 below it for the name.
 */
const NAMED_ROW = 168;
const CELL = 94;

/** "You have received": the celebration over a list of rewards, its data. */
@registered("game.ui.bagSystem.MultipleRewards")
export class MultipleRewards extends skinned(BaseControl, "ui_bag_use_prop_multiple_rewards") {
  /**
   * `declare` creates no field, so the value that the base class holds isn't reset when this class
   * is constructed.
   */
  declare data: DropDescriptor[] | null;
  /** The most rewards that stand in one row. */
  static readonly AWARD_NUM = 4;
  private list: DropItemList | null = null;
  private names: Group | null = null;
  private onOpen: (() => void) | null = null;
  /**
   * Batches that came while another was on show, oldest first.
   */
  private further: DropDescriptor[][] = [];

  constructor() {
    super();
    this.resGroupArr = ["ui_bag_use_prop_multiple_rewards", ...DragonBones.getLoadResGroup(CONGRATULATIONS)];
    this.SetValues({ alignType: ResizeAlign.CENTER, modalType: ModalType.TapToClose });
  }

  show(rewards: DropDescriptor[]): void {
    // Any state but Initial means that a batch is loading, shown or leaving. An empty batch isn't
    // worth queuing.
    if (this.State !== ObjectState.Initial) {
      if (rewards.length) this.further.push(rewards);
      return;
    }
    this.data = rewards;
    this.Load();
  }

  /** Called once, at the end of the next opening. */
  setCall(callback: (() => void) | null, owner?: unknown): void {
    // The owner is bound here, since the callback is later called bare; null withdraws an earlier
    // one.
    this.onOpen = callback && (() => callback.call(owner));
  }

  override OnLoad(): void {
    super.OnLoad();
    const layer = Game.Layer.Uilayout;
    if (this.parent !== layer) layer.addChild(this);
    this.downGroup.visible = false;
    this.congratulationGroup.setChildIndex(congratulate(this, this.congratulationGroup), 1);
    this.leaveOnTap(this, this.tapped);
    this.leaveOnTap(this.point, this.Release);
    this.draw(this.data ?? []);
    this.onOpen?.();
  }

  /** A tap on a reward explains it. */
  private tapped({ target }: TouchEvent): void {
    if (!(target instanceof DropItemIcon)) this.Release();
  }

  private draw(rewards: readonly DropDescriptor[]): void {
    // The panel is used for batch after batch, so the list and names of the last one are taken
    // away first.
    this.list?.Release();
    this.names?.removeFromParent();
    const isLong = rewards.length > MultipleRewards.AWARD_NUM;
    const isNamed = rewards.length <= MOST_NAMED;
    this.state = isLong ? "long" : "short";
    const band = isLong ? this.bigBgImg : this.smallBgImg;
    // Five to eight rewards make two named rows: 64 + 2 × 168 = 400. From nine on there are at
    // least three rows, so the height stays at 41 + 3 × 109 = 368, where 109 is a cell and the
    // grid's gap of 15.
    if (isLong) band.height = isNamed ? 64 + 2 * NAMED_ROW : 41 + 109 * Math.min(ROWS_SEEN, rowsOf(rewards));
    this.footer.top = band.top + band.height;
    const list = new DropItemList();
    this.list = list;
    list.refreshData(rewards, isLong ? DropLayout.Grid : DropLayout.StillRow);
    list.centerX = 0;
    this.itemGroup.addChild(list);
    if (isNamed) this.nameRewards(rewards, list);
    else this.scrollThrough(list);
    this.popIn(list);
    welcomeSpirits(rewards);
    guideOpened(this);
  }

  /** When those that fit have been seen, down to the last one; a finger takes over. */
  private scrollThrough(list: DropItemList): void {
    const distance = list.maxScrollV;
    if (distance <= 0) return;
    // Waits 150 + 12 × 70 = 990 ms, until the pop of the twelfth reward has begun, then moves one
    // pixel per millisecond, as the distance is also the duration.
    this.tween(list)
      .wait(FIRST_POP_MS + COLUMNS * ROWS_SEEN * POP_GAP_MS)
      .to({ scrollV: distance }, distance);
    // Stops only the tween of the list; those of the cells have the cells as their targets and run
    // on.
    this.listenTo(list, UIEvent.ScrollStart, () => Tween.stopAll(list));
  }

  private nameRewards(rewards: readonly DropDescriptor[], list: DropItemList): void {
    const names = new Group();
    const columns = Math.min(COLUMNS, rewards.length);
    // The same gaps as in the layouts Grid and StillRow, because the layout set below replaces the
    // one the list came with.
    const gapX = rewards.length > COLUMNS ? 25 : 20;
    const rows = { columns, gapY: NAMED_ROW - CELL, rowHeight: CELL };
    if (list.viewport) list.viewport.layout = new TileLayout({ ...rows, gapX, columnWidth: CELL });
    // Two named rows need 336, more than the 312 that the grid layout gave the list.
    if (rewards.length > COLUMNS) list.height = rowsOf(rewards) * NAMED_ROW;
    // A name is wider than a cell, so its gap shrinks by the difference and both columns keep the
    // same step: 112 + 7 = 94 + 25 in a grid, 112 + 2 = 94 + 20 in a single row.
    names.layout = new TileLayout({ ...rows, gapX: gapX + CELL - NAME_WIDTH, columnWidth: NAME_WIDTH });
    Object.assign(names, { centerX: 0, y: 106 });
    for (const { name = "", nameColor = 0xffffff } of rewards) {
      const cell = new Group();
      cell.width = NAME_WIDTH;
      const label = new Label(name);
      Object.assign(label, { centerX: 0, size: 22, color: nameColor, align: "center", maxLines: 2, lineSpacing: 2 });
      wrapEvenly(label, NAME_WIDTH);
      cell.addChild(label);
      names.addChild(cell);
    }
    this.names = this.itemGroup.addChild(names);
  }

  /** One after the other. */
  private popIn(list: DropItemList): void {
    const { cells } = list;
    // With the pivot in the middle a cell grows from its centre instead of its corner.
    for (const cell of cells) Object.assign(cell, { pivotX: cell.width / 2, pivotY: cell.height / 2 });
    list.viewport?.invalidate();
    // The cells are arranged with their new pivots now, while they still have their full size;
    // only then are they shrunk to 0.
    list.validateNow();
    for (const [place, cell] of cells.entries()) {
      cell.scaleX = cell.scaleY = 0;
      this.tween<DropItemIcon>(cell)
        .wait(FIRST_POP_MS + place * POP_GAP_MS)
        .to({ scaleX: 1, scaleY: 1 }, POP_MS, Ease.backOut);
    }
  }

  override OnRelease(): void {
    tutorial()?.setBattle(false);
    guideClosed(this);
    // Has to precede the base release: `flyToBag` needs the list on the stage to find where the
    // cells are. Cells that haven't reached full size are left out, and during the tutorial
    // nothing flies.
    if (this.list && !tutorial()) flyToBag(this.list);
    super.OnRelease();
    // A callback belongs to one opening and must not fire for the next batch.
    this.onOpen = null;
    const next = this.further.shift();
    // Called before the state is Initial again, `show` would only put the batch back at the end of
    // the queue.
    if (next) Clock.nextFrame(() => this.show(next));
  }
}

const rowsOf = (rewards: readonly DropDescriptor[]) => Math.ceil(rewards.length / COLUMNS);
