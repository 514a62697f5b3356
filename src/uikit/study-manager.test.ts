/*
 * Checks which study panels are redrawn after an answer of the institute. Two small panels are
 * registered under the names that StudyManager looks up, and each notes its redraws in the shared
 * list `drawn`.
 */
import { beforeEach, expect, test } from "vitest";
import { registerClass } from "#engine";
import { BaseControl } from "#framework";
import { MsgHead } from "#protocol";
import type { StudyData } from "#rules/institute";
import { Game } from "#runtime";
import { createTestGame, type TestGame } from "#runtime/testing/index";
import "./study-manager";

const drawn: unknown[] = [];

class StudyMain extends BaseControl {
  refreshData() {
    drawn.push("main");
  }
}
class StudyInfo extends BaseControl {
  /**
   * Without `studyData` the manager would skip this panel. The id picks the record that is handed
   * to `refreshData`.
   */
  studyData = { id: 7 };
  refreshData({ level }: StudyData) {
    drawn.push(["info", level]);
  }
}
registerClass("game.ui.study.StudyMain", StudyMain);
registerClass("game.ui.study.StudyInfo", StudyInfo);

let game: TestGame;
beforeEach(() => {
  game = createTestGame({
    study_data: { 7: { id: 7, Type: 2 }, 8: { id: 8, Type: 1 } },
    err_code: { 4: { ErrorWords_l: "no" } },
  });
  // Empties the array in place, since the panels keep pushing into this same one.
  drawn.length = 0;
});

const answer = (res: number) =>
  game.receive(MsgHead.DseInstituteOpt, {
    ...{ res, type: 1 },
    institute: { allinstitute: [{ institutelist: [{ id: 7, level: 3 }] }] },
  });

// With no panel open nothing is drawn, and with one open only that one. Result 4 is an error and
// redraws neither.
test("an answer of the institute redraws those of its panels that are open", () => {
  answer(0);
  expect(drawn).toEqual([]);
  Game.Module.GetModule("game.ui.study.StudyInfo").Load();
  answer(0);
  expect(drawn.splice(0)).toEqual([["info", 3]]);
  Game.Module.GetModule("game.ui.study.StudyMain").Load();
  answer(4);
  expect(drawn).toEqual([]);
  answer(0);
  expect(drawn).toEqual(["main", ["info", 3]]);
});
