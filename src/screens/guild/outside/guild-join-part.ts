import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { type DseGuildApplyJoin, MsgHead } from "#protocol";
import { ANY_GUILD, GuildListType, GuildRefusal } from "#protocol/requests/guild";
import { Guild } from "#rules";
import type { GuildRecord } from "#rules/guild";
import { floatError, Game, send, text } from "#runtime";
import { TabPage } from "#uikit";
import { GuildManager } from "../guild-manager";
import { showFlag } from "../membership";

const PAGE = 5;

@registered("game.ui.guild.GuildJoinItem")
export class GuildJoinItem extends skinned(ItemRenderer<GuildRecord>, "ui_gulid_join_item") {
  override dataChanged(): void {
    const { data, flagBgIdx, flagIconIdx } = this.data;
    showFlag(this.flagComp, flagBgIdx, flagIconIdx);
    this.levelTxt.text = data.level + text("world.desc_7");
    this.nameTxt.text = data.name;
    this.membersTxt.text = `${data.membercount}/${data.membermaxcount}`;
    this.joinTypeTxt.text = text(data.isauto ? "guild.des1" : "guild.des2");
    this.limitTxt.text = text("guild.des3") + data.applylevel + text("world.desc_7");
    this.declarationTxt.text = data.declar;
    this.applyBtn.visible = !data.isapplyed;
    this.cancelBtn.visible = data.isapplyed;
  }
}

/** By the whole name or the whole id. */
export const findGuild = (guilds: GuildRecord[], wanted: string) =>
  guilds.find(({ data }) => data.id === wanted || data.name === wanted);

/** Guilds that look for people, five at a time. */
@registered("game.ui.guild.outside.GuildJoinPart")
export class GuildJoinPart extends skinned(TabPage, "ui_gulid_join_part") {
  /** Guilds of the last list that haven't been shown. */
  private joinArray: GuildRecord[] = [];
  private curIdx = 0;

  override OnLoad(): void {
    super.OnLoad();
    this.joinArray = [];
    this.curIdx = 0;
    this.searchTxt.text = "";
    this.showFound(false);
    this.own(() => this.showFound(false), "found");
    const apply = (isjoin: boolean) => (guild: GuildRecord) => this.apply(guild.data.id, isjoin);
    this.listRows(this.itemList, GuildJoinItem, { applyBtn: apply(true), cancelBtn: apply(false) });
    this.listen(MsgHead.DseGuildList, this.listed);
    this.listen(MsgHead.DseGuildApplyJoin, this.answered);
    this.onTap(this.refreshBtn, this.turnPage);
    this.onTap(this.searchBtn, this.search);
    this.onTap(this.returnBtn, this.ask);
    this.onTap(this.quickBtn, () => this.apply(ANY_GUILD, true));
    this.ask();
  }

  private ask(): void {
    this.curIdx = 0;
    send(MsgHead.DceGuildList, { type: GuildListType.Join });
  }

  private apply(id: string, isjoin: boolean): void {
    GuildManager.DceGuildApplyJoinSend(id, isjoin);
  }

  private listed(): void {
    this.joinArray = Guild.getJoinArray().slice(PAGE * this.curIdx);
    this.showFound(false);
    this.itemList.items = this.joinArray.splice(0, PAGE);
  }

  private turnPage(): void {
    if (!this.joinArray.length) {
      this.ask();
      return;
    }
    this.itemList.items = this.joinArray.splice(0, PAGE);
    this.curIdx++;
  }

  private search(): void {
    const found = findGuild(Guild.getJoinArray(), this.searchTxt.text);
    if (!found) {
      floatError(GuildRefusal.NoSuchGuild);
      return;
    }
    this.showFound(true);
    this.itemList.items = [found];
  }

  /** The way back leads to the list while one guild is shown. */
  private showFound(isShown: boolean): void {
    this.returnBtn.visible = isShown;
    Game.Module.GetModule("game.ui.guild.GuildMain").closeGroup.visible = !isShown;
  }

  private answered({ res, isjoin }: DseGuildApplyJoin): void {
    if (res === 0) send(MsgHead.DceGuildList, { type: GuildListType.Join });
    floatError(res, MsgHead.DseGuildApplyJoin, isjoin ? 0 : 1);
  }
}
