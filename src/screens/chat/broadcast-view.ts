/*
 * Shows a broadcast as text and picks the skin's state by what the table says it leads to. The
 * message's last parameter then serves as the goal of the buttons.
 */
import { classByName, registered } from "#engine";
import { Component, HTMLParser, skinned } from "#framework";
import { CfgHead, type DseChatMsg, MsgHead } from "#protocol";
import { Chat } from "#rules";
import { Game, send, text } from "#runtime";

/** What a broadcast leads to, by `Isvideo`. */
const LEADS_TO = ["text", "replay", "place"];

/** News of the town, with a fight to watch or a place to go to. */
@registered("game.ui.chat.views.BroadcastView")
export class BroadcastView extends skinned(Component, "ui_chat_system_item") {
  SetData(message: DseChatMsg): void {
    const row = Game.ConfigData.getValue(CfgHead.broadcast, message.broadcastid);
    // A missing table row counts as 0, and a number beyond the list also falls back to plain text.
    this.state = LEADS_TO[row?.Isvideo ?? 0] ?? "text";
    this.labelMessage.runs = HTMLParser.parse(text("chat.broadcastFormat", Chat.Instance.FormatChatMsg(message)));
    // For the parameters 甲, 乙 and f1 the goal is f1. Without a goal the buttons get no handler.
    const goal = row && message.params.at(-1);
    if (!goal) return;
    this.onTap(this.replyBtn, () => send(MsgHead.DceBattleReview, { battleid: goal }));
    this.onTap(this.joinBtn, () => {
      // Looked up by name at the tap; if no such class is found, nothing happens.
      const World = classByName("game.scene.World");
      World?.EnterWorld(Number.parseInt(goal, 10));
    });
  }

  override Release(): void {
    super.Release();
    this.removeFromParent();
  }
}
