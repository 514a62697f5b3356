import type { Button, Group, ItemRenderer, List } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import type { RowTaps } from "#framework";
import { CfgHead } from "#protocol";
import { Drop, type DropDescriptor } from "#rules";
import { Game } from "#runtime";
import { BagManager } from "#uikit";
import { amountToUse } from "./amount-to-use";
import { UseDialog } from "./use-dialog";

type Parts = SkinParts["stepper_ten"] & { itemGroup: List; operateGroup: Group; confirmBtn: Button };

/**
 * A box that lets choose: the player takes one of its things, out of as many boxes as he says. As a tip it only shows
 * them. Its data: [box id, first amount].
 */
export abstract class PickOne extends UseDialog {
  declare data: [box: number, amount?: number] | null;
  isTips = false;

  protected get boxId(): number {
    return this.data?.[0] ?? 0;
  }

  /** One thing of each gift. */
  protected get choices(): DropDescriptor[] {
    const box = Game.ConfigData.getValue(CfgHead.item, this.boxId);
    const gifts = box && Game.ConfigData.getValue(CfgHead.one_in_more, box.RandomID)?.gift_list;
    return gifts?.flatMap((gift) => Drop.getGiftPorp(gift).slice(0, 1)) ?? [];
  }

  /** Fills the panel; the rows are the choices. */
  protected showChoices<R extends ItemRenderer<DropDescriptor>>(
    panel: PickOne & Parts,
    Row: new () => R,
    taps: RowTaps<R>,
  ): void {
    const { itemGroup, operateGroup, confirmBtn } = panel;
    const { boxId, choices } = this;
    this.listRows(itemGroup, Row, taps, (choice) => {
      itemGroup.selectedItem = choice;
      confirmBtn.enabled = true;
    });
    itemGroup.items = choices;
    confirmBtn.enabled = false;
    operateGroup.visible = !this.isTips;
    if (this.isTips) return;
    const stepper = amountToUse(panel, boxId, this.data?.[1]);
    this.onTap(confirmBtn, () => {
      const place = itemGroup.selectedIndex + 1;
      BagManager.DceUseItemSend(boxId, stepper.amount, place);
    });
  }
}
