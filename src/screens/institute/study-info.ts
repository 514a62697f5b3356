/*
 * Shows one research in a dialog and offers what can be done with it: start it, end it for free,
 * use speed cards or ask the guild. `refreshData` draws everything from the study's data after
 * loading and after each answer, while `drawTime` runs every second and touches only the countdown
 * and the buttons that depend on it. Taps only send requests; the panel changes when the answer
 * comes back.
 */
import { registered, skinned } from "#engine";
import { Dates } from "#framework";
import { Guild, Study, User } from "#rules";
import { openPanel, text } from "#runtime";
import { Dialog, EffectPlayer, levelGuide, showLevelGuide, toggle } from "#uikit";
import { askGuild, doneShare, finishFree, research } from "./requests";

/**
 * Turns the status number of `getStudyStatus` into the name of a skin state, which `drawLight`
 * reads as well.
 */
const STATES = { 1: "ready", 2: "running", 3: "locked", 4: "full" } as const;
const NONE = -1;

/** One research: what it brings, what it needs, and how long it takes. */
@registered("game.ui.study.StudyInfo")
export class StudyInfo extends skinned(Dialog, "ui_study_info") {
  /**
   * Only declared, so that no field is created here that could overwrite the value set by the base
   * class.
   */
  declare data: number;
  studyData: Study.StudyData | undefined;
  /** Set by an opener who wants the panel to close when the research is done. */
  isCloseAuto = false;
  /**
   * Created when the research is first seen running, then kept and merely hidden. `OnRelease`
   * forgets it, so the next opening builds a new one.
   */
  private light: EffectPlayer | undefined;

  override OnLoad(): void {
    super.OnLoad();
    const id = Number(this.data);
    this.onTap(this.studyBtn, () => {
      research(id);
      showLevelGuide(this);
    });
    this.onTap(this.useVipBtn, () => finishFree(id));
    this.onTap(this.studyBtn_2, askGuild);
    this.onTap(this.useBtn, () => openPanel("game.ui.study.StudyUseSpeedCard"));
    this.onTap(this.previewBtn, () => openPanel("game.ui.study.StudyPreview", { data: id }));
    this.onTap(this.confirmBtn, this.Release);
    this.listen(Study.RESEARCH_COMPLETE, () => this.isCloseAuto && this.Release());
    this.refreshData(Study.getStudyData(id));
    this.every(1000, this.drawTime);
    showLevelGuide(this);
  }

  /** Called after each answer of the institute. */
  refreshData(study: Study.StudyData | undefined): void {
    this.studyData = study;
    if (!study) return;
    const { id, level, config } = study;
    const { Name_l, Info_l, Level, CostTime, CostItemID, CostItemCount } = config.data;
    // Must be set before `drawLight`, which decides by this state whether the effect is shown.
    this.state = STATES[Study.getStudyStatus(study)];
    this.studyNameTxt.text = Name_l;
    this.studyMarksTxt.text = Info_l;
    this.studyLevelTxt.text = `${level}/${Level}`;
    this.studyIcon.source = config.icon;
    this.lockImg.visible = !Study.getActive(study);
    this.needsTxt.text = needs(study).join("\n");
    const bonus = Study.getStudyDevelopBuffStr(id, level) ?? "";
    // At level 0 there is no bonus yet, so a text stands in its place.
    this.buffValueTxt.text = level ? bonus : text("study.studyIng");
    this.addedTxt.text = text("study.nextLevel", Study.getStudyDevelopBuffAddedStr(id, level) ?? "");
    // The list is indexed by the level reached, so it gives the time of the next step. With two
    // entries and level 2 there is none, and 0 is shown.
    this.costTimeTxt.text = text("study.costTime", Dates.Format1(CostTime[level] ?? 0));
    this.costItemTxt.text = CostItemID ? `×${CostItemCount[level]}` : "";
    this.costItemTxt.includeInLayout = !!CostItemID;
    this.drawLight();
    this.drawTime();
  }

  private drawLight(): void {
    const isRunning = this.state === "running";
    if (isRunning && !this.light) {
      this.light = new EffectPlayer(this, this.effectGroup, "ui_effect_study_tree");
      Object.assign(this.light, { x: 68, y: 50, scaleX: 0.6, scaleY: 0.6 });
      this.light.playLoop("normal");
    }
    this.effectGroup.visible = isRunning;
  }

  private drawTime(): void {
    const running = Study.getCurStudyData();
    // Another research may be the running one; its countdown must not appear here.
    if (!running || running.id !== this.studyData?.id) return;
    const left = running.finishtime - Dates.GetServerTime();
    const isHelped = (Study.dseInstituteOpt?.institute?.helpinstitute ?? 0) > 0;
    this.studyBtn_2.enabled = !isHelped;
    // Once the time is up, the last drawn time and buttons stay until an answer calls
    // `refreshData`.
    if (left <= 0) return;
    this.leftTimeTxt.text = Dates.Format1(left);
    // With 300 of 1000 seconds left, the bar stands at 70 percent.
    this.progressBar.percentWidth = doneShare(left, running.config.data.CostTime[running.level]);
    // Strictly less: with 300 free seconds, 300 left still offers cards and the guild, and 299
    // swaps both for the free end.
    const isFree = left < running.freesec;
    // it points at what is no longer needed
    if (isFree) levelGuide()?.Release();
    toggle(this.studyBtn_2, Guild.isGuild() && !isFree);
    toggle(this.useBtn, !isFree);
    toggle(this.useVipBtn, isFree);
  }

  override OnRelease(): void {
    super.OnRelease();
    // The same panel object can be opened again, so the wish to close by itself must not carry
    // over to the next opener.
    this.isCloseAuto = false;
    this.studyData = this.light = undefined;
  }
}

/** What the next level of a locked research asks for. */
function needs({ config: { data }, level }: Study.StudyData): string[] {
  // The level required is looked up by the level already reached: at level 0, [2, 3] asks for 2.
  // An earlier research is listed even if its level has been reached, while the player's level
  // appears only as long as it is too low.
  const lines = data.PreStudy.flatMap((id, slot) => {
    const before = id === NONE ? undefined : Study.getStudyConfigData(id);
    const levels = slot === 0 ? data.PreStudyLevel1 : data.PreStudyLevel2;
    return before ? [text("study.preStudyLevel", before.data.Name_l, levels[level])] : [];
  });
  return User.User().info.level < data.ReqLevel ? [...lines, text("study.needUserLevel", data.ReqLevel)] : lines;
}
