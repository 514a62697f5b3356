/*
 * Puts the four chat pages under one dialog and reports refusals that concern no single page, for
 * messages and for replays. Guild membership decides which of two labels stands for the guild: one
 * opens the tab, the other offers to find a guild.
 */
import { registered, skinned } from "#engine";
import { UIValueType } from "#framework";
import { type DseBattleReview, type DseChat, MsgHead } from "#protocol";
import { ChatRefusal } from "#protocol/requests/chat";
import { Guild } from "#rules";
import { confirm, floatError, openPanel, text } from "#runtime";
import { Dialog } from "#uikit";
import { ChatGuild, ChatSystem, ChatWorld } from "./channels";
import { ChatBlacklist } from "./chat-blacklist";

/**
 * Must match the place of `ChatGuild` in the lists given to `tabPages`.
 */
const GUILD_TAB = 2;

/** What the town talks about: a tab for each channel, and one for those who aren't heard. */
@registered("game.ui.chat.ChatMain")
export class ChatMain extends skinned(Dialog, "ui_chat_main") {
  override OnLoad(): void {
    super.OnLoad();
    const { worldLabel, systemLabel, guildUnableLabel, blacklistLabel, wantedTab } = this;
    // Labels and pages belong together by index. Whoever wants the guild tab without being in a
    // guild starts at tab 0.
    this.tabPages(
      [worldLabel, systemLabel, guildUnableLabel, blacklistLabel],
      this.subsGroup,
      [ChatWorld, ChatSystem, ChatGuild, ChatBlacklist],
      wantedTab === GUILD_TAB && !Guild.isGuild() ? 0 : wantedTab,
    );
    this.onTap(this.guildLabel, this.offerGuild);
    // Only the labels follow the guild data; an open guild page stays after the player has left.
    this.drawOn(() => {
      guildUnableLabel.visible = Guild.isGuild();
      this.guildLabel.visible = !guildUnableLabel.visible;
    }, MsgHead.DseGuildData);
    this.listen(MsgHead.DseChat, this.sent);
    this.listen(MsgHead.DseBattleReview, ({ res }: DseBattleReview) => {
      if (res) floatError(res);
    });
  }

  private offerGuild(): void {
    confirm({
      text: text("chat.noGuildTip"),
      yes: () => openPanel("game.ui.guild.GuildMain"),
      yesLabel: text("chat.find"),
    });
  }

  private sent({ res, content }: DseChat): void {
    // Here the content is the parameter of the error text: 一小时 in "{0}后解除" gives "一小时后解除".
    if (res === ChatRefusal.Silenced) floatError(res, undefined, undefined, [content]);
    else if (res) floatError(res);
  }

  override OnRelease(): void {
    // Reset so that the tab wanted this time doesn't carry over to the next opening.
    this.SetValue(UIValueType.panelType, null);
    super.OnRelease();
  }
}
