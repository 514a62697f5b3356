/*
 * Makes the rows for the player's own words and for those of others out of one class body, so both
 * are filled and released alike. `talkView` returns a new base class for each skin, and only the
 * row of somebody else adds a tap.
 */
import { registered } from "#engine";
import { Component, HTMLParser, skinned } from "#framework";
import type { DseChatMsg } from "#protocol";
import { Chat } from "#rules";
import { openPanel } from "#runtime";
import { showHuntBadge } from "#uikit";

/** Both sides of a talk hold the same parts. */
const talkView = (skin: "ui_chat_item_own" | "ui_chat_item_others") =>
  class extends skinned(Component, skin as "ui_chat_item_own") {
    /**
     * The types are those of the own skin for both sides. A part that only one skin has would
     * compile and then be missing at run time.
     */
    SetData(message: DseChatMsg): void {
      const { name, level, viplevel, head, headframe, logos } = message;
      this.username.text = name;
      this.userlevel.text = `Lv.${level}`;
      this.VIPLevel.text = String(viplevel);
      this.userhead.SetHead(head);
      this.userhead.SetHeadFrame(headframe);
      showHuntBadge(this, this.huntbuff, logos);
      // If the content is an emote, its picture is shown and the text isn't parsed at all.
      const emote = Chat.Instance.GetEmote(message.content);
      this.state = emote ? "emote" : "text";
      if (emote) this.imageEmoji.source = emote.Image;
      else this.labelMessage.runs = HTMLParser.parse(Chat.Instance.FormatChatMsg(message));
    }

    override Release(): void {
      this.userhead.Release();
      super.Release();
      this.removeFromParent();
    }
  };

/** What the player has said. */
@registered("game.ui.chat.views.TalkSelfView")
export class TalkSelfView extends talkView("ui_chat_item_own") {}

/** What somebody else has said. A tap on the head opens the speaker's card. */
@registered("game.ui.chat.views.TalkOtherView")
export class TalkOtherView extends talkView("ui_chat_item_others") {
  override SetData(message: DseChatMsg): void {
    super.SetData(message);
    this.onTap(this.userhead, () => {
      // The card gets its user in the callback, because there is no card to give it to before the
      // panel is there.
      openPanel("game.ui.user.OtherPlayerUI", {}, (card) => {
        card.userId = message.uid;
      });
    });
  }
}
