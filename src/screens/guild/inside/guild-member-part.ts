/*
 * Lists the members of the guild or, for ranks with the right, those who have applied, on one
 * page. A tap on a tab just notes which list is wanted and asks the server; the lists and buttons
 * change when the answer arrives. Replies to applicants go out through one method that checks the
 * right, and their results lead to the same question again, so what is shown follows the server.
 */
import { ItemRenderer, registered } from "#engine";
import { skinned } from "#framework";
import { type DseGuildData, type GuildMemberData, MsgHead } from "#protocol";
import { GuildRight, GuildWay } from "#protocol/requests/guild";
import { Guild, User } from "#rules";
import { floatError, openPanel } from "#runtime";
import { TabPage, toggle } from "#uikit";
import { GuildManager } from "../guild-manager";
import { askForGuild, ifAllowed, rankOf, seenText } from "../membership";

@registered("game.ui.guild.GuildMemberItem")
export class GuildMemberItem extends skinned(ItemRenderer<GuildMemberData>, "ui_guild_member_item") {
  override dataChanged(): void {
    const { uid, head, level, headframe, name, power, grade } = this.data;
    const isOwn = uid === User.User().info.uid;
    this.HeadComp.SetHeadData(head, level, headframe);
    this.nameTxt.text = name;
    this.numberTxt.text = String(power);
    this.positionTxt.text = rankOf(grade)?.name_l ?? "";
    this.positionImg.source = `assets/icon/gulid/${rankOf(grade)?.icon}.png`;
    this.timeTxt.text = seenText(this.data);
    // The player's own row has another background and no button, as there is no card to open for
    // himself.
    this.tapBtn.visible = this.otherBg.visible = !isOwn;
    this.myBg.visible = isOwn;
  }
}

/** Somebody who would like to join. */
@registered("game.ui.guild.GuildApplyItem")
export class GuildApplyItem extends skinned(ItemRenderer<GuildMemberData>, "ui_guild_apply_item") {
  override dataChanged(): void {
    const { head, level, headframe, name, power } = this.data;
    this.headComp.SetHeadData(head, level, headframe);
    this.nameTxt.text = name;
    this.powerTxt.text = String(power);
  }
}

/** Who belongs to the guild, and for some ranks who would like to. */
@registered("game.ui.guild.inside.GuildMemberPart")
export class GuildMemberPart extends skinned(TabPage, "ui_guild_member_part") {
  /**
   * Which list is wanted, set before the answer is there. The answer may take it back, but doesn't
   * set it.
   */
  private isOnApplicants = false;

  override OnLoad(): void {
    super.OnLoad();
    this.isOnApplicants = false;
    this.listRows(this.members, GuildMemberItem, {}, this.look);
    const reply = (agree: boolean) => (who: GuildMemberData) => this.reply(who.uid, agree);
    // The uid is put on the card itself, through the function that receives it, and not passed
    // with the opening data.
    const meet = ({ uid }: GuildMemberData) =>
      openPanel("game.ui.user.OtherPlayerUI", {}, (card) => Object.assign(card, { userId: uid }));
    this.listRows(this.applicants, GuildApplyItem, { agreedBtn: reply(true), cancelBtn: reply(false), headComp: meet });
    this.listen(MsgHead.DseGuildData, this.heard);
    this.listen(MsgHead.DseGuildManageApply, ({ res }) => {
      floatError(res, MsgHead.DseGuildManageApply);
      // Asked after a failure too: somebody else may have dealt with the applicant, and then the
      // row has to go.
      askForGuild(GuildWay.Members);
    });
    this.onTap(this.memberBtn, () => this.ask(false));
    // The right is checked before the flag changes, so a refused tap leaves the page on the
    // members.
    this.onTap(this.applyBtn, () => ifAllowed(GuildRight.Applications, () => this.ask(true)));
    // No single applicant is meant here, so "0" goes out in place of a uid.
    this.onTap(this.cencelApplyBtn, () => this.reply("0", false));
    this.onTap(this.applyConfigBtn, () =>
      ifAllowed(GuildRight.Rules, () => openPanel("game.ui.guild.GuildConfigApplayMain")),
    );
    this.onTap(this.rulePowerBtn, () => openPanel("game.ui.guild.GuildPowerMain"));
    this.ask(false);
  }

  private ask(isOnApplicants: boolean): void {
    this.isOnApplicants = isOnApplicants;
    askForGuild(GuildWay.Members);
  }

  private reply(uid: string, agree: boolean): void {
    // Checked again at every reply, because the rank can change while the applicants are on the
    // screen.
    ifAllowed(GuildRight.Applications, () => GuildManager.DceGuildManageApplySend(uid, agree));
  }

  private look(member: GuildMemberData): void {
    if (member.uid !== User.User().info.uid) openPanel("game.ui.guild.GuildManagerMain", { data: [member] });
  }

  private heard({ way, memberlist, applylist }: DseGuildData): void {
    const guild = Guild.getMyGuild();
    // The hall's question brings the same kind of message, but only an answer about members may
    // redraw the lists.
    if (way !== GuildWay.Members || !guild) return;
    // the rank that opened the applications may be gone
    this.isOnApplicants &&= Guild.isUserPermissions(GuildRight.Applications);
    const { isOnApplicants } = this;
    const { uid } = User.User().info;
    // The difference is 0 for two others, and the sort is stable, so they stay as they came: 1, 8,
    // 9 with 9 as the player becomes 9, 1, 8. The array of the message itself is reordered.
    memberlist.sort((a, b) => Number(b.uid === uid) - Number(a.uid === uid));
    this.numbeTxt.text = `${memberlist.length}/${guild.gulidLevel?.number}`;
    // One of the two lists is emptied whenever the other is filled, as they share the page.
    this.members.items = isOnApplicants ? [] : memberlist;
    this.applicants.items = isOnApplicants ? applylist : [];
    toggle(this.emptyGroup, isOnApplicants && !applylist.length);
    this.cencelApplyBtn.visible = this.applyConfigBtn.visible = isOnApplicants;
    // Without applicants there is nobody to refuse.
    this.cencelApplyBtn.enabled = applylist.length > 0;
    this.rulePowerBtn.visible = !isOnApplicants;
    // The button of the list that is showing is disabled and the other one can be tapped.
    this.memberBtn.enabled = isOnApplicants;
    this.applyBtn.enabled = !isOnApplicants;
  }
}
