/*
 * Fills the four friend tabs: the friends themselves, players to apply to, applications to answer
 * and points to collect. All of them send one kind of request and hear one kind of answer, told
 * apart by its type, so each page has to pick out the answers that concern its own list. Rows are
 * FriendItem entries whose state says what the player can do. The friend count is shared through a
 * static field, which the list page writes and the add page reads.
 */
import { registered, skinned, UIEvent } from "#engine";
import { type DseFriendOpt, type FriendData, MsgHead } from "#protocol";
import { FriendOpt, FriendRefusal, GIFTS_A_DAY } from "#protocol/requests/friends";
import { floatError, floatText, openPanel, send, text } from "#runtime";
import { TabPage, toggle } from "#uikit";
import { askEachDay } from "../each-day";
import { type FriendEntry, FriendItem, NO_ID, showPlayer } from "./friend-item";
import { byPresence } from "./offline";

/**
 * Used for the shown count; nothing here stops a request when it is reached.
 */
const MOST_FRIENDS = 50;

/** A refusal may not even say what it answers; only these are silent. */
const isQuestion = (type: FriendOpt) =>
  [FriendOpt.List, FriendOpt.Recommend, FriendOpt.Applications, FriendOpt.Gifts].includes(type);

/** Whether an answer tells a page's list anew. A refusal does only when it carries one, and may not say what it refuses. */
const tells = ({ res, type }: DseFriendOpt, list: FriendData[], ...types: FriendOpt[]) =>
  res ? list.length > 0 && (!type || types.includes(type)) : types.includes(type);

/**
 * The result of send is passed on, since apply() needs to know whether the request went out.
 */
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
    this.onTap(this.getBtn, () => ask(FriendOpt.Give, { isAll: true }));
    // The panel opens on its own tab first, then switches to the page with players to get to know.
    this.onTap(this.addBtn, () => openPanel("game.ui.friend.FriendPanel", {}, (panel) => panel.dianjitiaozhuan()));
    askEachDay(this, () => ask(FriendOpt.List));
  }

  private answered(answer: DseFriendOpt): void {
    const { res, type, friend_list } = answer;
    if (res) floatError(res);
    // ended with a farewell, which doesn't say who is left
    else if (type === FriendOpt.Part) ask(FriendOpt.List);
    else if (type === FriendOpt.Give) floatText(text("friend.giftsucc"));
    if (!tells(answer, friend_list, FriendOpt.List, FriendOpt.Give)) return;
    const entry = (friend: FriendData): FriendEntry => ({ friend, state: friend.issend ? "given" : "give" });
    this.friends_listGroup.items = byPresence(friend_list).map(entry);
    FriendMainUI.friend_listlength = friend_list.length;
    this.friendsCount.text = `${FriendMainUI.friend_listlength}/${MOST_FRIENDS}`;
    toggle(this.nofriendsGroup, !FriendMainUI.friend_listlength);
    // Giving to all makes sense while at least one friend has had nothing; an empty list switches
    // the button off, too.
    this.getBtn.enabled = friend_list.some(({ issend }) => !issend);
  }

  private give({ friend: { uid } }: FriendEntry): void {
    ask(FriendOpt.Give, { uid });
  }
}

/** Players to get to know: some are offered, others can be searched. */
@registered("game.ui.friend.FriendAddPanel")
export class FriendAddPanel extends skinned(TabPage, "ui_friends_add") {
  /**
   * Kept between answers, because the answer to an application may bring no players and the rows
   * still have to be drawn anew.
   */
  private shown: FriendData[] = [];
  private appliedTo = new Set<string>();
  /**
   * The answer to an application doesn't say whom it was for; this remembers the last player asked
   * or looked at.
   */
  private asked: FriendData | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.shown = [];
    // Marks last until the page loads again.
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
    // A refused application speaks up, a refused question stays silent; in both cases the rows
    // remain.
    if (res) {
      if (!isQuestion(type)) floatError(res);
      return;
    }
    if (![FriendOpt.Recommend, FriendOpt.Apply, FriendOpt.Search].includes(type)) return;
    // Has to come before the rows are built, so that the player just asked already shows as
    // applied.
    if (type === FriendOpt.Apply && this.asked) this.appliedTo.add(keyOf(this.asked));
    // An empty answer leaves the players in place: a search without a hit doesn't clear the page.
    if (friend_list.length) this.shown = byPresence(friend_list);
    this.scrolllist.scrollV = 0;
    this.friends_addGroup.items = this.shown.map(
      (friend): FriendEntry => ({ friend, state: this.appliedTo.has(keyOf(friend)) ? "applied" : "apply" }),
    );
  }

  private apply({ friend }: FriendEntry): void {
    // Remembered only if the request was sent; otherwise a later answer would mark the wrong
    // player.
    if (ask(FriendOpt.Apply, { uid: friend.uid })) this.asked = friend;
  }

  private meet(entry: FriendEntry): void {
    // The shared id belongs to no single player, so there is no card to open.
    if (entry.friend.uid === NO_ID) return;
    // the card may ask, too
    this.asked = entry.friend;
    showPlayer(entry);
  }

  private search(): void {
    ask(FriendOpt.Search, { uid: this.searchTxt.text });
  }
}

/**
 * Players with the shared id are told apart by name; by id, applying to one would mark them all.
 */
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

  private answered(answer: DseFriendOpt): void {
    const { res, type, request_list, isPass } = answer;
    // A refusal without a type counts as no question, so its reason is shown.
    if (res && !isQuestion(type)) floatError(res);
    else if (!res && type === FriendOpt.Answer) floatText(text(isPass ? "friend.tongguo" : "friend.jujue"));
    if (!tells(answer, request_list, FriendOpt.Answer, FriendOpt.Applications)) return;
    this.championshipList.scrollV = 0;
    this.list.items = request_list.map((friend): FriendEntry => ({ friend, state: "answer" }));
    toggle(this.nofriendsGroup, !request_list.length);
  }

  private reply(uid: string, isPass: boolean): void {
    ask(FriendOpt.Answer, { uid, isPass });
  }
}

/** The points that friends have sent. */
@registered("game.ui.friend.FriendDianPanel")
export class FriendDianPanel extends skinned(TabPage, "ui_friends_getpoint") {
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.friends_getGroup, FriendItem, { getbackBtn: this.take, userhead: showPlayer });
    this.listen(MsgHead.DseFriendOpt, this.answered);
    this.onTap(this.allgetBtn, () => ask(FriendOpt.TakeAll));
    askEachDay(this, () => ask(FriendOpt.Gifts));
  }

  private answered(answer: DseFriendOpt): void {
    const { res, type, point_list, point_get } = answer;
    if (res && !isQuestion(type)) floatError(res);
    else if (!res && type === FriendOpt.Take) floatText(text("friend.receiveSucc"));
    // When the day's gifts are used up the rows stay as they are, even if the refusal carries a
    // list: what is left can be taken another day.
    const isFull = res === FriendRefusal.GiftsTaken;
    if (isFull || !tells(answer, point_list, FriendOpt.Gifts, FriendOpt.Take, FriendOpt.TakeAll)) return;
    this.friends_getGroup.items = byPresence(point_list).map((friend): FriendEntry => ({ friend, state: "take" }));
    this.friendspoints.text = `${point_get}/${GIFTS_A_DAY}`;
    toggle(this.nofriendsGroup, !point_list.length);
    this.allgetBtn.enabled = !!point_list.length;
  }

  /**
   * The gift's own id goes out as receiveid, next to the id of the friend who sent it.
   */
  private take({ friend: { pointid: receiveid, uid } }: FriendEntry): void {
    ask(FriendOpt.Take, { receiveid, uid });
  }
}
