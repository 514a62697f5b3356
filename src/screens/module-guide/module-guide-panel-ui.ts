/*
 * Shows the current chapter with its tasks and gift, and sends the claims for both. Nothing is
 * kept here: drawing reads the last stored answer, and a claim is followed by an answer that
 * redraws, closes the panel or asks again. Opening the panel and returning to it both ask for the
 * present state.
 */
import { registered, skinned } from "#engine";
import { State } from "#framework";
import { CfgHead, type DseModuleGuide, type ModuleGuideTask, MsgHead } from "#protocol";
import { GuideChapter, ModuleGuide } from "#protocol/requests/tasks";
import { Drop } from "#rules";
import { Game, send } from "#runtime";
import { Dialog, DropItemList, DropLayout } from "#uikit";
import { goTo } from "../go-to";
import { ModuleGuideItemUI } from "./module-guide-item-ui";

/** Kinds of tasks whose way leads away from here for good. */
const LEAVING = [1, 2, 3, 6, 7, 8, 12, 13];
/** What the tutorial points at begins here. */
const TUTORIAL_SCROLL = 285;
/**
 * How long to wait before asking again when the state itself was refused.
 */
const PATIENCE = 3000;

/** A chapter of small things to do, which lead from one feature to the next. The strip at home shows what came of a claim. */
@registered("game.ui.moduleGuide.ModuleGuidePanelUI")
export class ModuleGuidePanelUI extends skinned(Dialog, "ui_module_guide") {
  /** The tutorial points at it. */
  get newPlayerGetChild() {
    return (this.taskGroup.rowAt(6) as ModuleGuideItemUI | undefined)?.goBtn ?? null;
  }

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.taskGroup, ModuleGuideItemUI, {
      goBtn: this.go,
      getBtn: ({ id }) => this.claim(ModuleGuide.ClaimTask, id),
    });
    this.onTap(this.getBtn, () => {
      // Read at the moment of the tap, so the claim names the chapter known then and not the one
      // from opening.
      const chapter = Game.GameData.getValue(MsgHead.DseModuleGuide)?.chapter;
      if (chapter) this.claim(ModuleGuide.ClaimChapter, chapter);
    });
    // Stays off until draw finds the chapter done; draw may return early when no answer has been
    // stored yet.
    this.getBtn.enabled = false;
    this.listen(MsgHead.DseModuleGuide, this.answered);
    this.onReturn(this.ask);
    // Draws at once from what is already stored, and the request after it brings that up to date.
    this.draw();
    this.ask();
  }

  private ask(): void {
    send(MsgHead.DceModuleGuide, { type: ModuleGuide.State });
  }

  private claim(type: ModuleGuide, param: number): void {
    send(MsgHead.DceModuleGuide, { type, param });
  }

  /**
   * A refused claim has a type above State and asks again with no delay. A refused state, or an
   * answer without a type, waits for PATIENCE; otherwise a lasting refusal would be asked and
   * answered without pause.
   */
  private answered({ res, type }: DseModuleGuide): void {
    // a refusal may hold nothing but its code
    if (res) this.after(type > ModuleGuide.State ? 0 : PATIENCE, this.ask);
    else if (type === ModuleGuide.ClaimChapter) this.Release();
    else this.draw();
  }

  private draw(): void {
    const guide = Game.GameData.getValue(MsgHead.DseModuleGuide);
    const row = guide && Game.ConfigData.getValue(CfgHead.modul_guide_chapter, guide.chapter);
    if (!row) return;
    this.chapter.text = row.Chapter_l;
    this.storytitle.text = row.ChapterTitle_l;
    this.story.text = row.ChapterStory_l;
    // Has to be read before the items are replaced. The scroll position is set on the first
    // filling alone, so later answers leave the player where they were.
    const isFirst = !this.taskGroup.items?.length;
    this.taskGroup.items = guide.tasklist;
    // Lays the list out now, since the scroll position set next needs the height of the new rows.
    this.moduleScroller.validateNow();
    if (isFirst) this.moduleScroller.scrollV = State.Guide.IsNewPlayer2 ? TUTORIAL_SCROLL : 0;
    const gifts = new DropItemList();
    gifts.refreshData(Drop.getGiftDropItem(row.ChapterGift), DropLayout.StillRow);
    // Each drawing builds a new gift list, so the one before is removed and destroyed here.
    for (const old of this.giftGroup.removeChildren()) old.destroy();
    this.giftGroup.addChild(gifts);
    this.getBtn.enabled = guide.state === GuideChapter.Done;
  }

  private go({ id }: ModuleGuideTask): void {
    const row = Game.ConfigData.getValue(CfgHead.modul_guide_task, id);
    // The way is tried first, and the panel closes only if goTo reports success and the kind is in
    // LEAVING. A missing row counts as kind 0, which is not in the list.
    if (goTo(row?.Jumpto) && LEAVING.includes(row?.Task_type ?? 0)) this.Release();
  }
}
