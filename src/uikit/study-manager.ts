import { classByName, registered } from "#engine";
import { ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import * as Study from "#rules/institute";
import { Game, send } from "#runtime";

/** The institute's panels, as far as they are drawn from here. */
interface StudyMain {
  State: ObjectState;
  refreshData(): void;
}
interface StudyInfo {
  State: ObjectState;
  studyData?: Study.StudyData | null;
  refreshData(study: Study.StudyData | undefined): void;
}

/** Asks the institute, and redraws its open panels after an answer. */
@registered("game.ui.study.StudyManager")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class StudyManager {
  static DceInstituteOptSend(type: Study.InstituteOpt, instituteid: number): boolean {
    return send(MsgHead.DceInstituteOpt, { type, instituteid });
  }

  static refreshStudyMain(): void {
    openOne<StudyMain>("game.ui.study.StudyMain")?.refreshData();
    const info = openOne<StudyInfo>("game.ui.study.StudyInfo");
    if (info?.studyData) info.refreshData(Study.getStudyData(info.studyData.id));
  }
}

function openOne<P extends { State: ObjectState }>(name: "game.ui.study.StudyMain" | "game.ui.study.StudyInfo") {
  const panel = classByName(name) && (Game.Module.GetModule(name) as unknown as P);
  return panel?.State === ObjectState.Ready ? panel : undefined;
}
