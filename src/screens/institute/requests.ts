import { MsgHead } from "#protocol";
import { GuildHelp } from "#protocol/requests/guild";
import { Study } from "#rules";
import { send } from "#runtime";
import { StudyManager } from "#uikit";

export function research(id: number, type = Study.InstituteOpt.InstituteOptUpgrade): void {
  StudyManager.DceInstituteOptSend(type, id);
}

/** Ends the running research when so little time is left that it costs nothing. */
export function finishFree(id: number): void {
  research(id, Study.InstituteOpt.InstituteOptFreeOver);
}

export function askGuild(): void {
  send(MsgHead.DceGuildHelp, { type: GuildHelp.Ask });
}

/** How much of its time a research has behind it, in percent. */
export function doneShare(left: number, all: number): number {
  return Math.min(100, Math.max(0, Math.round((1 - left / (all || 1)) * 100)));
}
