import { registered } from "#engine";
import { skinned } from "#framework";
import { type MessageHead, MsgHead } from "#protocol";
import { GuildRefusal, GuildRight, GuildWay, LEADER, PATIENCE_DAYS } from "#protocol/requests/guild";
import { MailOpt } from "#protocol/requests/mail";
import { Gate } from "#protocol/requests/options";
import { Guild } from "#rules";
import { floatError, Game, openPanel, type PanelName, send, text } from "#runtime";
import { Dialog } from "#uikit";
import { GetEnterDetailByID } from "../../feature-gate";
import { askIn } from "../../questions";
import { GuildManager } from "../guild-manager";
import { askForGuild, closeWithGuild, ifAllowed } from "../membership";

/** The news of the own leaving, with which the panel closes, may come before the answer. */
const gone =
  (answer: MessageHead) =>
  ({ res }: { res: number }): void => {
    // which also leads away from the map
    if (res === 0) askForGuild(GuildWay.Left);
    floatError(res, answer);
  };

/** All that can be done about the guild as a whole. What the player's rank doesn't allow is grey, and says so. */
@registered("game.ui.guild.GuildManagementMain")
export class GuildManagementMain extends skinned(Dialog, "ui_guild_management") {
  override Load(): void {
    if (GetEnterDetailByID(Gate.GuildManagement)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    closeWithGuild(this);
    this.patienceTxt.text = text("guild.patience", PATIENCE_DAYS);
    const ways = [
      [this.changeFlagBtn, GuildRight.Badge, "game.ui.guild.GuildChangeFlagMain"],
      [this.declarBtn, GuildRight.Declaration, "game.ui.guild.GuildChangeDeclarMain"],
      [this.notifyBtn, GuildRight.Notice, "game.ui.guild.GulidNotifyMain"],
      [this.guildNameBtn, GuildRight.Name, "game.ui.guild.GuildChangeNameMain"],
      [this.mailBtn, GuildRight.Mail, "game.ui.mail.MailNewMailPanel"],
    ] satisfies [unknown, GuildRight, PanelName][];
    for (const [button, right, panel] of ways) {
      this.onTap(button, () => ifAllowed(right, () => openPanel(panel, { data: MailOpt.SendToGuild })));
    }
    this.drawOn(() => {
      this.leaderTxt.visible = Guild.cacheUserGuildInfo?.grade === LEADER;
      this.quitBtn.visible = this.impeachment.visible = !this.leaderTxt.visible;
      this.dismissBtn.visible = Guild.isUserPermissions(GuildRight.Dismiss);
      for (const [button, right] of ways) button.alpha = Guild.isUserPermissions(right) ? 1 : 0.7;
    }, MsgHead.DseGuildData);
    this.onTap(this.dismissBtn, () => ifAllowed(GuildRight.Dismiss, () => this.dismiss()));
    this.onTap(this.quitBtn, this.quit);
    this.onTap(this.permissionsBtn, this.showMembers);
    this.onTap(this.impeachBtn, () => GuildManager.DceGuildImpeachSend());
    this.listen(MsgHead.DseGuildImpeach, ({ res }) => floatError(res, MsgHead.DseGuildImpeach));
  }

  private dismiss(): void {
    const leave = () =>
      ifAllowed(GuildRight.Dismiss, () => send(MsgHead.DceGuildDismiss, {}, gone(MsgHead.DseGuildDismiss)));
    askIn(this, {
      text: text("guild.dismissTip"),
      yes: () => this.after(0, () => askIn(this, { text: text("guild.dismiss2Tip"), yes: leave })),
    });
  }

  /** Yes stands where no usually does, so that nobody leaves by habit. */
  private quit(): void {
    if (Guild.cacheUserGuildInfo?.grade === LEADER) {
      floatError(GuildRefusal.LeaderStays);
      return;
    }
    askIn(this, {
      text: text("guild.quitTip"),
      yesLabel: text("common.confirm_no"),
      noLabel: text("common.confirm_yes"),
      no: () => send(MsgHead.DceGuildQuit, {}, gone(MsgHead.DseGuildQuit)),
    });
  }

  private showMembers(): void {
    const { guildInside } = Game.Module.GetModule("game.ui.guild.GuildMain");
    if (guildInside?.onStage) guildInside.changeTabHandler(1);
    else openPanel("game.ui.guild.GuildMain", { panelType: [1] });
    this.Release();
  }
}
