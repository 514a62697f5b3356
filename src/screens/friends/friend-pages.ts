import { registered, skinned, UIEvent } from "#engine";
import { type DseFriendOpt, type FriendData, MsgHead } from "#protocol";
import { FriendOpt, GIFTS_A_DAY } from "#protocol/requests/friends";
import { floatError, floatText, openPanel, send, text } from "#runtime";
import { TabPage, toggle } from "#uikit";
import { type FriendEntry, FriendItem, showPlayer } from "./friend-item";
import { byPresence } from "./offline";

const MOST_FRIENDS = 50;
/** Offered players without an id of their own share this one. */
const NO_ID = "1";

/** A refusal may not even say what it answers; only these are silent. */
const isQuestion = (type: FriendOpt) =>
  [FriendOpt.List, FriendOpt.Recommend, FriendOpt.Applications, FriendOpt.Gifts].includes(type);

const ask = (type: FriendOpt, more: { uid?: string; isPass?: boolean; isAll?: boolean; receiveid?: string } = {}) =>
  send(MsgHead.DceFriendOpt, { type, ...more });

@registered("game.ui.friend.FriendMainUI")
export class FriendMainUI extends skinned(TabPage, "ui_friends_list") {
  /** Length of the last friend list. */
  static friend_listlength = 0;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.friends_listGroup, FriendItem, { giveBtn: this.give, userhead: showPlayer });
    this.listen(MsgHead.DseFriendOpt, this.answered);
    this.onTap(this.getBtn, () => this.requestOnce(MsgHead.DseFriendOpt, () => ask(FriendOpt.Give, { isAll: true })));
    this.onTap(this.addBtn, () => openPanel("game.ui.friend.FriendPanel", {}, (panel) => panel.dianjitiaozhuan()));
    ask(FriendOpt.List);
  }

  private answered({ res, type, friend_list }: DseFriendOpt): void {
    if (res) {
      floatError(res);
      return;
    }
    // ended with a farewell, which doesn't say who is left
    if (type === FriendOpt.Part) ask(FriendOpt.List);
    if (type !== FriendOpt.List && type !== FriendOpt.Give) return;
    if (type === FriendOpt.Give) floatText(text("friend.giftsucc"));
    const entry = (friend: FriendData): FriendEntry => ({ friend, state: friend.issend ? "given" : "give" });
    this.friends_listGroup.items = byPresence(friend_list).map(entry);
    FriendMainUI.friend_listlength = friend_list.length;
    this.friendsCount.text = `${FriendMainUI.friend_listlength}/${MOST_FRIENDS}`;
    toggle(this.nofriendsGroup, !FriendMainUI.friend_listlength);
    this.getBtn.enabled = friend_list.some(({ issend }) => !issend);
  }

  private give({ friend: { uid } }: FriendEntry): void {
    this.requestOnce(MsgHead.DseFriendOpt, () => ask(FriendOpt.Give, { uid }));
  }
}

/** Players to get to know: some are offered, others can be searched. */
@registered("game.ui.friend.FriendAddPanel")
export class FriendAddPanel extends skinned(TabPage, "ui_friends_add") {
  private shown: FriendData[] = [];
  private appliedTo = new Set<string>();
  private asked: FriendData | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.shown = [];
    this.appliedTo.clear();
    this.asked = undefined;
    this.searchTxt.text = "";
    this.friendsCount.text = `${FriendMainUI.friend_listlength}/${MOST_FRIENDS}`;
    this.listRows(this.friends_addGroup, FriendItem, { applyBtn: this.apply, userhead: this.meet });
    this.listen(MsgHead.DseFriendOpt, this.answered);
    this.onTap(this.changeBtn, () => ask(FriendOpt.Recommend));
    this.onTap(this.searchBtn, this.search);
    this.listenTo(this.searchTxt, UIEvent.Submit, this.search);
    ask(FriendOpt.Recommend);
  }

  private answered({ res, type, friend_list }: DseFriendOpt): void {
    if (res) {
      if (!isQuestion(type)) floatError(res);
      return;
    }
    if (![FriendOpt.Recommend, FriendOpt.Apply, FriendOpt.Search].includes(type)) return;
    if (type === FriendOpt.Apply) {
      floatText(text("friend.sendInvitation"));
      if (this.asked) this.appliedTo.add(keyOf(this.asked));
    }
    if (friend_list.length) this.shown = byPresence(friend_list);
    this.scrolllist.scrollV = 0;
    this.friends_addGroup.items = this.shown.map(
      (friend): FriendEntry => ({ friend, state: this.appliedTo.has(keyOf(friend)) ? "applied" : "apply" }),
    );
  }

  private apply({ friend }: FriendEntry): void {
    this.requestOnce(MsgHead.DseFriendOpt, () => {
      this.asked = friend;
      ask(FriendOpt.Apply, { uid: friend.uid });
    });
  }

  private meet(entry: FriendEntry): void {
    if (entry.friend.uid !== NO_ID) showPlayer(entry);
  }

  private search(): void {
    ask(FriendOpt.Search, { uid: this.searchTxt.text });
  }
}

const keyOf = ({ uid, name }: FriendData) => (uid === NO_ID ? name : uid);

/** Those who would like to be friends. */
@registered("game.ui.friend.FriendShenQingPanel")
export class FriendShenQingPanel extends skinned(TabPage, "ui_friends_examine") {
  override OnLoad(): void {
    super.OnLoad();
    const reply = (isPass: boolean) => (entry: FriendEntry) => this.reply(entry.friend.uid, isPass);
    this.listRows(this.list, FriendItem, { agreeBtn: reply(true), refuseBtn: reply(false), userhead: showPlayer });
    this.listen(MsgHead.DseFriendOpt, this.answered);
    ask(FriendOpt.Applications);
  }

  private answered({ res, type, request_list, isPass }: DseFriendOpt): void {
    if (res) {
      if (!isQuestion(type)) floatError(res);
      return;
    }
    if (type !== FriendOpt.Answer && type !== FriendOpt.Applications) return;
    this.championshipList.scrollV = 0;
    this.list.items = request_list.map((friend): FriendEntry => ({ friend, state: "answer" }));
    toggle(this.nofriendsGroup, !request_list.length);
    if (type === FriendOpt.Answer) floatText(text(isPass ? "friend.tongguo" : "friend.jujue"));
  }

  private reply(uid: string, isPass: boolean): void {
    this.requestOnce(MsgHead.DseFriendOpt, () => ask(FriendOpt.Answer, { uid, isPass }));
  }
}

/** The points that friends have sent. */
@registered("game.ui.friend.FriendDianPanel")
export class FriendDianPanel extends skinned(TabPage, "ui_friends_getpoint") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.friends_getGroup, FriendItem, { getbackBtn: this.take, userhead: showPlayer });
    this.listen(MsgHead.DseFriendOpt, this.answered);
    this.onTap(this.allgetBtn, () => this.requestOnce(MsgHead.DseFriendOpt, () => ask(FriendOpt.TakeAll)));
    ask(FriendOpt.Gifts);
  }

  private answered({ res, type, point_list, point_get }: DseFriendOpt): void {
    if (res) {
      if (!isQuestion(type)) floatError(res);
      return;
    }
    if (![FriendOpt.Gifts, FriendOpt.Take, FriendOpt.TakeAll].includes(type)) return;
    if (type === FriendOpt.Take) floatText(text("friend.receiveSucc"));
    this.friends_getGroup.items = byPresence(point_list).map((friend): FriendEntry => ({ friend, state: "take" }));
    this.friendspoints.text = `${point_get}/${GIFTS_A_DAY}`;
    toggle(this.nofriendsGroup, !point_list.length);
    this.allgetBtn.enabled = !!point_list.length;
  }

  private take({ friend: { pointid: receiveid, uid } }: FriendEntry): void {
    this.requestOnce(MsgHead.DseFriendOpt, () => ask(FriendOpt.Take, { receiveid, uid }));
  }
}
