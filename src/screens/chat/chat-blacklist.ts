/*
 * Lists the black contacts held by `Chat` and builds the rows anew at each update of them. The
 * server's answer is heard only for its errors.
 */
import { registered, skinned } from "#engine";
import { type DseBlackListOpt, MsgHead } from "#protocol";
import { Chat } from "#rules";
import { floatError } from "#runtime";
import { TabPage } from "#uikit";
import { BlackContactView } from "./black-contact-view";

/** Those whom the player doesn't want to hear. */
@registered("game.ui.chat.ChatBlacklist")
export class ChatBlacklist extends skinned(TabPage, "ui_chat_blacklist") {
  private rows: BlackContactView[] = [];

  override OnLoad(): void {
    super.OnLoad();
    // Bound, because `own` gets a bare function and `clear` needs `this`.
    this.own(this.clear.bind(this));
    this.listenTo(Chat.Instance, Chat.UPDATE_BLACK_CONTACT, this.draw);
    this.listen(MsgHead.DseBlackListOpt, ({ res }: DseBlackListOpt) => {
      if (res) floatError(res);
    });
    this.draw();
  }

  private draw(): void {
    // The old rows go first, or each update would add the list once more.
    this.clear();
    for (const contact of Chat.Instance.GetBlackContacts()) {
      const row = this.groupContent.addChild(new BlackContactView());
      row.SetData(contact);
      this.rows.push(row);
    }
    this.nobody.visible = !this.rows.length;
  }

  private clear(): void {
    // `splice` empties the array while handing out its rows, so none is released twice.
    for (const row of this.rows.splice(0)) row.Release();
  }
}
