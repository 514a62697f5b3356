import type { Group, Image, Label } from "#engine";
import { registered } from "#engine";
import { CfgHead, type DseModuleGuide, type ModuleGuideTask, MsgHead } from "#protocol";
import { ModuleGuide } from "#protocol/requests/tasks";
import { Drop } from "#rules";
import { floatError, floatText, Game, keepWhenRefused, type PanelPath, send } from "#runtime";
import { BagManager, Button, guideActed, sendGuided } from "#uikit";
import { goTo } from "../../go-to";
import { Entry } from "../entry";

enum ModuleGuideState {
  Locked = -1,
  /** A task is under way. */
  Task = 0,
  /** A task's reward waits. */
  TaskDone = 1,
  /** The chapter's reward waits. */
  ChapterDone = 2,
}

keepWhenRefused(MsgHead.DseModuleGuide, "chapter", "state", "tasklist");

/** The strip that says what to do next. */
@registered("game.ui.mainFace.ModuleGuideStrip")
export class ModuleGuideStrip extends Entry {
  state = ModuleGuideState.Task;
  /** The current chapter is open. */
  isOpen = false;
  /** The server's word on the tasks is on its way. */
  private isAsked = false;
  private taskId = 0;
  private target: PanelPath | undefined;

  constructor() {
    super();
    // before the other entries listen, and also while another scene is open
    Game.SocketC.Add(MsgHead.DseModuleGuide, this.hearReply, this);
  }

  OnLoad(): void {
    this.onTap(this.mainFace.module_guideBtn, this.openChapter);
    this.onTap(this.mainFace.module_guide_getGroup, this.act);
    this.listen(MsgHead.DseMainScreenReady, this.refresh);
  }

  /** Whoever comes home may have done something. */
  override SetEnabled(enabled: boolean): void {
    super.SetEnabled(enabled);
    if (enabled) this.refresh();
  }

  /** For the tutorial: the word to tap while there is something to claim, or to do; else its word for "nothing here". */
  buttonFor(isClaim: boolean): Group | "stop" | undefined {
    if (this.isAsked) return undefined;
    const isUseful = isClaim ? this.state > ModuleGuideState.Task : this.isOpen;
    if (!isUseful) return "stop";
    const { gettip, gfittip, taskGroup, module_guide_getGroup } = this.mainFace;
    if (!taskGroup.visible) return module_guide_getGroup;
    return gettip.visible ? gettip : gfittip;
  }

  private refresh(): void {
    this.isAsked = true;
    send(MsgHead.DceModuleGuide, { type: ModuleGuide.State });
  }

  private hearReply({ Body: reply }: { Body: DseModuleGuide }): void {
    this.isAsked = false;
    if (reply.res !== 0) {
      floatError(reply.res);
      return;
    }
    this.show(reply);
    if (reply.type === ModuleGuide.State) return;
    const rewards = Drop.getDropDataList(reply.droplist);
    if (rewards.length) BagManager.OpenMultipleRewards(rewards);
    if (reply.type === ModuleGuide.ClaimChapter) this.refresh();
  }

  private show({ chapter, state, tasklist }: DseModuleGuide): void {
    const { module_guideGroup, taskGroup, chapterGroup, chapterLockGroup } = this.mainFace;
    module_guideGroup.visible = chapter !== 0;
    if (chapter === 0) return;
    const row = chapterRow(chapter);
    const title = `【${row?.Chapter_l}】${row?.ChapterTitle_l}`;
    const task = tasklist.find((task) => task.state === 1) ?? tasklist.find((task) => task.state === 0);
    this.isOpen = state !== 0;
    if (!this.isOpen) this.state = ModuleGuideState.Locked;
    else if (task) this.showTask(task);
    else this.state = ModuleGuideState.ChapterDone;

    chapterLockGroup.visible = !this.isOpen;
    taskGroup.visible = this.isOpen && !!task;
    chapterGroup.visible = this.isOpen && !task;
    this.mainFace.chapterlock.text = this.mainFace.chapter.text = title;
  }

  private showTask({ id, count, state }: ModuleGuideTask): void {
    const row = Game.ConfigData.getValue(CfgHead.modul_guide_task, id);
    const { taskname, taskcount, gettip, gfittip } = this.mainFace;
    this.taskId = id;
    this.state = state;
    gettip.visible = state === ModuleGuideState.TaskDone;
    gfittip.visible = !gettip.visible;
    taskname.text = row?.Remarks_l ?? "";
    // other tasks count levels, which would read as so many spirits
    const goal = row?.Progress === 1 ? row.Task_goalN : 1;
    taskcount.text = goal > 1 && gfittip.visible ? `${count}/${goal}` : "";
    this.showRewards(row?.Reward ?? 0);
    if (state !== ModuleGuideState.Task) return;
    this.target = row?.Jumpto;
  }

  private showRewards(gift: number): void {
    const rewards = Drop.getGiftDropItem(gift);
    for (let place = 1; ; place++) {
      const icon = this.mainFace.getPart<Image>(`rewardIcon${place}`);
      const count = this.mainFace.getPart<Label>(`rewardCount${place}`);
      if (!icon || !count) return;
      const reward = rewards[place - 1];
      icon.visible = count.visible = !!reward;
      icon.source = reward?.icon ?? null;
      count.text = `×${reward?.count}`;
    }
  }

  private openChapter(): void {
    const reply = Game.GameData.getValue(MsgHead.DseModuleGuide);
    if (!reply?.chapter) return;
    if (reply.state === 0) this.tellWhyLocked();
    else Button.gotoPanel("game.ui.moduleGuide.ModuleGuidePanelUI");
  }

  private tellWhyLocked(): void {
    const chapter = Game.GameData.getValue(MsgHead.DseModuleGuide)?.chapter;
    if (chapter) floatText(chapterRow(chapter)?.LimitRemarks_l ?? "");
  }

  private act(): void {
    if (!this.isOpen) this.tellWhyLocked();
    else if (this.state === ModuleGuideState.Task) this.goToTarget();
    else this.claim();
  }

  private claim(): void {
    if (this.state === ModuleGuideState.ChapterDone) {
      const chapter = Game.GameData.getValue(MsgHead.DseModuleGuide)?.chapter;
      send(MsgHead.DceModuleGuide, { type: ModuleGuide.ClaimChapter, param: chapter });
    } else sendGuided(this, MsgHead.DceModuleGuide, { type: ModuleGuide.ClaimTask, param: this.taskId });
  }

  private goToTarget(): void {
    guideActed(this);
    goTo(this.target);
  }
}

const chapterRow = (chapter: number) => Game.ConfigData.getValue(CfgHead.modul_guide_chapter, chapter);
