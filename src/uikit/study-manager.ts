import { classByName, registered } from "#engine";
import { ObjectState } from "#framework";
import { MsgHead } from "#protocol";
import * as Study from "#rules/study";
import { Game, send } from "#runtime";

type Items = Study.StudyData[];
interface BranchPart {
  refreshData(items: Items): void;
}

/** The institute's panels, as far as they are drawn from here. */
interface StudyMain {
  State: ObjectState;
  /** The open tab, from 0. */
  tabView: number;
  studyDevelopPart?: BranchPart;
  sutdyEcoPart?: BranchPart;
  studyHuntPart?: BranchPart;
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
  static DceInstituteOptSend(type: Study.InstituteOpt, instituteid: number): void {
    send(MsgHead.DceInstituteOpt, { type, instituteid });
  }

  static refreshStudyMain(): void {
    const main = openOne<StudyMain>("game.ui.study.StudyMain");
    if (main) {
      main.refreshData();
      const parts = [main.studyDevelopPart, main.sutdyEcoPart, main.studyHuntPart];
      parts[main.tabView]?.refreshData(Study.getSudyDataArray(main.tabView + 1));
    }
    const info = openOne<StudyInfo>("game.ui.study.StudyInfo");
    if (info?.studyData) info.refreshData(Study.getStudyData(info.studyData.id));
  }
}

function openOne<P extends { State: ObjectState }>(name: "game.ui.study.StudyMain" | "game.ui.study.StudyInfo") {
  const panel = classByName(name) && (Game.Module.GetModule(name) as unknown as P);
  return panel?.State === ObjectState.Ready ? panel : undefined;
}
