import { registered } from "#engine";
import { ModuleManager } from "#framework";
import { CfgHead, type MDropList, MsgHead, type TableRow } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import { type DropDescriptor, DropType, getDropDataList } from "#rules/drop";
import * as Prop from "#rules/things/index";
import { floatText, Game, openPanel, type PlaceName, send, text } from "#runtime";
import { Button } from "../button";
import { isGuided } from "../guide/tutorial";
import { MultipleRewards } from "./multiple-rewards";

/** By `gift_panel` of the box: who lets the player pick. */
const pickers: Record<number, (data: [box: number, amount?: number]) => void> = {
  1: (data) => openPanel("game.ui.oneInMore.OneInMoreMain", { data }),
  2: (data) => openPanel("game.ui.oneInMore.OneInMoreEquip", { data }, toUse),
  3: (data) => openPanel("game.ui.oneInMore.OneInMoreIncanter", { data }, toUse),
};
const toUse = (panel: { isTips: boolean }) => {
  panel.isTips = false;
};

/** Shows what an answer has brought, if anything. */
export function showGained(gained: MDropList | DropDescriptor[] | null | undefined): void {
  const drops = Array.isArray(gained) ? gained : getDropDataList(gained);
  if (drops.length) BagManager.OpenMultipleRewards(drops);
}

/** The common ways into the bag's pop-ups, and to use what is in it. */
@registered("game.ui.bagSystem.BagManager")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class BagManager {
  /** Shows what the player has received, after what is shown already. */
  static OpenMultipleRewards(rewards: DropDescriptor[]): void {
    ModuleManager.Ins.Get(MultipleRewards).show(rewards);
  }

  /**
   * Uses an item as its kind wants it: where it belongs, by a choice, at once, or as many as the player says. False when
   * the server hasn't been asked yet.
   */
  static usePropItemManager(itemId: number): boolean {
    const item = Game.ConfigData.getValue(CfgHead.item, itemId);
    if (!item || BagManager.goToAim(item)) return false;
    if (item.Type === ItemType.PickOne) {
      pickers[Game.ConfigData.getValue(CfgHead.one_in_more, item.RandomID)?.gift_panel ?? 0]?.([itemId]);
    } else if (Prop.getPropItemCount(itemId) > 1) {
      if (Prop.getServerUsePropNum(item.Type, itemId) === 0) floatText(text("common.usePropLimit"));
      else BagManager.openBatchUse(itemId);
    } else if (isGuided("game.ui.newPlayerGuide.NewPlayerWXShareUI")) {
      openPanel("game.ui.newPlayerGuide.NewPlayerWXShareUI", { data: itemId });
    } else {
      BagManager.DceUseItemSend(itemId, 1);
      return true;
    }
    return false;
  }

  /** Goes to the panel that the item is made for, if there is one. */
  static goToAim({ Aims }: TableRow<"item">): boolean {
    const [panel, tab] = Aims ?? [];
    if (panel) Button.gotoPanel(panel as PlaceName, tab);
    return !!panel;
  }

  static openBatchUse(itemId: number): void {
    openPanel("game.ui.bagSystem.batchUse.BatchUse", { data: [DropType.Item, itemId] });
  }

  /** `param` says more where an item needs it, such as the place of the thing that was picked from a box. */
  static DceUseItemSend(tid: number, amount: number, param?: number): void {
    send(MsgHead.DceUseItem, { tid, amount, msgType: 1, ...(param === undefined ? {} : { param }) });
  }
}
