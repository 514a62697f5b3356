/*
 * Lets the player choose a grade for a member and sends it after checking the ranks. The member
 * comes with the opening data, or is the player himself when none is given. The radio group keeps
 * the chosen grade up to date, confirming tests it against the player's own, and a successful
 * answer refreshes the members and closes the dialog.
 */
import { registered, UIEvent } from "#engine";
import { Strings, skinned } from "#framework";
import { type DseGuildAdjustGrade, MsgHead } from "#protocol";
import { GuildRefusal, GuildRight, GuildWay, LEADER } from "#protocol/requests/guild";
import { Guild, User } from "#rules";
import { floatError, text } from "#runtime";
import { Dialog } from "#uikit";
import { askIn } from "../../questions";
import { GuildManager } from "../guild-manager";
import { askForGuild, closeWithGuild, ifAllowed } from "../membership";

/** Gives a member another rank. Only the leader can give his own away. */
@registered("game.ui.guild.GuildChangePowerMain")
export class GuildChangePowerMain extends skinned(Dialog, "ui_guild_change_power_main") {
  declare data: [uid: string, grade: number, name: string] | null;
  private memberId = "";
  private memberName = "";
  private grade = 0;

  override OnLoad(): void {
    super.OnLoad();
    closeWithGuild(this);
    const data = this.data;
    // The data counts only if its first entry reads as a number, which a uid does.
    const isGiven = !!data && !Number.isNaN(Number(data[0]));
    const own = Guild.cacheUserGuildInfo;
    if (!isGiven && !own) {
      this.Release();
      floatError(GuildRefusal.NameMissing);
      return;
    }
    [this.memberId, this.grade, this.memberName] = isGiven ? data : [User.User().info.uid, own?.grade ?? 0, ""];
    this.nameTxt.text = this.memberName;
    const { group } = this.radio_1;
    // Set before listening, so the group shows the present grade from the start.
    group.selectedValue = this.grade;
    this.listenTo(group, UIEvent.Change, () => {
      this.grade = Number(group.selectedValue);
    });
    this.listen(MsgHead.DseGuildAdjustGrade, this.answered);
    this.onTap(this.confirmBtn, this.submit);
    this.onTap(this.cancelBtn, this.Release);
  }

  private submit(): void {
    const { memberId: uid, grade } = this;
    // Without a known grade the player counts as lower than everybody, and the comparison below
    // refuses him.
    const own = Guild.cacheUserGuildInfo?.grade ?? Number.POSITIVE_INFINITY;
    const give = () => ifAllowed(GuildRight.Grades, () => GuildManager.DceGuildAdjustGradeSend(uid, grade));
    // A smaller number is a higher rank. Grade 3 may give 4 or 5, but neither 3 nor anything above
    // it; the leader is exempt.
    if (own !== LEADER && own >= grade) floatError(GuildRefusal.NotAllowed);
    else if (grade === LEADER)
      askIn(this, { text: text("guild.transfer", Strings.escapeText(this.memberName)), yes: give });
    else give();
  }

  private answered({ res }: DseGuildAdjustGrade): void {
    if (res === 0) {
      askForGuild(GuildWay.Members);
      this.Release();
    }
    // A failed change is told as well, and leaves the dialog open for another choice.
    floatError(res, MsgHead.DseGuildAdjustGrade);
  }
}
