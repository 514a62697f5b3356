import { registered } from "#engine";
import { Strings, skinned, UIValueType } from "#framework";
import { type DseGuildApplyJoin, type DseGuildData, MsgHead } from "#protocol";
import { GuildWay } from "#protocol/requests/guild";
import { Gate } from "#protocol/requests/options";
import { Guild } from "#rules";
import { floatError, floatText, Game, MainScene, text } from "#runtime";
import { Button, CommonTop, FullPanel, TopCommonId } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { GuildInside } from "./inside/guild-inside";
import { askForGuild } from "./membership";
import { GuildOutside } from "./outside/guild-outside";

const enterWorld = () => Button.gotoPanel("game.scene.World");

/** The way into the guild: its hall, or the street where guilds look for people. */
@registered("game.ui.guild.GuildMain")
export class GuildMain extends skinned(FullPanel, "ui_guild_main") {
  guildInside: GuildInside | null = null;
  guildOutside: GuildOutside | null = null;
  private hasApplied = false;

  override Load(): void {
    if (GetEnterDetailByID(Gate.Guild)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    this.hasApplied = false;
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.Guild);
    this.showView();
    this.listen(MsgHead.DseGuildCreate, ({ res }) => {
      if (res === 0) this.leaveForWorld();
      floatError(res, MsgHead.DseGuildCreate);
    });
    this.listen(MsgHead.DseGuildData, this.heard);
    this.listen(MsgHead.DseGuildApplyJoin, this.joined);
    this.listen(MsgHead.DseGuildChangeApplyRule, ({ res }) => {
      floatError(res, MsgHead.DseGuildChangeApplyRule);
      askForGuild(GuildWay.Members);
    });
  }

  private showView(): void {
    const isMember = Guild.isGuild();
    this.guildInside = isMember ? new GuildInside() : null;
    this.guildOutside = isMember ? null : new GuildOutside();
    const view = this.guildInside ?? this.guildOutside;
    view?.SetValues({ panelType: [this.wantedTab] });
    this.closeGroup.visible = true;
    this.showPage(view ?? undefined, this.partGroup);
  }

  private heard({ way }: DseGuildData): void {
    if (way > GuildWay.Left) return;
    if (this.hasApplied && Guild.isGuild()) this.welcome();
    else this.showView();
  }

  /** The guild itself may be there before this answer, right after it, or when somebody has opened the door. */
  private joined({ res, isjoin }: DseGuildApplyJoin): void {
    if (res) return;
    this.hasApplied = isjoin;
    if (Guild.isGuild()) this.welcome();
  }

  private welcome(): void {
    this.leaveForWorld();
    floatText(text("guild.joinGuildSuc", Strings.escapeText(Guild.getMyGuild()?.data.name ?? "")));
  }

  private leaveForWorld(): void {
    this.Release();
    enterWorld();
  }

  /** Whoever came for the members from home goes on to the map. */
  override onTouchBtnClose(): void {
    const isFromHome = this.GetValue(UIValueType.panelType)?.[0] && Game.Scene().getCurScene() instanceof MainScene;
    super.onTouchBtnClose();
    if (isFromHome) enterWorld();
  }
}
