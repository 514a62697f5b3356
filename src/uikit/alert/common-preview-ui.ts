/*
 * Draws a list of rewards once, when the panel loads, from the tuple in its data, which must
 * therefore be set before loading. The same tuple picks the title and whether a confirm button or
 * a mark stands below the rewards.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Drop, type DropDescriptor } from "#rules";
import { MainWindow, text } from "#runtime";
import { DropItemIcon } from "../item/drop-item-icon";
import { TopDialog } from "../panels";

/** The panel's value `data`. */
export type PreviewData = [
  rewards: readonly Pick<DropDescriptor, "type" | "id" | "count">[],
  isGet: 0 | 1,
  /** 1: the title of the recharge cards. */
  titleType?: number,
];

/** Shows what a box, a gift or a stage holds. */
@registered("game.ui.alert.CommonPreviewUI")
export class CommonPreviewUI extends skinned(TopDialog, "common_preview") {
  declare data: PreviewData;

  override OnLoad(): void {
    super.OnLoad();
    const [rewards, isGet, titleType] = this.data;
    this.title.text = text(titleType === 1 ? "recharge.cardTitle" : "recharge.defaultTitle");
    this.showRewards(rewards);
    // With 0 the button shows and with 1 the mark does, never both.
    this.gotImg.visible = isGet === 1;
    this.confirmBtn.visible = isGet === 0;
    this.onTap(this.confirmBtn, this.Release);
    this.listen(MainWindow.WindowCloseEvent, this.Release);
  }

  /**
   * Starts from an empty group scrolled back to its beginning, so that icons from an earlier
   * showing don't pile up; each icon is named by its place in the list.
   */
  private showRewards(rewards: PreviewData[0]): void {
    this.Hscroll.scrollH = 0;
    this.itemGroup.removeChildren();
    rewards.forEach(({ type, id, count }, index) => {
      const icon = new DropItemIcon();
      icon.name = String(index);
      icon.data = Drop.getDropItem(type, id, count);
      this.itemGroup.addChild(icon);
    });
  }
}
