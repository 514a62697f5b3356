/*
 * Ranks the guilds and lets the player search them, view one, open its board or apply to any. Each
 * list message replaces the kept ranking and ends a search. A search only looks through that kept
 * list and shows its single hit, so going back means asking for the ranking anew.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { MsgHead } from "#protocol";
import { GuildListType, GuildRefusal } from "#protocol/requests/guild";
import { Guild } from "#rules";
import type { GuildRecord } from "#rules/guild";
import { floatError, openPanel, send, text } from "#runtime";
import { CommonTop, FullPanel, medalOf, TopCommonId } from "#uikit";
import { GuildManager } from "./guild-manager";
import { showFlag } from "./membership";
import { findGuild } from "./outside/guild-join-part";

const LAST_MEDAL = 3;

@registered("game.ui.guild.GuildRankItem")
export class GuildRankItem extends skinned(ItemRenderer<GuildRecord>, "ui_guild_rank_item") {
  override dataChanged(): void {
    const { data, flagBgIdx, flagIconIdx } = this.data;
    const { rank, level, name, declar, membercount, membermaxcount, id } = data;
    showFlag(this.flagComp, flagBgIdx, flagIconIdx);
    this.levelTxt.text = level + text("guild.level");
    this.guildNameTxt.text = name;
    this.declarationTxt.text = declar;
    this.membersTxt.text = `${membercount}/${membermaxcount}`;
    this.rankIdTxt.text = String(rank);
    // Ranks 1 to 3 show a medal in place of the number.
    const hasMedal = rank <= LAST_MEDAL;
    this.rankIdTxt.visible = !hasMedal;
    this.rankIdImg.visible = hasMedal;
    this.rankIdImg.source = medalOf(rank);
    // The first three ranks have a background each and all later ones share the fourth: rank 2
    // takes 2, rank 50 takes 4.
    this.baseImg.source = `assets/common/commom_ui_rank_bg${Math.min(rank, LAST_MEDAL + 1)}.png`;
    this.meImg.visible = Guild.getMyGuild()?.data.id === id;
  }
}

/** All guilds by their rank. */
@registered("game.ui.guild.GuildRankMain")
export class GuildRankMain extends skinned(FullPanel, "ui_guild_rank_mian") {
  private rankArray: GuildRecord[] = [];
  private isSearching = false;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.GuildRank);
    this.myGuildRankIdTxt.text = text("guild.notOnTheList");
    this.searchTxt.text = "";
    this.quickBtn.visible = !Guild.isGuild();
    // The board expects its id inside an array, the info panel below a bare one.
    const openBoard = ({ data }: GuildRecord) => openPanel("game.ui.guild.GuildForeignMain", { data: [data.id] });
    const look = ({ data }: GuildRecord) => openPanel("game.ui.guild.GetGuildBaseInfo", { data: data.id });
    this.listRows(this.itemList, GuildRankItem, { foreignBtn: openBoard }, look);
    this.listen(MsgHead.DseGuildList, () => {
      // The list is read from the Guild rules, not from the message, so they must have taken it in
      // before this runs.
      this.rankArray = Guild.getJoinArray();
      this.isSearching = false;
      this.show(this.rankArray);
    });
    this.onTap(this.searchBtn, this.search);
    this.onTap(this.refreshBtn, this.ask);
    this.onTap(this.quickBtn, () => GuildManager.DceGuildApplyJoinSend("0", true));
    // During a search the button only leads back to the ranking; otherwise it closes the panel.
    this.onTap(this.closeBtn, () => (this.isSearching ? this.ask() : this.Release()));
    this.ask();
  }

  private ask(): void {
    // Cleared at once, so a second tap on close releases the panel even before the list arrives.
    this.isSearching = false;
    send(MsgHead.DceGuildList, { type: GuildListType.Ranking });
  }

  private show(guilds: GuildRecord[]): void {
    this.itemScroller.scrollV = 0;
    this.itemList.items = guilds;
    // Sought in the whole ranking, not in the guilds shown, so the own rank stays right while a
    // search shows another guild. If the own guild isn't listed, the text stays as it was.
    const own = this.rankArray.find(({ data }) => data.id === Guild.getMyGuild()?.data.id);
    if (own) this.myGuildRankIdTxt.text = String(own.data.rank);
  }

  private search(): void {
    // No request is sent; a guild outside the loaded ranking isn't found, and the list stays as it
    // is.
    const found = findGuild(this.rankArray, this.searchTxt.text);
    this.isSearching = !!found;
    if (found) this.show([found]);
    else floatError(GuildRefusal.NoSuchGuild);
  }
}
