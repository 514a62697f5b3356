/*
 * Shows the notes on one guild's board and lets the player add one. Opening passes a feature gate,
 * then fixes a guild id that both the read and the write request use. Answers to either request
 * reach the same listener, which replaces the whole list.
 */
import { ItemRenderer, registered } from "#engine";
import { Dates, skinned } from "#framework";
import { type DseGuildLeaveMessage, type LeaveMessage, MsgHead } from "#protocol";
import { GuildBoard, GuildRefusal, LONGEST_NOTE } from "#protocol/requests/guild";
import { Gate } from "#protocol/requests/options";
import { Guild } from "#rules";
import { floatError, GlobalSystem, refused, send } from "#runtime";
import { Dialog, stayAtEnd, toggle } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { orLeave } from "./membership";

/** The room beside the time. */
const WHO = 324;

class Letter extends skinned(ItemRenderer<LeaveMessage>, "ui_guild_foreign_item") {
  override dataChanged(): void {
    const { head, level, headframe, guildname, name, leavetime, content } = this.data;
    this.headComp.SetHeadData(head, level, headframe);
    this.guildNameTxt.text = guildname && `[${guildname}]`;
    this.nameTxt.text = name;
    // The guild name has to be set first, since its width is taken off here: at 100 wide it leaves
    // 224 for the player's name.
    this.nameTxt.maxWidth = WHO - this.guildNameTxt.textWidth;
    this.timeTxt.text = Dates.Format4(Number(leavetime), [".", ".", "", " ", ":", ""]);
    this.contentTxt.text = content;
    // An empty guild name is ruled out first, so a writer without a guild never matches a player
    // without one.
    this.myBgImg.visible = !!guildname && guildname === Guild.getMyGuild()?.data.name;
    this.otherBgImg.visible = !this.myBgImg.visible;
  }
}

/** The board at a guild's door. Whoever passes by may leave a note. */
@registered("game.ui.guild.GuildForeignMain")
export class GuildForeignMain extends skinned(Dialog, "ui_guild_foreign_main") {
  declare data: [guild: string | undefined] | null;
  private guildId = "";

  override Load(): void {
    if (GetEnterDetailByID(Gate.GuildBoard)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    const [wanted] = this.data ?? [];
    // A missing id, "0" or anything that isn't a number falls back to the player's own guild. With
    // no guild either, the dialog releases itself before it listens or sends.
    this.guildId = Number(wanted) ? String(wanted) : (Guild.getMyGuild()?.data.id ?? "");
    if (!this.guildId) {
      this.Release();
      floatError(GuildRefusal.NameMissing);
      return;
    }
    this.itemGroup.renderer = Letter;
    this.itemGroup.items = [];
    stayAtEnd(this, this.itemScroller);
    this.inputTxt.maxChars = LONGEST_NOTE;
    this.inputTxt.text = "";
    this.listen(MsgHead.DseGuildLeaveMessage, this.answered);
    this.onTap(this.sendBtn, this.post);
    send(MsgHead.DceGuildLeaveMessage, { type: GuildBoard.Read, id: this.guildId }, orLeave(this));
  }

  private post(): void {
    const { text: written } = this.inputTxt;
    if (!written) return;
    const content = GlobalSystem.contentCheck(written);
    // Keeps the words as typed, not as checked. They return only into an empty field, so a line
    // begun meanwhile survives.
    const giveBack = ({ res }: DseGuildLeaveMessage) => {
      if (res) this.inputTxt.text ||= written;
    };
    const request = { type: GuildBoard.Write, id: this.guildId, content };
    // The field is emptied only once the request has gone out; a second tap then finds nothing to
    // send.
    if (send(MsgHead.DceGuildLeaveMessage, request, giveBack)) this.inputTxt.text = "";
  }

  private answered({ type, res, leavelist }: DseGuildLeaveMessage): void {
    if (refused(res, MsgHead.DseGuildLeaveMessage, type)) return;
    this.itemGroup.items = leavelist;
    toggle(this.emptyTxt, !leavelist.length);
  }
}
