/*
 * Shows a member the inside of the guild and anybody else the outside, and swaps the two when
 * membership changes. The choice is made from the Guild rules each time, not from the message that
 * came in. Founding a guild or being taken in at once ends here: the panel is released and the
 * world map opens.
 */
import { registered } from "#engine";
import { Strings, skinned, UIValueType } from "#framework";
import { type DseGuildApplyJoin, MsgHead } from "#protocol";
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

  override Load(): void {
    if (GetEnterDetailByID(Gate.Guild)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.Guild);
    this.showView();
    this.listen(MsgHead.DseGuildCreate, ({ res }) => {
      if (res === 0) this.leaveForWorld();
      floatError(res, MsgHead.DseGuildCreate);
    });
    // Ways above Left keep the present view; the others build a new one, since the player may have
    // changed sides.
    this.listen(MsgHead.DseGuildData, ({ way }) => {
      if (way <= GuildWay.Left) this.showView();
    });
    this.listen(MsgHead.DseGuildApplyJoin, this.joined);
    this.listen(MsgHead.DseGuildChangeApplyRule, ({ res }) => {
      floatError(res, MsgHead.DseGuildChangeApplyRule);
      // Asked for after a refusal as well, so that the shown rule matches the server's again.
      askForGuild(GuildWay.Members);
    });
  }

  private showView(): void {
    const isMember = Guild.isGuild();
    // Exactly one of the two fields is set and the other is null, so whoever reads them can tell
    // which side is open.
    this.guildInside = isMember ? new GuildInside() : null;
    this.guildOutside = isMember ? null : new GuildOutside();
    const view = this.guildInside ?? this.guildOutside;
    // The wanted tab is handed over before the view is shown, so that it can open on it.
    view?.SetValues({ panelType: [this.wantedTab] });
    this.closeGroup.visible = true;
    this.showPage(view ?? undefined, this.partGroup);
  }

  /** Who is taken at once has his new guild before this answer. Who is admitted later stays where he is. */
  private joined({ res }: DseGuildApplyJoin): void {
    // Without a guild by now, the application is only waiting, and the panel stays open.
    if (res || !Guild.isGuild()) return;
    this.leaveForWorld();
    floatText(text("guild.joinGuildSuc", Strings.escapeText(Guild.getMyGuild()?.data.name ?? "")));
  }

  private leaveForWorld(): void {
    this.Release();
    enterWorld();
  }

  /** Whoever came for the members from home goes on to the map. */
  override onTouchBtnClose(): void {
    // Worked out before the panel closes, while its values and the scene are still as they were.
    // Tab 0 or no tab at all doesn't count as coming from home.
    const isFromHome = this.GetValue(UIValueType.panelType)?.[0] && Game.Scene().getCurScene() instanceof MainScene;
    super.onTouchBtnClose();
    if (isFromHome) enterWorld();
  }
}
