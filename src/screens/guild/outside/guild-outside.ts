import { registered } from "#engine";
import { skinned } from "#framework";
import { TabPage } from "#uikit";
import { GuildCreatePart } from "./guild-create-part";
import { GuildJoinPart } from "./guild-join-part";

/** The street where guilds hang out their flags, for players without one. */
@registered("game.ui.guild.outside.GuildOutside")
export class GuildOutside extends skinned(TabPage, "ui_guild_outside") {
  override OnLoad(): void {
    super.OnLoad();
    this.tabPages([this.tab_0, this.tab_1], this.partGroup, [GuildJoinPart, GuildCreatePart], this.wantedTab);
  }
}
