/*
 * Shows the gift for inviting friends, opens the previews and shares the invitation. Whether
 * today's is done comes with DseInviteShare, which keepAsking requests and which is asked for
 * again after a share. InvitePreview1 draws from the same message.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { ActivityRegistry, Drop } from "#rules";
import { edition, floatText, openPanel, send, text } from "#runtime";
import { fillCells, TabPage, toggle } from "#uikit";
import { keepAsking } from "../reward-row";
import { PreviewOf } from "./invite-preview-1";

/** A gift for each day on which the player asks friends along, and more when they come. */
@registered("game.ui.fuLiCenter.InviteGiftPanel")
export class InviteGiftPanel extends skinned(TabPage, "ui_welfare_invite_gift") {
  override OnLoad(): void {
    super.OnLoad();
    // The gift's id is the second param of the activity, as text. If the activity or that param is
    // not there, "0" stands in and becomes the number 0.
    const [, gift = "0"] = ActivityRegistry.getActOpenTimeItem(EventGroup.Invitations)?.param ?? [];
    fillCells([this.reward0, this.reward1, this.reward2, this.reward3], Drop.getGiftDropItem(Number(gift)));
    const preview = (list: PreviewOf) => openPanel("game.ui.fuLiCenter.InvitePreview1", { panelType: [list] });
    this.onTap(this.checkBtn1, () => preview(PreviewOf.Friends));
    this.onTap(this.checkBtn2, () => openPanel("game.ui.fuLiCenter.InvitePreview2"));
    this.onTap(this.checkBtn3, () => preview(PreviewOf.Tasks));
    this.onTap(this.inviteBtn, this.invite);
    this.listen(MsgHead.DseInviteShare, ({ istodayinvite }) => {
      toggle(this.finishImg, istodayinvite);
      toggle(this.progressTxt, !istodayinvite);
    });
    keepAsking(this, () => send(MsgHead.DceInviteShare));
  }

  private invite(): void {
    // An edition that cannot share leaves the tap without effect. The callback may come after the
    // page has gone, hence the look at onStage; a failed share asks the server too.
    edition().shareMessage?.((isShared) => {
      floatText(text(`common.${isShared ? "ShareSuc" : "ShareFail"}`));
      if (this.onStage) send(MsgHead.DceInviteShare);
    }, this);
  }
}
