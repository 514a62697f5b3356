import { registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead } from "#protocol";
import { Game } from "#runtime";
import { Dialog } from "#uikit";

const SHOWN_RIGHTS = 12;

/** Which rank may do what. */
@registered("game.ui.guild.GuildPowerMain")
export class GuildPowerMain extends skinned(Dialog, "ui_guild_power_main") {
  override OnLoad(): void {
    super.OnLoad();
    for (const { id, permissions } of Game.ConfigData.getTableArray(CfgHead.guild_permissions)) {
      for (let right = 1; right <= SHOWN_RIGHTS; right++) {
        const star = this.getPart(`star_${id}_${right}`);
        if (star) star.visible = permissions.includes(right);
      }
    }
  }
}
