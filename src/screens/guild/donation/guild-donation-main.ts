/*
 * Holds the two donation pages as tabs and lights the red dots on them. It sends no question of
 * its own for the dots: the pages ask, and the panel listens to the same answers. A guild edit
 * that succeeds closes it.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, type DseGuildDonate, MsgHead } from "#protocol";
import { GuildWay } from "#protocol/requests/guild";
import { Gate } from "#protocol/requests/options";
import { Prop, User } from "#rules";
import { floatError, Game } from "#runtime";
import { CommonTop, FullPanel, TopCommonId } from "#uikit";
import { GetEnterDetailByID } from "../../feature-gate";
import { askForGuild, closeWithGuild } from "../membership";
import { GuildDonationMagatamaPart } from "./guild-donation-magatama-part";
import { GuildDonationMaterialPart } from "./guild-donation-material-part";

/** Oil for the lamp: money or materials, and what the guild gives in return. */
@registered("game.ui.guild.GuildDonationMain")
export class GuildDonationMain extends skinned(FullPanel, "ui_guild_donation_main") {
  override Load(): void {
    if (GetEnterDetailByID(Gate.GuildDonations)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    closeWithGuild(this);
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.GuildDonation);
    // Stands before `tabPages`, whose pages ask for the state as they load, so the first answer
    // finds the dots' listener in place.
    this.listen(MsgHead.DseGuildDonate, this.light);
    this.listen(MsgHead.DseGuildEdit, ({ res }) => {
      if (res === 0) this.Release();
      floatError(res, MsgHead.DseGuildEdit);
    });
    this.own(() => askForGuild(GuildWay.Info), "guild");
    const pages = [GuildDonationMagatamaPart, GuildDonationMaterialPart];
    this.tabPages([this.tab_0, this.tab_1], this.partGroup, pages, this.wantedTab);
  }

  /** Red dots: for money only while the first option is untouched, for materials until anybody in the guild has given. */
  private light(state: DseGuildDonate): void {
    // After a refusal the dots stay as they were.
    if (state.res) return;
    const { moneydonatelist, materialdonatelist, materialtimes, guildmaterialtimes } = state;
    const affords = (id: number) => {
      const row = Game.ConfigData.getValue(CfgHead.guild_donation_magatama, id);
      return !!row && User.getValueByDropType(row.type, row.Item) >= row.Count;
    };
    // Stops at the first option that was given already or can be paid. If the first is too dear
    // and the second is affordable and unused, the second lights the dot; if the first was given
    // once, the dot stays dark whatever the others cost. With nothing found it is dark too.
    const first = moneydonatelist.find(({ id, times }) => times !== 0 || affords(id));
    this.redpoint_magatama.visible = first?.times === 0;
    const hasMore = (id: number) => {
      const row = Game.ConfigData.getValue(CfgHead.guild_donation_material, id);
      return !!row && Prop.getPropItemCount(row.Item) > row.Count;
    };
    const isUntouched = !materialtimes && !guildmaterialtimes;
    this.redpoint_material.visible = isUntouched && materialdonatelist.some(({ id }) => hasMore(id));
  }
}
