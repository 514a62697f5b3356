/*
 * Ties each channel to its skin and its message type, while the base pages do the work.
 */
import { registered, skinned } from "#engine";
import { ChatMsgType } from "#rules";
import { ChannelPage, TalkPage } from "./channel-page";

@registered("game.ui.chat.ChatWorld")
export class ChatWorld extends skinned(TalkPage, "ui_chat_world") {
  /**
   * `OnLoad` in the base page picks stored and new messages by this value.
   */
  protected readonly channel = ChatMsgType.ChatMsgWorld;
}

@registered("game.ui.chat.ChatGuild")
export class ChatGuild extends skinned(TalkPage, "ui_chat_guild") {
  protected readonly channel = ChatMsgType.ChatMsgGuild;
}

/** What the system tells everybody. */
@registered("game.ui.chat.ChatSystem")
export class ChatSystem extends skinned(ChannelPage, "ui_chat_system") {
  /**
   * Built on `ChannelPage` directly, this page has no input and no limit to its rows.
   */
  protected readonly channel = ChatMsgType.ChatMsgSystem;
}
