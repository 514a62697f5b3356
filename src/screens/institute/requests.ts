import type { BaseControl } from "#framework";
import { MsgHead } from "#protocol";
import { GuildHelp } from "#protocol/requests/guild";
import { Study } from "#rules";
import { send } from "#runtime";
import { StudyManager } from "#uikit";

type Asker = Pick<BaseControl, "requestOnce">;

export function research(panel: Asker, id: number, type = Study.InstituteOpt.InstituteOptUpgrade): void {
  panel.requestOnce(MsgHead.DseInstituteOpt, () => StudyManager.DceInstituteOptSend(type, id));
}

/** Ends the running research when so little time is left that it costs nothing. */
export function finishFree(panel: Asker, id: number): void {
  research(panel, id, Study.InstituteOpt.InstituteOptFreeOver);
}

export function askGuild(panel: Asker): void {
  panel.requestOnce(MsgHead.DseGuildHelp, () => send(MsgHead.DceGuildHelp, { type: GuildHelp.Ask }));
}

/** How much of its time a research has behind it, in percent. */
export function doneShare(left: number, all: number): number {
  return Math.min(100, Math.max(0, Math.round((1 - left / (all || 1)) * 100)));
}
