/*
 * Shows one mail in a dialog, with its text, an optional ranking and the attached items.
 * Everything is filled once from the mail passed as data. Claiming sends the mail's id and closes
 * the dialog without waiting, so the answer is dealt with by whoever else listens, such as the
 * mailbox behind it.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { type MailData, MsgHead, type RankPlayer } from "#protocol";
import { MailOpt } from "#protocol/requests/mail";
import { Drop } from "#rules";
import { send, text } from "#runtime";
import { Dialog } from "#uikit";
import { letterDate, mailRuns } from "./mail-text";

class Place extends skinned(ItemRenderer<{ player: RankPlayer; prefix: string }>, "ui_mail_reward_rank") {
  override dataChanged(): void {
    const { player, prefix } = this.data;
    this.roleRank.text = text("mail.dijiming", player.rank);
    this.roleName.text = player.name;
    this.points.text = `${prefix}:${player.param}`;
  }
}

/** A mail with its attachments, which can be taken here. */
@registered("game.ui.mail.MailOpenPanel")
export class MailOpenPanel extends skinned(Dialog, "ui_mail_reward_recive") {
  declare data: MailData;
  override OnLoad(): void {
    super.OnLoad();
    const mail = this.data;
    const ranks = mail.ranklist?.ranklist;
    // What counts is that a ranking is present, not that it has entries: an empty array still
    // chooses the layout with ranks.
    this.state = ranks ? "ranks" : "text";
    this.listRows(this.rankGroup, Place);
    this.rankGroup.items = (ranks ?? []).map((player) => ({ player, prefix: mail.prefix }));
    this.mailTitle.text = mail.title;
    this.mailTime.text = letterDate(mail.createtime);
    this.maiText_0.runs = mailRuns(mail, letterDate);
    // The mark and the button exclude each other, so a mail already claimed offers no second
    // claim.
    this.isgeiimg.visible = mail.isget;
    this.sendBtn.visible = !mail.isget;
    const drops = mail.reward?.drops ?? [];
    this.giftGroup.refreshData(drops.map(({ type, index, amount }) => Drop.getDropItem(type, index, amount)));
    this.onTap(this.sendBtn, () => {
      send(MsgHead.DceMailOpt, { type: MailOpt.Claim, id: mail.id });
      this.Release();
    });
  }
}
