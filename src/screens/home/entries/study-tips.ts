/*
 * Draws the strip for the current research and acts on a touch according to its state. Both
 * `refresh` and `act` take a fresh result from `research()` instead of stored values. Messages
 * redraw the strip at any time, the regular update only while something is being researched.
 */
import { registered, Tween } from "#engine";
import { Dates } from "#framework";
import { MsgHead } from "#protocol";
import { GuildHelp } from "#protocol/requests/guild";
import { Gate } from "#protocol/requests/options";
import { Guild, Study } from "#rules";
import { send, text } from "#runtime";
import { Button, StudyManager } from "#uikit";
import { GetEnterInfoByID } from "../../feature-gate";
import { Entry } from "../entry";

/** What the institute is researching: its name and the time left take turns. */
@registered("game.ui.mainFace.StudyTips")
export class StudyTips extends Entry {
  private isRunning = false;

  OnLoad(): void {
    this.onTap(this.mainFace.studyGroup, this.act);
    this.listen(MsgHead.DseInstituteOpt, this.refresh);
    this.listen(MsgHead.DseGuildData, this.refresh);
    this.listen(MsgHead.DseUserInfo, this.refresh);
    this.refresh();
  }

  override OnUpdate(): void {
    if (this.isRunning) this.refresh();
  }

  private refresh(): void {
    const { studyGroup, studyNameTxt, studyTimeTxt, freeBtn, askBtn } = this.mainFace;
    const { study, left, isFree, mayAsk } = research();
    studyGroup.visible = GetEnterInfoByID(Gate.Institute);
    studyNameTxt.text = study?.config.data.Name_l ?? text("study.studyWait");
    studyTimeTxt.text = Dates.Format1(left);
    freeBtn.visible = isFree;
    askBtn.visible = mayAsk && !isFree;
    // The fading is touched only when research starts or ends. Restarting it with every refresh
    // would set the labels back before their four seconds of waiting are over.
    if (this.isRunning === !!study) return;
    this.isRunning = !!study;
    this.alternate(this.isRunning);
  }

  private alternate(isOn: boolean): void {
    const { studyNameTxt, studyTimeTxt } = this.mainFace;
    for (const [label, alpha] of [
      [studyNameTxt, 1],
      [studyTimeTxt, 0],
    ] as const) {
      // Old tweens go first, so that none works against the new alpha. Switched off, the strip
      // rests with the name visible and the time invisible.
      Tween.stopAll(label);
      label.alpha = alpha;
      if (!isOn) continue;
      // Both labels run the same steps from opposite ends, so one fades out while the other fades
      // in. A round takes 4000 + 200 + 4000 + 200 = 8400 ms.
      this.tween(label, { loop: true })
        .wait(4000)
        .to({ alpha: 1 - alpha }, 200)
        .wait(4000)
        .to({ alpha }, 200);
    }
  }

  private act(): void {
    const { study, isFree, mayAsk } = research();
    if (!study) Button.gotoPanel("game.ui.study.StudyMain");
    else if (mayAsk) send(MsgHead.DceGuildHelp, { type: GuildHelp.Ask });
    else if (isFree) {
      const { InstituteOptFreeOver } = Study.InstituteOpt;
      StudyManager.DceInstituteOptSend(InstituteOptFreeOver, study.id);
    } else Button.gotoPanel("game.ui.study.StudyUseSpeedCard");
  }

  override OnRelease(): void {
    super.OnRelease();
    // The release has ended the tweens. With the flag reset, the next load's `refresh` sees a
    // change and starts them again if research is still running.
    this.isRunning = false;
    this.alternate(false);
  }
}

function research() {
  const study = Study.getCurStudyData();
  // A finish time that has already passed gives 0, not a negative rest.
  const left = study ? Math.max(0, study.finishtime - Dates.GetServerTime()) : 0;
  const isHelped = (Study.dseInstituteOpt?.institute?.helpinstitute ?? 0) > 0;
  // The limit itself isn't free yet: with a `freesec` of 300, a rest of 299 is free and one of 300
  // is not.
  return { study, left, isFree: !!study && left < study.freesec, mayAsk: !!study && Guild.isGuild() && !isHelped };
}
