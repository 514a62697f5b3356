import { ItemRenderer, registered, skinned } from "#engine";
import type { FriendData } from "#protocol";
import { openPanel, text } from "#runtime";
import { toggle } from "#uikit";
import { isOnline, offlineText } from "./offline";

/** Offered players without an id of their own share this one. */
export const NO_ID = "1";

export interface FriendEntry {
  friend: FriendData;
  /** What can be done: the states of the skin. */
  state: "give" | "given" | "apply" | "applied" | "answer" | "take";
}

/** A player with what the two can do for each other. */
@registered("game.ui.friend.FriendShenQingItem")
export class FriendItem extends skinned(ItemRenderer<FriendEntry>, "ui_friends_item") {
  override dataChanged(): void {
    const { friend, state } = this.data;
    this.state = state;
    this.userhead.SetHead(friend.head);
    this.userhead.SetHeadFrame(friend.headframe);
    this.friendsName.text = friend.name;
    this.friendsLevel.text = `Lv.${friend.level}`;
    this.VIPLevel.text = String(friend.viplevel);
    this.power.text = String(friend.power);
    this.guildName.text = friend.guildname || text("friend.zanwu");
    toggle(this.online, isOnline(friend));
    const absence = friend.uid === NO_ID ? text("friend.lixianDay") : offlineText(friend);
    this.offlineTime.text = isOnline(friend) ? "" : absence;
  }
}

/** A tap on the head. */
export function showPlayer({ friend: { uid } }: FriendEntry): void {
  openPanel("game.ui.user.OtherPlayerUI", {}, (card) => Object.assign(card, { userId: uid, isFromFriend: true }));
}
