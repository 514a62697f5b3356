/*
 * Shows what the latest draw brought, read from the stored answer and not passed in by the opener,
 * so reopening shows the same drops. Another draw goes through the function in data once this
 * panel has closed. While luck lasts, cells with the event's spirit are marked, and
 * lastLucklyTime, which outlives the panel, keeps one luck from being celebrated twice.
 */
import { Image, registered, skinned } from "#engine";
import { DragonBones } from "#framework";
import { MsgHead } from "#protocol";
import { FallDraw } from "#protocol/requests/games";
import { Drop } from "#rules";
import { CONGRATULATIONS, congratulate, Dialog, DropLayout, EffectPlayer, type ItemGrid } from "#uikit";
import { showPrices } from "./draw-buttons";
import { fallSettings, lastFall, luckEnd } from "./event";

const LUCK = "ui_effect_spiritsfall";

/** The luck that has been celebrated: each is only once. */
let lastLucklyTime = "0";

/** What the last draw has brought. Its data draws again; it never does so by itself. */
@registered("game.ui.activity.ShiShenJiangLinChouJiang")
export class ShiShenJiangLinChouJiang extends skinned(Dialog, "ui_spirits_fall_getreward") {
  declare data: (param: FallDraw) => void;

  constructor() {
    super();
    this.resGroupArr = [...DragonBones.getLoadResGroup(CONGRATULATIONS), ...DragonBones.getLoadResGroup(LUCK)];
  }

  override OnLoad(): void {
    super.OnLoad();
    congratulate(this, this.congratulationGroup);
    this.onTap(this.summon1, () => this.again(FallDraw.One));
    this.onTap(this.summon10, () => this.again(FallDraw.Ten));
    this.showDrops();
    this.drawOn(() => showPrices(this), MsgHead.DseLimitSpiritFall);
  }

  private again(param: FallDraw): void {
    // The callback is taken out before the panel is released, so the call does not depend on what
    // Release leaves behind.
    const { data } = this;
    this.Release();
    data(param);
  }

  private showDrops(): void {
    const fall = lastFall();
    const drops = Drop.getDropDataList(fall.droplist);
    const isOne = fall.param === FallDraw.One;
    this.state = isOne ? "small" : "big";
    if (isOne) this.one.SetData(drops[0]);
    else this.ten.refreshData(drops, DropLayout.Grid);
    // Without running luck luckEnd gives 0, and neither marks nor effect are added.
    if (!luckEnd(fall)) return;
    const cells = isOne ? [this.one] : this.ten.cells;
    for (const [i, cell] of cells.entries()) {
      // The grid may hold more cells than there are drops, hence the optional id.
      if (drops[i]?.id === fallSettings().spirit) this.mark(cell as ItemGrid, isOne ? 65 : 55);
    }
    const { luckstarttime = "0" } = fall;
    // The start time identifies a luck: the same one still gets its marks above, but no second
    // effect.
    if (luckstarttime === lastLucklyTime) return;
    lastLucklyTime = luckstarttime;
    new EffectPlayer(this, this.luckGroup, LUCK).playLoop("01");
  }

  /** Luck had a hand in this one. */
  private mark(cell: ItemGrid, x: number): void {
    const up = new Image("assets/common/common_up.png");
    Object.assign(up, { x, y: -15 });
    cell.addChild(up);
    this.own(() => up.destroy());
  }
}
