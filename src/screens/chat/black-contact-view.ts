/*
 * Fills a row of the black list from one contact, and its button asks `Chat` to take that contact
 * off the list.
 */
import { registered } from "#engine";
import { Component, skinned } from "#framework";
import type { BlackContactData } from "#protocol";
import { Chat } from "#rules";

/** Somebody whom the player doesn't want to hear, and the way to forgive. */
@registered("game.ui.chat.views.BlackContactView")
export class BlackContactView extends skinned(Component, "ui_chat_blacklist_item") {
  /**
   * Without a contact the row stays as it is and its button gets no listener.
   */
  SetData(contact: BlackContactData | null): void {
    if (!contact) return;
    const { uid, name, level, viplevel, power, head, headframe } = contact;
    this.userhead.SetHead(head);
    this.userhead.SetHeadFrame(headframe);
    this.username.text = name;
    this.userlevel.text = String(level);
    this.VIPLevel.text = String(viplevel);
    this.power.text = String(power);
    this.sendBtn.addTouchTapListener(() => Chat.Instance.RemoveFromBlackContacts(uid));
  }

  /**
   * The row also leaves its parent here, so the list that owns it needs no second call.
   */
  override Release(): void {
    this.userhead.Release();
    super.Release();
    this.removeFromParent();
  }
}
