/*
 * Asks the server how the challenges stand, on loading and when the player returns, and draws the
 * counts and bars of three groups from the answer. The last good answer is kept, since a tapped
 * group hands it to the panel it opens. Groups, panels, labels and bars are matched by their
 * place.
 */
import { registered, skinned } from "#engine";
import { type DseAchievementOpt, MsgHead } from "#protocol";
import { AchievementOpt } from "#protocol/requests/tasks";
import { floatError, openPanel, send } from "#runtime";
import { TabPage } from "#uikit";
import { chainsOf, totals } from "./challenges";

const PAGES = [
  "game.ui.task.TaskChallenge1UI",
  "game.ui.task.TaskChallenge2UI",
  "game.ui.task.TaskChallenge3UI",
] as const;

const BARS = ["bar_0", "bar_1", "bar_2"] as const;

/** The three kinds of challenges, and how far the player has come in each. */
@registered("game.ui.task.TaskChallengeUI")
export class TaskChallengeUI extends skinned(TabPage, "ui_task_challenge") {
  private answer: DseAchievementOpt["achievementdata"] = null;

  override OnLoad(): void {
    super.OnLoad();
    [this.taskGroup_0, this.taskGroup_1, this.taskGroup_2].forEach((group, i) => {
      // Until the first answer has come, a tap does nothing.
      this.onTap(group, () => this.answer && openPanel(PAGES[i], { data: this.answer }));
    });
    this.listen(MsgHead.DseAchievementOpt, this.answered);
    const refresh = () => send(MsgHead.DceAchievementOpt, { type: AchievementOpt.State });
    this.onReturn(refresh);
    refresh();
  }

  private answered({ res, type, achievementdata }: DseAchievementOpt): void {
    if (res) {
      floatError(res, MsgHead.DseAchievementOpt, type);
      return;
    }
    if (!achievementdata) return;
    this.answer = achievementdata;
    [this.taskProgress_0, this.taskProgress_1, this.taskProgress_2].forEach((label, i) => {
      // Kinds count from 1, places from 0. One done of 3 gives `1/3` and a bar a third full.
      const { done, all } = totals(chainsOf(i + 1, achievementdata.achievementlist));
      label.text = `${done}/${all}`;
      this[BARS[i]].percentWidth = (100 * done) / all;
    });
  }
}
