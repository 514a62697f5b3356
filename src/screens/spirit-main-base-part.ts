import { registered } from "#engine";
import { BaseControl, Effect } from "#framework";
import { Game } from "#runtime";

/** A tab of the spirit panel. It fills its place there. */
@registered("game.ui.spiritsSystem.SpiritMainBasePart")
export class SpiritMainBasePart extends BaseControl {
  declare data: { tid: number };
  /** 1: the player's own spirits, 2: those of another player. */
  dataSource = 1;
  override isSubPanel = true;

  constructor() {
    super();
    this.left = this.right = this.top = this.bottom = 0;
  }

  /** Shows the spirit that the panel's data names. */
  setCurSpirits(..._args: unknown[]): void {}

  override OnLoad(): void {
    super.OnLoad();
    // the panel can't be closed while one of its tabs loads
    const { btnClose } = Game.Module.GetModule("game.ui.spiritsSystem.SpiritsMain");
    if (!btnClose) return;
    btnClose.enabled = true;
    Effect.SetDisabledColor(btnClose, false);
  }
}
