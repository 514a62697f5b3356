/*
 * Shows a panel of further ways, hangs a tip on each lock that is still closed and releases itself
 * on a touch anywhere else. A single listener on the whole panel does the closing. Loading ends
 * with the news to the guides, after locks and visibility are settled.
 */
import { Clock, type Node, registered, type TouchEvent, UIEvent } from "#engine";
import { BaseControl, Config, ModalType, ResizeAlign, State, skinned } from "#framework";
import { CfgHead } from "#protocol";
import { floatText, Game } from "#runtime";
import { announceView, guideOpened } from "#uikit";
import { isUnlocked } from "./menu-type";

/** Further ways on from the home screen. Any touch closes it, but for the one on a lock, which tells what is missing. */
@registered("game.ui.mainFace.MainFaceMore")
export class MainFaceMore extends skinned(BaseControl, "ui_main_more") {
  constructor() {
    super();
    this.isSubPanel = true;
    this.isDestroyedOnRelease = true;
    this.resGroupArr = ["ui_main_more"];
    this.SetValues({ alignType: ResizeAlign.CENTER, modalType: ModalType.TapToClose });
  }

  override OnLoad(): void {
    super.OnLoad();
    Game.Layer.Uilayout.addChild(this);
    this.listenTo(this, UIEvent.TouchEnd, this.close);
    const { groupRank, groupGuardian, groupIncanter, groupZhenling, groupTown, groupFenjie } = this;
    const { groupFriends, groupCodex } = this;
    const groups = [groupRank, groupGuardian, groupIncanter, groupZhenling, groupTown, groupFenjie];
    for (const group of [...groups, groupFriends, groupCodex]) this.showLock(group);
    if (Config.IsAudit) groupRank.visible = groupFriends.visible = groupTown.visible = false;
    this.tellGuides();
  }

  private showLock(group: Node): void {
    const lock: Node = group.getChildByName("lock");
    // The skin names a group by the id of its `main_activity` row. A group named "32" finds row
    // 32, and that row's `levelId` finds the tip in `level_function`.
    const entry = Number(group.name);
    lock.visible = !isUnlocked(entry);
    if (!lock.visible) return;
    const levelId = Game.ConfigData.getValue(CfgHead.main_activity, entry)?.levelId ?? 0;
    this.onTap(lock, () => floatText(Game.ConfigData.getValue(CfgHead.level_function, levelId)?.Tips1_l ?? ""));
  }

  private close({ target }: TouchEvent): void {
    // A touch on a lock reaches this listener on the panel too; the target's name is what keeps
    // the panel open while the tip is shown.
    if (target.name !== "lock") this.Release();
  }

  private tellGuides(): void {
    guideOpened(this);
    if (State.Guide.IsLevelGuide) Clock.nextFrame(() => announceView(this), this);
  }
}
