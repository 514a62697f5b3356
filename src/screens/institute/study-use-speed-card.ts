/*
 * Lists the speed cards and uses them on the running research. A tap goes to `choose`, which works
 * out how many cards make sense; a single one goes straight to `use`, any other number through the
 * picker, which calls `use` with the player's choice. `use` asks before wasting time and only then
 * sends the request.
 */
import { ItemRenderer, registered, skinned } from "#engine";
import { Dates } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import { type DropDescriptor, DropType, Prop, Study } from "#rules";
import { confirm, floatText, Game, openPanel, send, text } from "#runtime";
import { Dialog, showLevelGuide } from "#uikit";

class SpeedCardItem extends skinned(ItemRenderer<DropDescriptor>, "ui_bag_prop_item") {
  override dataChanged(): void {
    const { name = "", nameColor, desc = "", count } = this.data;
    this.dropItem.data = this.data;
    this.itemNameTxt.text = name;
    if (nameColor !== undefined) this.itemNameTxt.color = nameColor;
    this.itemDescTxt.text = desc;
    this.useBtn.grey = count === 0;
  }
}

/** Cards that take time off the running research. */
@registered("game.ui.study.StudyUseSpeedCard")
export class StudyUseSpeedCard extends skinned(Dialog, "ui_study_use_speed_card") {
  /**
   * Kept so that `use` can close the picker, but not before the player has agreed.
   */
  private picker: { Release(): void } | undefined;

  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, SpeedCardItem, { useBtn: this.choose });
    this.list.items = Prop.getPropArray(ItemType.ResearchTime);
    // A change of items makes the listed counts stale; the panel closes instead of drawing them
    // again.
    this.listen(MsgHead.DseItemChange, this.Release);
    this.own(() => showLevelGuide("game.ui.study.StudyInfo"));
  }

  /** The level guide points at it. */
  get levelGuildGetChild() {
    return (this.list.rows[0] as SpeedCardItem | undefined)?.useBtn;
  }

  private choose({ id }: DropDescriptor): void {
    // Read afresh at the tap, not taken from the row's data.
    const owned = Prop.getCacheItem(DropType.Item, id).count;
    if (owned === 0) {
      floatText(text("common.propsShortage"));
      return;
    }
    // Without a running research one card is assumed, which leads past the picker to `use`, where
    // the player is told that nothing is running.
    const study = Study.getCurStudyData();
    // only up to where the rest is free
    const wanted = study ? Prop.getSpeedCardItemUseNum(id, timeLeft(study) - study.freesec) : 1;
    const count = Math.min(wanted, owned);
    if (count === 1) this.use(id, 1);
    else
      openPanel("game.ui.bagSystem.batchUse.BatchUse", { data: [DropType.Item, id, count] }, (picker) => {
        this.picker = picker;
        picker.setConfirmCallBack(this, this.use);
      });
  }

  private use(tid: number, amount: number): void {
    // Looked up again, because the research may have ended while the picker was open.
    const study = Study.getCurStudyData();
    if (!study) {
      floatText(text("study.notStudy"));
      return;
    }
    const yes = () => {
      this.picker?.Release();
      this.Release();
      send(MsgHead.DceUseItem, { tid, amount, msgType: 1 });
    };
    // One card of 600 seconds with 500 left would waste 100, so the player is asked. Exactly as
    // much as is left passes without a question, and an unknown card counts as 0.
    const saved = (Game.ConfigData.getValue(CfgHead.item, tid)?.RandomID ?? 0) * amount;
    if (saved > timeLeft(study)) confirm({ text: text("common.useSpeedCardSpill"), yes });
    else yes();
  }
}

const timeLeft = ({ finishtime }: Study.RunningStudy) => Math.floor(finishtime - Dates.GetServerTime());
