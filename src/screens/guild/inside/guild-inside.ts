/*
 * Joins the two pages of a member's view under their tabs and opens the wanted one first.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { TabPage } from "#uikit";
import { GuildInfoPart } from "./guild-info-part";
import { GuildMemberPart } from "./guild-member-part";

/** The player's own guild: the hall, and who belongs to it. */
@registered("game.ui.guild.inside.GuildInside")
export class GuildInside extends skinned(TabPage, "ui_guild_inside") {
  /**
   * Switches the tab from code; it is set on loading and can't be called earlier.
   */
  changeTabHandler!: (tab: number) => void;

  override OnLoad(): void {
    super.OnLoad();
    const pages = [GuildInfoPart, GuildMemberPart];
    this.changeTabHandler = this.tabPages([this.tab_0, this.tab_1], this.partGroup, pages, this.wantedTab);
  }
}
