import { Clock, registered } from "#engine";
import { State, skinned } from "#framework";
import { MsgHead } from "#protocol";
import { Drop, DropType, Prop } from "#rules";
import { send } from "#runtime";
import { type AmountStepper, announceView } from "#uikit";
import { amountToUse } from "./amount-to-use";
import { UseDialog } from "./use-dialog";

/** Asks how many of a thing are to be used. Its data: drop type, item id and, if it isn't 1, the first amount. */
@registered("game.ui.bagSystem.batchUse.BatchUse")
export class BatchUse extends skinned(UseDialog, "ui_bag_batch_use") {
  declare data: [type: number, id: number, amount?: number] | null;
  /** Whoever handles the answer sets a number of its own; 1 leaves it to the bag's rules. */
  msgType = 1;
  private itemId = 0;
  private stepper: AmountStepper | undefined;
  private onConfirm: ((itemId: number, amount: number) => void) | null = null;

  get curUseNum(): number {
    return this.stepper?.amount ?? 0;
  }

  /** Takes the confirmation over: nothing is sent, and the panel stays until somebody closes it. */
  setConfirmCallBack(owner: unknown, hook: (itemId: number, amount: number) => void): void {
    this.onConfirm = (itemId, amount) => hook.call(owner, itemId, amount);
  }

  override OnLoad(): void {
    super.OnLoad();
    const first = Prop.getDropDataArray(DropType.Item)[0];
    const [type, id, amount] = this.data ?? [first?.type, first?.id];
    this.itemId = id;
    const item = Drop.getDropItem(type, id);
    this.itemComp.data = item;
    this.itemNameTxt.text = item.name ?? "";
    if (item.nameColor !== undefined) this.itemNameTxt.color = item.nameColor;
    this.itemDescTxt.text = item.desc ?? "";
    this.stepper = amountToUse(this, id, amount);
    this.onTap(this.confirmBtn, this.confirm);
    if (State.Guide.IsLevelGuide) Clock.nextFrame(() => announceView(this), this);
  }

  private confirm(): void {
    const { itemId: tid, curUseNum: amount, msgType } = this;
    if (this.onConfirm) this.onConfirm(tid, amount);
    else send(MsgHead.DceUseItem, { tid, amount, msgType });
  }

  override OnRelease(): void {
    this.stepper = undefined;
    this.msgType = 1;
    this.onConfirm = null;
    super.OnRelease();
  }
}
