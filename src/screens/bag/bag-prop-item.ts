import { classByName, ItemRenderer, registered, skinned } from "#engine";
import type { TableRow } from "#protocol";
import { type DropDescriptor, DropType } from "#rules";
import { waysTo } from "#uikit";

/** What the button of an item does. */
export enum Action {
  None = "",
  Use = "使用",
  Pick = "挑选",
  Go = "前往",
  Trace = "来处",
}

/** `Type` of boxes of which the player takes one thing. */
const PICK_ONE = 4;
/** `Type` of materials, tickets and keepsakes: what they are good for is done elsewhere. */
const JUST_KEPT = [2, 3, 5];

export function actionOf({ id, Type, Aims }: TableRow<"item">): Action {
  if (Aims?.[0] && classByName(Aims[0])) return Action.Go;
  if (Type === PICK_ONE) return Action.Pick;
  if (!Aims?.[0] && !JUST_KEPT.includes(Type)) return Action.Use;
  return waysTo(DropType.Item, id).length > 0 ? Action.Trace : Action.None;
}

/** A thing with its name, what it is for, and a button to use it: its list hears the tap and reads the row's data. */
@registered("game.ui.bagSystem.BagPropItem")
export class BagPropItem extends skinned(ItemRenderer<DropDescriptor>, "ui_bag_prop_item") {
  get dropData(): DropDescriptor {
    return this.data;
  }

  override dataChanged(): void {
    const { name = "", nameColor, desc = "", param } = this.data;
    this.dropItem.data = this.data;
    this.itemNameTxt.text = name;
    if (nameColor !== undefined) this.itemNameTxt.color = nameColor;
    this.itemDescTxt.text = desc;
    const action = actionOf(param);
    this.useBtn.visible = action !== Action.None;
    this.useBtn.label = action;
    this.itemDescTxt.width = action === Action.None ? 472 : 312;
  }
}
