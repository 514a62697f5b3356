/*
 * Changes the declaration, the notice, the name or the badge of the guild, with one dialog for
 * each. Every dialog first gets its sending function from a shared helper, which also closes it
 * with the guild and listens for the answer. Texts pass a check for being empty and for forbidden
 * words; name and badge also have a price that the player must agree to before anything is sent.
 */
import { registered, type TextInput } from "#engine";
import { type BaseControl, skinned } from "#framework";
import { type DseGuildEdit, MsgHead } from "#protocol";
import {
  EDIT_PRICES,
  GuildEdit,
  GuildRefusal,
  GuildRight,
  GuildWay,
  LONGEST_GUILD_NAME,
} from "#protocol/requests/guild";
import { Guild } from "#rules";
import { floatError, GlobalSystem, text } from "#runtime";
import { Dialog } from "#uikit";
import { paysIn } from "../../questions";
import { badgePicker } from "../badge-picker";
import { GuildManager } from "../guild-manager";
import { askForGuild, closeWithGuild, ifAllowed } from "../membership";

/**
 * The four panels differ in what they ask, not in how they send it: this sends the new value once, and closes. The rank
 * that opened the panel may be gone by then.
 */
function editsGuild(panel: BaseControl, type: GuildEdit, right: GuildRight): (content: string) => void {
  closeWithGuild(panel);
  // The type in here is the one from the answer and hides the parameter; it is handed on with the
  // result to choose what is told. After a failure the panel stays open with what was entered.
  panel.listen(MsgHead.DseGuildEdit, ({ res, type }: DseGuildEdit) => {
    if (res === 0) {
      askForGuild(GuildWay.Info);
      panel.Release();
    }
    floatError(res, MsgHead.DseGuildEdit, type);
  });
  // The right is looked up at each call, not when the function is made.
  return (content) => ifAllowed(right, () => GuildManager.DceGuildEditSend(type, content));
}

/** Without words that nobody should read; nothing when the field is empty, which the player is told. */
function writtenIn({ text: written }: TextInput): string | undefined {
  // Forbidden words are starred out and don't stop the edit: with 坏话 on the list, 坏话来坐 becomes
  // **来坐.
  if (written) return GlobalSystem.contentCheck(written);
  floatError(GuildRefusal.NameMissing);
  return undefined;
}

@registered("game.ui.guild.GuildChangeDeclarMain")
export class GuildChangeDeclarMain extends skinned(Dialog, "ui_guild_change_declar_main") {
  override OnLoad(): void {
    super.OnLoad();
    const edit = editsGuild(this, GuildEdit.Declaration, GuildRight.Declaration);
    this.inputTxt.text = Guild.getMyGuild()?.data.declar ?? "";
    this.onTap(this.cancelBtn, this.Release);
    this.onTap(this.confirmBtn, () => {
      const content = writtenIn(this.inputTxt);
      // An empty field has been told already and gives nothing to send, so the dialog just stays
      // open.
      if (content) edit(content);
    });
  }
}

@registered("game.ui.guild.GulidNotifyMain")
export class GulidNotifyMain extends skinned(Dialog, "ui_guild_notify_main") {
  override OnLoad(): void {
    super.OnLoad();
    const edit = editsGuild(this, GuildEdit.Notice, GuildRight.Notice);
    this.notifyTxt.text = Guild.getMyGuild()?.data.notify ?? "";
    this.onTap(this.cancelBtn, this.Release);
    this.onTap(this.confirmBtn, () => {
      const content = writtenIn(this.notifyTxt);
      if (content) edit(content);
    });
  }
}

@registered("game.ui.guild.GuildChangeNameMain")
export class GuildChangeNameMain extends skinned(Dialog, "ui_guild_change_name_main") {
  override OnLoad(): void {
    super.OnLoad();
    const edit = editsGuild(this, GuildEdit.Name, GuildRight.Name);
    const price = EDIT_PRICES[GuildEdit.Name];
    this.cashNumTxt.text = String(price);
    // The limit is set before the present name is filled in, and holds for what the player types.
    this.inputTxt.maxChars = LONGEST_GUILD_NAME;
    this.inputTxt.text = Guild.getMyGuild()?.data.name ?? "";
    this.onTap(this.cancelBtn, this.Release);
    this.onTap(this.confirmBtn, async () => {
      const name = writtenIn(this.inputTxt);
      const question = text("guild.changeGuildNameTip", price);
      // An empty name is caught before the price comes up. The name was read before the question,
      // so the one that was checked is the one that is sent.
      if (name && (await paysIn(this, price, question))) edit(name);
    });
  }
}

@registered("game.ui.guild.GuildChangeFlagMain")
export class GuildChangeFlagMain extends skinned(Dialog, "ui_guild_change_flag") {
  override OnLoad(): void {
    super.OnLoad();
    const edit = editsGuild(this, GuildEdit.Badge, GuildRight.Badge);
    const price = EDIT_PRICES[GuildEdit.Badge];
    this.cashNumTxt.text = String(price);
    // Without a guild the picker starts at 0 for both parts.
    const { flagBgIdx = 0, flagIconIdx = 0 } = Guild.getMyGuild() ?? {};
    const badge = badgePicker(this, flagBgIdx, flagIconIdx);
    this.onTap(this.cancelBtn, this.Release);
    this.onTap(this.confirmBtn, async () => {
      // The two parts are joined with a bar, as in 1|11, and are read from the picker after the
      // player has agreed.
      if (await paysIn(this, price, text("common.consume", price))) edit(`${badge.emblem}|${badge.ground}`);
    });
  }
}
