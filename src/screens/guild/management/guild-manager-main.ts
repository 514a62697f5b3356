import { registered } from "#engine";
import { Strings, skinned } from "#framework";
import { type DseGuildKickMember, type GuildMemberData, MsgHead } from "#protocol";
import { GuildRight, GuildWay } from "#protocol/requests/guild";
import { Guild, User } from "#rules";
import { openPanel, refused, text } from "#runtime";
import { Dialog } from "#uikit";
import { askIn } from "../../questions";
import { GuildManager } from "../guild-manager";
import { askForGuild, closeWithGuild, ifAllowed, rankOf, seenText, visitor } from "../membership";

/** A member's card, with what the player's rank lets him do about it. */
@registered("game.ui.guild.GuildManagerMain")
export class GuildManagerMain extends skinned(Dialog, "ui_guild_manager_main") {
  declare data: [GuildMemberData];
  override OnLoad(): void {
    super.OnLoad();
    closeWithGuild(this);
    const [member] = this.data;
    const { uid, name, head, headframe, level, power, grade } = member;
    this.headComp.SetHeadData(head, level, headframe);
    visitor(this, this.figure, member).playLoop("standby");
    this.nameTxt.text = name;
    this.powerTxt.text = String(power);
    this.positionTxt.text = rankOf(grade)?.name_l ?? "";
    this.positionImg.source = `assets/icon/gulid/${rankOf(grade)?.icon}.png`;
    this.timeTxt.text = seenText(member);
    this.drawOn(() => {
      this.kickBtn.visible = uid !== User.User().info.uid;
      const isBelow = (Guild.cacheUserGuildInfo?.grade ?? grade) < grade;
      this.kickBtn.alpha = isBelow && Guild.isUserPermissions(GuildRight.Expel) ? 1 : 0.7;
      this.powerBtn.alpha = isBelow && Guild.isUserPermissions(GuildRight.Grades) ? 1 : 0.7;
    }, MsgHead.DseGuildData);
    this.listen(MsgHead.DseGuildKickMember, this.answered);
    this.onTap(this.kickBtn, () =>
      ifAllowed(GuildRight.Expel, () =>
        askIn(this, {
          text: text("guild.kickTip", Strings.escapeText(name)),
          yes: () => ifAllowed(GuildRight.Expel, () => GuildManager.DceGuildKickMemberSend(uid)),
        }),
      ),
    );
    this.onTap(this.powerBtn, () =>
      ifAllowed(GuildRight.Grades, () => {
        openPanel("game.ui.guild.GuildChangePowerMain", { data: [uid, grade, name] });
        this.Release();
      }),
    );
    this.onTap(this.mailBtn, () => openPanel("game.ui.mail.MailNewMailPanel", { data: { name } }));
    this.onTap(this.infoBtn, () =>
      openPanel("game.ui.user.OtherPlayerUI", {}, (card) => Object.assign(card, { userId: uid })),
    );
  }

  private answered({ res }: DseGuildKickMember): void {
    if (refused(res, MsgHead.DseGuildKickMember)) return;
    askForGuild(GuildWay.Members);
    this.Release();
  }
}
