import { type ClassMap, classByName, registered } from "#engine";
import { ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import * as Study from "#rules/institute";
import { Game, send } from "#runtime";

/** Asks the institute, and redraws its open panels after an answer. */
@registered("game.ui.study.StudyManager")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class StudyManager {
  static DceInstituteOptSend(type: Study.InstituteOpt, instituteid: number): boolean {
    return send(MsgHead.DceInstituteOpt, { type, instituteid });
  }

  static refreshStudyMain(): void {
    openOne("game.ui.study.StudyMain")?.refreshData();
    const info = openOne("game.ui.study.StudyInfo");
    if (info?.studyData) info.refreshData(Study.getStudyData(info.studyData.id));
  }
}

function openOne<N extends "game.ui.study.StudyMain" | "game.ui.study.StudyInfo">(name: N): ClassMap[N] | undefined {
  const panel = classByName(name) && Game.Module.GetModule(name);
  return panel?.State === ObjectState.Ready ? panel : undefined;
}
