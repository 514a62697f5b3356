import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { FriendOpt } from "#protocol/requests/friends";
import { floatText, text } from "#runtime";
import { CommonTop, FullPanel, TopCommonId } from "#uikit";
import { FriendAddPanel, FriendDianPanel, FriendMainUI, FriendShenQingPanel } from "./friend-pages";

const pages = [FriendMainUI, FriendAddPanel, FriendShenQingPanel, FriendDianPanel];

/** The player's friends, those who may become some, and what they send each other. */
@registered("game.ui.friend.FriendPanel")
export class FriendPanel extends skinned(FullPanel, "ui_friends_main") {
  /** Shows the players to get to know. */
  dianjitiaozhuan!: () => void;

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.friends_top, TopCommonId.FRIEND);
    // whichever tab shows: the cards that they open may ask
    this.listen(MsgHead.DseFriendOpt, ({ res, type }) => {
      if (!res && type === FriendOpt.Apply) floatText(text("friend.sendInvitation"));
    });
    const tabs = [this.friendsLabel_0, this.friendsLabel_1, this.friendsLabel_2, this.friendsLabel_3];
    const choose = this.tabPages(tabs, this.contentGroup, pages, this.wantedTab - 1);
    this.dianjitiaozhuan = () => choose(1);
  }
}
