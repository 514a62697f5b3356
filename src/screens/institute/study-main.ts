/*
 * Draws the institute's research trees, one per tab, and above them the research that is running.
 * A change of tab rebuilds the tree, `refreshData` then fills its nodes and links, and
 * `drawRunning` repeats every second for the countdown. The nodes open the panel of a single
 * research; the buttons for the running one send their requests through the shared functions.
 */
import { Component, registered, skinned, UIEvent } from "#engine";
import { Dates, Maths } from "#framework";
import { Gate } from "#protocol/requests/options";
import { Guild, Study } from "#rules";
import { openPanel, text } from "#runtime";
import { CommonTop, FullPanel, showLevelGuide, TopCommonId } from "#uikit";
import { GetEnterDetailByID } from "../feature-gate";
import { Tree, type TreeSize } from "../tree";
import { askGuild, doneShare, finishFree } from "./requests";

const SIZE: TreeSize = { width: 640, row: 230, link: [52, 178] };
const NONE = -1;

class StudyNode extends skinned(Component, "study_node") {}

/**
 * Empty slots are left out, so the tree gets links to real researches only.
 */
const needsOf = ({ config }: Study.StudyData) => config.data.PreStudy.filter((id) => id !== NONE);

/** The institute: three trees of research, and what is being researched. */
@registered("game.ui.study.StudyMain")
export class StudyMain extends skinned(FullPanel, "ui_study_main") {
  /** The open tab, from 0. */
  private tabView = 0;
  private tree: Tree<StudyNode> | undefined;

  /**
   * While the gate is closed, the base class never starts loading, and the panel doesn't open.
   */
  override Load(): void {
    if (GetEnterDetailByID(Gate.Institute)) super.Load();
  }

  override OnLoad(): void {
    super.OnLoad();
    CommonTop.AddTo(this, this.compUserInfo, TopCommonId.STUDY);
    this.onTap(this.speedupBtn, () => openPanel("game.ui.study.StudyUseSpeedCard"));
    this.onTap(this.useVipBtn, this.finish);
    this.onTap(this.askBtn, askGuild);
    this.listenTo(this.itemScroller, UIEvent.Change, this.showArrow);
    // The arrow depends on both heights, so it is checked again when either part changes its size,
    // not only on scrolling.
    for (const part of [this.itemScroller, this.itemGroup]) this.listenTo(part, UIEvent.Resize, this.showArrow);
    this.tabButtons([this.tab_0, this.tab_1, this.tab_2], this.showTab, this.wantedTab);
    this.every(1000, this.drawRunning);
    this.alternate();
    showLevelGuide(this);
  }

  /**
   * The tab must be stored first, because `refreshData` at the end reads it. Tabs count from 0 but
   * the research types from 1, hence the `tab + 1`.
   */
  private showTab(tab: number): void {
    this.tabView = tab;
    this.itemScroller.scrollV = 0;
    // Removing only detaches the nodes of the old tree; they are destroyed too before the new tree
    // fills the same group.
    for (const old of this.itemGroup.removeChildren()) old.destroy();
    const growths = Study.getSudyDataArray(tab + 1).map((study) => ({ id: study.id, needs: needsOf(study) }));
    this.tree = new Tree(this.itemGroup, growths, () => new StudyNode(), SIZE);
    for (const [id, node] of this.tree.nodes) {
      this.onTap(node, () => openPanel("game.ui.study.StudyInfo", { data: id }));
    }
    // The new nodes are still blank; this gives them their state, icon, name and level.
    this.refreshData();
  }

  /** Called after each answer of the institute. */
  refreshData(): void {
    this.drawRunning();
    const running = Study.getCurStudyData()?.id;
    for (const study of Study.getSudyDataArray(this.tabView + 1)) {
      const { id, config, level } = study;
      const node = this.tree?.nodes.get(id);
      if (!node) continue;
      const { Name_l, Level, PreStudyLevel1 } = config.data;
      const isOpen = Study.getActive(study);
      // The order decides: a running research shows as "now" whatever else holds, and a locked one
      // is never shown as full.
      node.state = id === running ? "now" : !isOpen ? "locked" : level >= Level ? "full" : "open";
      node.studyIcon.source = config.icon;
      node.studyNameTxt.text = Name_l;
      node.studeLevelTxt.text = `${level}/${Level}`;
      node.progressBar.percentWidth = Maths.numPrecentage(level, Level, 100);
      for (const need of needsOf(study)) {
        this.tree?.setLink(id, need, (Study.getStudyData(need)?.level ?? 0) >= PreStudyLevel1[0]);
      }
    }
  }

  private drawRunning(): void {
    const study = Study.getCurStudyData();
    this.studyIngGroup.visible = !!study;
    this.idleGroup.visible = !study;
    // Hidden before the early return, so it doesn't linger when no research is running.
    this.askBtn.visible = false;
    if (!study) return;
    const { config, level, finishtime, freesec, sendhelp } = study;
    // Held at 0 when the finish time has passed but no answer has come yet. The free button then
    // stays on offer.
    const left = Math.max(0, finishtime - Dates.GetServerTime());
    const isFree = left < freesec;
    this.studyNameTxt.text = config.data.Name_l;
    this.leftTimeTxt.text = Dates.Format1(left);
    this.progressBar.percentWidth = doneShare(left, config.data.CostTime[level]);
    this.useVipBtn.visible = isFree;
    this.speedupBtn.visible = !isFree;
    // The guild can be asked once per research, and only while the end isn't free. After that, the
    // number of helpers is shown instead.
    this.askBtn.visible = !isFree && !sendhelp && Guild.isGuild();
    const help = sendhelp ? Guild.myGuildHelp : undefined;
    this.helpGuildTxt.text = help ? `${text("study.studyHelpNum")}${help.helptimes}` : "";
  }

  /** The name and what happens to it take turns. */
  private alternate(): void {
    for (const [label, alpha] of [
      [this.studyNameTxt, 1],
      [this.studyingTxt, 0],
    ] as const) {
      // The labels start at opposite values and run the same loop of 7000 ms: 3000 of rest, 500 of
      // fading, then both again. Equal times keep one visible while the other is hidden.
      label.alpha = alpha;
      this.tween(label, { loop: true })
        .wait(3000)
        .to({ alpha: 1 - alpha }, 500)
        .wait(3000)
        .to({ alpha }, 500);
    }
  }

  private showArrow(): void {
    const { scrollV, height } = this.itemScroller;
    // With 700 of content in a height of 500, the arrow shows until `scrollV` reaches 200. Content
    // that fits gives 0 or less, so the arrow stays hidden.
    this.downArrowImg.visible = scrollV < this.itemGroup.height - height;
  }

  /**
   * Looks up the research at the moment of the tap, as it may have changed since loading; without
   * one, nothing is sent.
   */
  private finish(): void {
    const id = Study.getCurStudyData()?.id;
    if (id) finishFree(id);
  }
}
