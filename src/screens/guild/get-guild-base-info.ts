/*
 * Shows the public data of one guild, whose id is handed over in `data`. Loading empties the texts
 * and the flag, starts listening and then asks the server; the fields are filled once a matching
 * answer arrives.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { type DseGuildDataById, MsgHead } from "#protocol";
import { Guild } from "#rules";
import { send } from "#runtime";
import { Dialog } from "#uikit";
import { showFlag } from "./membership";

/** What everybody may know of a guild. */
@registered("game.ui.guild.GetGuildBaseInfo")
export class GetGuildBaseInfo extends skinned(Dialog, "ui_world_guild_information") {
  /**
   * Only narrows the type of an inherited field. Without `declare` the class could define the
   * field anew and lose a value set by the base class.
   */
  declare data: string | undefined;
  dseGuildData: DseGuildDataById | null = null;

  override OnLoad(): void {
    super.OnLoad();
    // what stays empty when there is no such guild
    for (const part of [this.guildNameTxt, this.leaderNameTxt, this.memberTxt, this.levelTxt, this.declarTxt])
      part.text = "";
    showFlag(this.flagComp, 0, 0);
    this.dseGuildData = null;
    this.listen(MsgHead.DseGuildDataById, this.answered);
    send(MsgHead.DceGuildDataById, { id: String(this.data) });
  }

  private answered(answer: DseGuildDataById): void {
    this.dseGuildData = answer;
    const { res, basedata } = answer;
    // An answer about another guild is ignored, so it can't overwrite this one. The ids are
    // compared as strings, just as the question sends them.
    if (res !== 0 || basedata?.id !== String(this.data)) return;
    const { name, id, mastername, membercount, membermaxcount, level, badge, declar } = basedata;
    this.guildNameTxt.text = `${name}(ID:${id})`;
    this.leaderNameTxt.text = mastername;
    this.memberTxt.text = `${membercount}/${membermaxcount}`;
    this.levelTxt.text = String(level);
    this.declarTxt.text = declar;
    const { emblem, ground } = Guild.badgeParts(badge);
    showFlag(this.flagComp, ground.id, emblem.id);
  }
}
