/*
 * Draws the rows of the mail lists, one class for each kind of mail. Whenever a row is given data,
 * `dataChanged` fills in the texts, the date and the tag for new mail from it. Each call sets
 * visibility and state both ways, so nothing remains of a mail that the row showed before.
 */
import { ItemRenderer, skinned } from "#engine";
import type { MailData } from "#protocol";
import { Drop } from "#rules";
import { mailRuns, rowDate } from "./mail-text";

/** A mail with something to take. */
export class RewardMail extends skinned(ItemRenderer<MailData>, "ui_mail_reward_item") {
  override dataChanged(): void {
    const { title, createtime, reward, isget, isread } = this.data;
    this.state = isget ? "taken" : "waiting";
    this.titleContent.text = title;
    this.mailTime.text = rowDate(createtime);
    this.newTag.visible = !isread;
    const drops = reward?.drops ?? [];
    // Shows one of the rewards, picked anew each time the data is set. Without any, the index is 0
    // and the result undefined, which hides the item.
    const shown = drops[Math.floor(Math.random() * drops.length)];
    this.itemComp.visible = !!shown;
    if (shown) this.itemComp.data = Drop.getDropItem(shown.type, shown.index, shown.amount);
  }
}

export class NoticeMail extends skinned(ItemRenderer<MailData>, "ui_mail_notice_item") {
  override dataChanged(): void {
    this.titleContent.text = this.data.title;
    this.mailTime.text = rowDate(this.data.createtime);
    this.newTag.visible = !this.data.isread;
    this.mailcontent.runs = mailRuns(this.data, rowDate);
  }
}

/** Tells of a fight, which can be watched. */
export class BattleMail extends skinned(ItemRenderer<MailData>, "ui_mail_battle_item") {
  override dataChanged(): void {
    this.titleContent.text = this.data.title;
    this.mailTime.text = rowDate(this.data.createtime);
    this.newTag.visible = !this.data.isread;
    this.mailcontent.runs = mailRuns(this.data, rowDate);
    // Without parameters the mail has no button.
    this.replyBtn.visible = !!this.data.paramlist.length;
  }
}

/**
 * A mail together with its direction, which decides between the row's two states.
 */
export interface Letter {
  mail: MailData;
  isSent: boolean;
}

/** From or to another player, in plain words. */
export class LetterMail extends skinned(ItemRenderer<Letter>, "ui_mail_box_item") {
  override dataChanged(): void {
    const { mail, isSent } = this.data;
    this.state = isSent ? "sent" : "received";
    this.nameContent.text = mail.name;
    this.mailTime.text = rowDate(mail.createtime);
    this.mailcontent.text = mail.content;
    this.newTag.visible = mail.isget;
  }
}
