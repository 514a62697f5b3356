/*
 * Edits the two rules for joining, starting from those of the guild or from level 0 with automatic
 * approval if there is none. The level moves in steps between two configured limits, and
 * confirming sends both rules together.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { GuildRight } from "#protocol/requests/guild";
import { Option } from "#protocol/requests/options";
import { Guild, option } from "#rules";
import { Dialog } from "#uikit";
import { GuildManager } from "../guild-manager";
import { closeWithGuild, ifAllowed } from "../membership";

/** Who may join: from which level, and whether somebody looks at them first. */
@registered("game.ui.guild.GuildConfigApplayMain")
export class GuildConfigApplayMain extends skinned(Dialog, "ui_guild_config_applay_main") {
  private level = 0;

  override OnLoad(): void {
    super.OnLoad();
    closeWithGuild(this);
    const { applylevel = 0, autoapproval = true } = Guild.getMyGuild()?.data ?? {};
    this.level = applylevel;
    // A step of 0 moves nothing, but brings a level outside the limits back inside and writes it
    // to the field.
    this.step(0);
    (autoapproval ? this.autoRadio : this.checkRadio).selected = true;
    this.onTap(this.minusBtn, () => this.step(-1));
    this.onTap(this.plusBtn, () => this.step(1));
    this.onTap(this.btnCancel, this.Release);
    this.onTap(this.confirmBtn, () => {
      // The panel closes whatever comes of it; whoever has lost the right is told so and nothing
      // is sent.
      this.Release();
      const submit = () => GuildManager.DceGuildChangeApplyRuleSend(this.autoRadio.selected, this.level);
      ifAllowed(GuildRight.Rules, submit);
    });
  }

  private step(by: number): void {
    this.level = Math.min(option(Option.HighestJoinLevel), Math.max(option(Option.LowestJoinLevel), this.level + by));
    this.levelTxt.text = String(this.level);
  }
}
