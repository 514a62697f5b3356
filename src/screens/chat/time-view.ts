import { registered } from "#engine";
import { Component, skinned } from "#framework";
import type { DseChatMsg } from "#protocol";

const two = (value: number) => String(value).padStart(2, "0");

/** Tells between two messages when the second one came, by the player's own clock. */
@registered("game.ui.chat.views.TimeView")
export class TimeView extends skinned(Component, "ui_chat_time") {
  SetData({ chattime }: Pick<DseChatMsg, "chattime">): void {
    const time = new Date(Number(chattime) * 1000);
    this.labelTime.text = `${two(time.getHours())}:${two(time.getMinutes())}`;
  }

  override Release(): void {
    super.Release();
    this.removeFromParent();
  }
}
