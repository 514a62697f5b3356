/*
 * Turns plain arguments into guild requests and passes them to send. Nothing is kept here, and
 * answers reach the panels through their own listeners; the help and gift requests can also take a
 * callback for their answer.
 */
import { registered } from "#engine";
import { type DseGuildGift, type DseGuildHelp, MsgHead } from "#protocol";
import { send, text } from "#runtime";

/** One way to write each request of the guild. */
@registered("game.ui.guild.GuildManager")
// biome-ignore lint/complexity/noStaticOnlyClass: it is looked up by its name
export class GuildManager {
  static DceGuildCreateSend(name: string, words: string, autoapproval: boolean, ground: number, emblem: number): void {
    // Empty words are replaced by the default declaration.
    const declaration = words || text("guild.defaultDeclaration");
    // The emblem goes before the ground, the reverse of the parameters: ground 11 and emblem 1
    // make "1|11".
    send(MsgHead.DceGuildCreate, { name, declaration, autoapproval, badge: `${emblem}|${ground}` });
  }

  /** "0" for any guild; false takes the application back. */
  static DceGuildApplyJoinSend(guildid: string, isjoin: boolean): void {
    send(MsgHead.DceGuildApplyJoin, { guildid, isjoin });
  }

  static DceGuildChangeApplyRuleSend(isauto: boolean, applylevel: number): void {
    send(MsgHead.DceGuildChangeApplyRule, { isauto, applylevel });
  }

  /** "0" for all who wait. */
  static DceGuildManageApplySend(uid: string, agree: boolean): void {
    send(MsgHead.DceGuildManageApply, { uid, agree });
  }

  static DceGuildKickMemberSend(uid: string): void {
    send(MsgHead.DceGuildKickMember, { uid });
  }

  static DceGuildEditSend(type: number, content: string): void {
    send(MsgHead.DceGuildEdit, { type, content });
  }

  static DceGuildAdjustGradeSend(uid: string, grade: number): void {
    send(MsgHead.DceGuildAdjustGrade, { uid, grade });
  }

  static DceGuildImpeachSend(): void {
    send(MsgHead.DceGuildImpeach);
  }

  /**
   * Without a helpid the field is left out altogether, so help for all goes as { type: 4 }. The
   * result is that of send.
   */
  static DceGuildHelpSend(type: number, helpid?: string | null, told?: (answer: DseGuildHelp) => void): boolean {
    return send(MsgHead.DceGuildHelp, { type, ...(helpid && { helpid }) }, told);
  }

  /**
   * A null or empty id is left out in the same way, as for listing or tidying.
   */
  static DceGuildGiftSend(type: number, id?: string | null, told?: (answer: DseGuildGift) => void): boolean {
    return send(MsgHead.DceGuildGift, { type, ...(id && { id }) }, told);
  }
}
