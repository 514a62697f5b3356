/*
 * Asks a yes or no question before something that can't be missed by accident, and runs the
 * callback it was given after a yes.
 */
import { registered } from "#engine";
import { ModalType, skinned } from "#framework";
import { Dialog } from "#uikit";

/** Asks before all trophies go. Its data is what happens then. */
@registered("game.ui.worldActivities.WorldBossExchangeConfirm")
export class WorldBossExchangeConfirm extends skinned(Dialog, "ui_guild_world_boss_exchange_confirm") {
  declare data: () => void;

  constructor() {
    super();
    this.SetValues({ modalType: ModalType.Block });
  }

  override OnLoad(): void {
    super.OnLoad();
    this.onTap(this.btnConfirm, () => {
      // Taken out before Release, so that running the callback needs nothing from the closed
      // dialog.
      const { data: confirmed } = this;
      this.Release();
      confirmed();
    });
  }
}
