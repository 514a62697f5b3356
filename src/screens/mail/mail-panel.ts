/*
 * Holds the four mail tabs and the badges that count new mail. The pages load and draw their own
 * lists; the panel just reports a tab as read when it is left and shows the gains that come with
 * an answer. Pages, tabs, badges and count texts are matched by place, so their orders must change
 * together.
 */
import { registered, skinned } from "#engine";
import { type DseMailOpt, MsgHead } from "#protocol";
import { type MailBox, MailOpt } from "#protocol/requests/mail";
import { send } from "#runtime";
import { CommonTop, FullPanel, showGained, TopCommonId } from "#uikit";
import { MailBattleWindows, MailBoxWindows, MailnoticeWindows, MailRewardWindows } from "./mail-windows";

/**
 * A page's place plus one is sent as its mailtype: the second page, at place 1, is reported as 2.
 */
const pages = [MailRewardWindows, MailnoticeWindows, MailBattleWindows, MailBoxWindows];

/** The mailbox: a tab for each kind of mail. What a tab showed is read once it is left. */
@registered("game.ui.mail.MailPanel")
export class MailPanel extends skinned(FullPanel, "ui_mail_main") {
  override OnLoad(): void {
    super.OnLoad();
    MailRewardWindows.isFrist = true;
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.MAIL);
    this.listen(MsgHead.DseMailOpt, this.countNew);
    // what was in a letter is shown whatever is looked at by then
    this.listen(MsgHead.DseMailOpt, ({ drops }) => showGained(drops));
    const tabs = [this.rewardLabel, this.noticeLabel, this.battleLabel, this.mailLabel];
    this.tabPages(tabs, this.contentGroup, pages);

    let shown = 0;
    const leave = () => send(MsgHead.DceMailOpt, { type: MailOpt.Read, mailtype: (shown + 1) as MailBox });
    for (const [place, tab] of tabs.entries()) {
      this.onTap(tab, () => {
        // This must run before shown changes, or the tab just opened would be reported as read
        // instead of the one left.
        leave();
        shown = place;
      });
    }
    // Closing the panel leaves a tab as well, so the last one shown is reported then.
    this.own(leave);
  }

  private countNew({ res, newcounts }: DseMailOpt): void {
    // A refusal leaves the badges as they were.
    if (res) return;
    const badges = [this.countGrop_0, this.countGrop_1, this.countGrop_2, this.countGrop_3];
    const texts = [this.rewardCount, this.noticeCount, this.battleCount, this.mailCount];
    for (const [i, badge] of badges.entries()) {
      badge.visible = !!newcounts[i];
      texts[i].text = String(newcounts[i] ?? 0);
    }
  }
}
