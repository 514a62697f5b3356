/*
 * Keeps the rows of one channel, first from the stored messages and then from each update. `add`
 * appends at the bottom and `drop` releases from the top, while `rows` mirrors what stands on the
 * screen. `TalkPage` adds writing by text field and by emote. Sending draws nothing itself, since
 * rows come only from what `Chat` stores or reports.
 */
import { type Component, type Group, Image, type Scroller, type TextInput, UIEvent } from "#engine";
import { CfgHead, type DseChatMsg, type TableRow } from "#protocol";
import { Chat, type ChatMsgType, type ChatView } from "#rules";
import { floatText, Game, text } from "#runtime";
import { type Button, stayAtEnd, TabPage } from "#uikit";

/**
 * A time that can't be read counts as 0.
 */
const secondsOf = ({ chattime }: DseChatMsg) => Number.parseInt(chattime, 10) || 0;

/** The messages of a channel, the newest at the bottom. */
export abstract class ChannelPage extends TabPage {
  protected abstract readonly channel: ChatMsgType;
  /** Older rows leave when more are there. */
  protected mostRows = Number.POSITIVE_INFINITY;
  declare scroller: Scroller;
  declare groupContent: Group;
  declare nobody: Component;
  /**
   * Time rows are in here too, so `mostRows` limits them and the messages together.
   */
  private rows: ChatView[] = [];
  private last: DseChatMsg | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.own(() => {
      this.drop(this.rows.length);
      this.last = undefined;
    });
    // Filling and listening happen in one go, so no message can slip in between.
    for (const message of Chat.Instance.GetChatMsgs(this.channel)) this.add(message);
    this.listenTo(Chat.Instance, Chat.UPDATE_CHAT_MESSAGE, (message: DseChatMsg) => {
      if (message.chattype === this.channel) this.add(message);
    });
    stayAtEnd(this, this.scroller);
  }

  private add(message: DseChatMsg): void {
    const row = Chat.Instance.GetViewByChatMsg(message);
    // A message without a view leaves `last` alone, so gaps are measured between messages that are
    // shown.
    if (!row) return;
    // With a limit of 300 seconds, 1299 after 1000 gets no time row, but 1599 after 1299 does. The
    // first message has nothing before it and gets none.
    const isLater = this.last && secondsOf(message) - secondsOf(this.last) >= Chat.NEED_TIMESTAMP_TIME;
    const time = isLater ? Chat.Instance.GetTimeTips(message) : undefined;
    for (const view of [time, row]) if (view) this.rows.push(this.groupContent.addChild(view));
    this.last = message;
    this.drop(this.rows.length - this.mostRows);
  }

  private drop(count: number): void {
    // Below the limit the count is negative, and minus infinity on a page without limit; both
    // become 0.
    for (const row of this.rows.splice(0, Math.max(0, count))) row.Release();
    this.nobody.visible = !this.rows.length;
  }
}

/** A channel in which the player may write. */
export abstract class TalkPage extends ChannelPage {
  protected override mostRows = Chat.MAX_MSG_VIEW_COUNT;
  declare inputChat: TextInput;
  declare lookBtn: Button;
  declare sendBtn: Button;
  declare groupEmoji: Group;
  declare emotes: Group;

  override OnLoad(): void {
    super.OnLoad();
    const mayWrite = Chat.Instance.GetMaxChatCountForLevel() > 0;
    this.inputChat.prompt = text(mayWrite ? "chat.inputPrompt" : "chat.denyInputPrompt");
    this.inputChat.enabled = this.sendBtn.enabled = mayWrite;
    this.groupEmoji.visible = false;
    this.onTap(this.sendBtn, this.sendWritten);
    this.listenTo(this.inputChat, UIEvent.Submit, this.sendWritten);
    this.onTap(this.lookBtn, () => {
      this.groupEmoji.visible = !this.groupEmoji.visible;
    });
    // Emptied first, so that the emotes never stand there twice.
    this.emotes.removeChildren();
    for (const emote of Game.ConfigData.getTableArray(CfgHead.chat_look)) this.addEmote(emote);
  }

  private addEmote({ Symbol: symbol, Image: source }: TableRow<"chat_look">): void {
    const picture = this.emotes.addChild(new Image(source));
    picture.name = symbol;
    picture.width = picture.height = 88;
    this.onTap(picture, () => {
      this.groupEmoji.visible = false;
      // An emote goes out as its symbol, and a half-written line stays in the field.
      Chat.Instance.SendChatMessage(this.channel, symbol);
    });
  }

  private async sendWritten(): Promise<void> {
    const { inputChat } = this;
    // on a dead line the words would be lost
    if (!Game.SocketC.Connected) {
      floatText(text("common.float_01"));
      return;
    }
    const written = inputChat.text;
    // Emptied before the wait, so a second tap doesn't send the same line again.
    inputChat.text = "";
    const isSent = await Chat.Instance.SendChatMessage(this.channel, written);
    // A refused line comes back only into an empty field; words typed during the wait are kept.
    if (!isSent) inputChat.text ||= written;
  }
}
