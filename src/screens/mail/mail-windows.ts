/*
 * Fills the four pages of the mailbox. A page asks for its list on loading and draws when a list
 * arrives; since the pages listen to the same message, each has to check that the mailtype is its
 * own. The rewards page also claims and deletes, and after either it asks for a fresh list instead
 * of changing its own. Notices and battles share one function, while the letters page switches
 * between two mailboxes.
 */
import { type List, registered, skinned } from "#engine";
import { type DseBattleReview, type DseMailOpt, type MailData, MsgHead } from "#protocol";
import { MailBox, MailOpt } from "#protocol/requests/mail";
import { User } from "#rules";
import { confirm, floatError, openPanel, send, text } from "#runtime";
import { TabPage, toggle } from "#uikit";
import { BattleMail, type Letter, LetterMail, NoticeMail, RewardMail } from "./mail-items";
import { byDate } from "./mail-text";

/** From this level on everything can be taken at once. */
const TAKE_ALL_LEVEL = 30;
/** So many read mails are worth a question. */
const MANY = 30;

/**
 * Listing and deleting a mailbox take the same fields and differ in the type alone, so one helper
 * serves both.
 */
const ask = (mailtype: MailBox, type = MailOpt.List) => send(MsgHead.DceMailOpt, { type, mailtype });
/** A refusal without mails says nothing of those that are there. */
const isList = ({ res, type, maillist }: DseMailOpt) => type === MailOpt.List && (!res || maillist.length > 0);
const clear = () => ask(MailBox.Rewards, MailOpt.Delete);

@registered("game.ui.mail.MailRewardWindows")
export class MailRewardWindows extends skinned(TabPage, "ui_mail_reward") {
  /** Until the player has taken everything once, each opening of the mailbox may ask. */
  static isFrist = true;
  private mails: MailData[] = [];
  /**
   * Ids of mails opened since the page loaded. They are drawn as read at once, whatever the last
   * list says of them.
   */
  private readonly opened = new Set<string>();

  override OnLoad(): void {
    super.OnLoad();
    this.opened.clear();
    toggle(this.rewardallGetGroup, User.User().info.level >= TAKE_ALL_LEVEL);
    this.listRows(this.mailBattle, RewardMail, {}, this.read);
    this.listen(MsgHead.DseMailOpt, this.answered);
    this.onTap(this.deleteBtn, clear);
    this.onTap(this.allrecievedBtn, () => {
      // Cleared on the tap and not on the answer, so draw stops asking even if the claim is
      // refused. The next opening of the mailbox sets it again.
      MailRewardWindows.isFrist = false;
      send(MsgHead.DceMailOpt, { type: MailOpt.Claim, id: "-1" });
    });
    ask(MailBox.Rewards);
  }

  private answered(answer: DseMailOpt): void {
    const { res, type, mailtype, maillist } = answer;
    const isChanging = type === MailOpt.Claim || type === MailOpt.Delete;
    // a refusal may not say what it refuses
    if (res && (isChanging || !type)) floatError(res, MsgHead.DseMailOpt, type);
    else if (isChanging) ask(MailBox.Rewards);
    // Stands apart from the branches above: a list that holds mails is drawn even when res is set,
    // while a refusal without mails keeps the present rows.
    if (isList(answer) && mailtype === MailBox.Rewards) {
      // Sorting is stable, so the second pass puts unclaimed mails first and keeps the newest on
      // top within both halves.
      this.mails = byDate(maillist).sort((a, b) => Number(a.isget) - Number(b.isget));
      this.draw();
    }
  }

  private draw(): void {
    // Counts claimed mails, not opened ones. With 32 mails of which 30 are claimed, both buttons
    // are enabled and the question about deleting may come up.
    const read = this.mails.filter(({ isget }) => isget).length;
    // The rows get copies, so the mark for opened mails never enters the stored list.
    this.mailBattle.items = this.mails.map((mail) => ({ ...mail, isread: mail.isread || this.opened.has(mail.id) }));
    toggle(this.NoitemGroup, !this.mails.length);
    this.allrecievedBtn.enabled = read < this.mails.length;
    this.deleteBtn.enabled = read > 0;
    if (read >= MANY && MailRewardWindows.isFrist) confirm({ text: text("mail.chaoguo30"), yes: clear });
  }

  private read(mail: MailData): void {
    // Noted and drawn before the dialog opens, so the row behind it already looks read.
    this.opened.add(mail.id);
    this.draw();
    openPanel("game.ui.mail.MailOpenPanel", { data: mail });
  }
}

@registered("game.ui.mail.MailnoticeWindows")
export class MailnoticeWindows extends skinned(TabPage, "ui_mail_notice") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.mailNotice, NoticeMail);
    showMails(this, MailBox.Notices, this.mailNotice);
  }
}

@registered("game.ui.mail.MailBattleWindows")
export class MailBattleWindows extends skinned(TabPage, "ui_mail_battle") {
  override OnLoad(): void {
    super.OnLoad();
    // The last parameter of a battle mail is taken as the id of the battle; a mail without
    // parameters sends an empty id.
    const watch = ({ paramlist }: MailData) =>
      send(MsgHead.DceBattleReview, { battleid: paramlist.at(-1)?.param ?? "" });
    this.listRows(this.mailBattle, BattleMail, { replyBtn: watch });
    this.listen(MsgHead.DseBattleReview, ({ res }: DseBattleReview) => {
      if (res) floatError(res);
    });
    showMails(this, MailBox.Battles, this.mailBattle);
  }
}

/**
 * For pages that only display one mailbox: listens first, then asks. An empty list clears the rows
 * and brings up the group for no items.
 */
function showMails(page: MailnoticeWindows | MailBattleWindows, box: MailBox, list: List<unknown>): void {
  page.listen(MsgHead.DseMailOpt, (answer: DseMailOpt) => {
    if (!isList(answer) || answer.mailtype !== box) return;
    list.items = byDate(answer.maillist);
    toggle(page.NoitemGroup, !answer.maillist.length);
  });
  ask(box);
}

/** Letters of other players, and those that the player has written. */
@registered("game.ui.mail.MailBoxWindows")
export class MailBoxWindows extends skinned(TabPage, "ui_mail_box") {
  override OnLoad(): void {
    super.OnLoad();
    // The whole mail is handed over, of which the writing form uses the name as its receiver.
    const reply = ({ mail }: Letter) => openPanel("game.ui.mail.MailNewMailPanel", { data: mail });
    this.listRows(this.mailBox, LetterMail, { replyBtn: reply });
    this.listen(MsgHead.DseMailOpt, this.answered);
    this.onTap(this.newMailBtn, () => openPanel("game.ui.mail.MailNewMailPanel", { data: null }));
    // The first button, tab 0, stands for received letters and the second for sent ones. The first
    // list is asked for through here as well, so no separate request follows.
    this.tabButtons([this.inboxBtn, this.outboxBtn], (tab) => ask(tab ? MailBox.Sent : MailBox.Received));
  }

  private answered(answer: DseMailOpt): void {
    const { mailtype, maillist } = answer;
    const isSent = mailtype === MailBox.Sent;
    if (!isList(answer) || !(isSent || mailtype === MailBox.Received)) return;
    // Letters are not sorted by date but turned round, so the last of the answer stands on top.
    // Each row carries isSent because one renderer serves both mailboxes.
    this.mailBox.items = maillist.map((mail) => ({ mail, isSent })).reverse();
    toggle(this.NoitemGroup, !maillist.length);
  }
}
