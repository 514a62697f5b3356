/*
 * Shows a form that writes one letter, to a named player or to the whole guild, depending on the
 * data it was opened with. Submitting checks the right and both fields locally before a request
 * goes out. The form stays open until a successful answer arrives, so a refused letter keeps its
 * words and can be sent again.
 */
import { registered, skinned } from "#engine";
import { UIValueType } from "#framework";
import { type DseMailOpt, MsgHead } from "#protocol";
import { GuildRefusal, GuildRight } from "#protocol/requests/guild";
import { MailOpt, MailRefusal, STRANGERS_LEVEL, WRITING_LEVEL } from "#protocol/requests/mail";
import { Guild, User } from "#rules";
import { floatError, floatText, GlobalSystem, send, text } from "#runtime";
import { Dialog } from "#uikit";

/** Not the mailbox's own. A refusal may not say what it refuses. */
const isAnswer = ({ res, type }: DseMailOpt) =>
  type === MailOpt.Send || type === MailOpt.SendToGuild || (res !== 0 && !type);

/** Writes a letter to a player, or to all members of the guild: then `MailOpt.SendToGuild` is its data. */
@registered("game.ui.mail.MailNewMailPanel")
export class MailNewMailPanel extends skinned(Dialog, "ui_mail_box_new") {
  declare data: { name?: string } | number | null;
  private isToGuild = false;

  override OnLoad(): void {
    super.OnLoad();
    const data = this.data;
    this.isToGuild = data === MailOpt.SendToGuild;
    // The type of null is "object" too, hence the optional access: opened with null, the form
    // starts with an empty receiver.
    const receiver = typeof data === "object" ? (data?.name ?? "") : "";
    this.nameinput.text = this.isToGuild ? text("mail.quanti") : receiver;
    this.nameinput.enabled = !this.isToGuild;
    this.contentinput.text = "";
    this.listen(MsgHead.DseMailOpt, this.answered);
    this.onTap(this.sendBtn, this.submit);
  }

  private submit(): void {
    const { text: receiver } = this.nameinput;
    const { text: written } = this.contentinput;
    const mayWrite = !this.isToGuild || Guild.isUserPermissions(GuildRight.Mail);
    if (!mayWrite) floatError(GuildRefusal.NotAllowed);
    else if (!written) floatText(text("mail.mailKong"));
    else if (!receiver) floatText(text("mail.mailnameKong"));
    else {
      const type = this.isToGuild ? MailOpt.SendToGuild : MailOpt.Send;
      // Line breaks are dropped from what is sent, not from the field: two written lines go out as
      // one, while the player still sees two.
      const content = GlobalSystem.contentCheck(written).replace(/[\r\n]/g, "");
      send(MsgHead.DceMailOpt, { type, receiver, content });
    }
  }

  private answered(answer: DseMailOpt): void {
    // Lists and other mail answers arrive under the same head and must not close the form.
    if (!isAnswer(answer)) return;
    const { res, mailtype } = answer;
    const { level } = User.User().info;
    if (!res) {
      floatText(text("mail.mailPiaoZi"));
      this.Release();
    } else if (res === MailRefusal.LowLevel && level < STRANGERS_LEVEL) {
      // A player below both limits is told of the lower one first. At level 30 the text names the
      // limit for strangers; from STRANGERS_LEVEL on, the same refusal falls through to the
      // general error.
      floatText(text(level < WRITING_LEVEL ? "mail.zhiqian15" : "mail.zhiqian40"));
    } else floatError(res, MsgHead.DseMailOpt, mailtype);
  }

  override OnRelease(): void {
    this.SetValue(UIValueType.data, null);
    super.OnRelease();
  }
}
