/*
 * Shows one item in a box and, on a tap of either button, asks the server to use it. The item id
 * comes in through data before loading; OnLoad keeps it as a number, and openBox sends that same
 * number.
 */
import { registered } from "#engine";
import { BaseControl, ResizeAlign, skinned } from "#framework";
import { MsgHead } from "#protocol";
import { Drop, DropType } from "#rules";
import { Game } from "#runtime";
import { guideOpened, sendGuided, tutorial } from "#uikit";

/** The first box, over everything else: opening it and the sub-step travel together. */
@registered("game.ui.newPlayerGuide.NewPlayerWXShareUI")
export class NewPlayerWXShareUI extends skinned(BaseControl, "ui_newplayer_box") {
  declare data: number;
  private itemId = 0;

  constructor() {
    super();
    this.resGroupArr = ["ui_newplayer_box"];
    this.SetValues({ alignType: ResizeAlign.FILL });
  }

  override OnLoad(): void {
    super.OnLoad();
    Game.Layer.TipLayout.addChild(this);
    this.itemId = Number(this.data);
    const box = Drop.getDropItem(DropType.Item, this.itemId, 1);
    this.boxItem.SetData(box);
    this.boxText.text = box.param?.Remark_l ?? "";
    this.btnGet.visible = false;
    for (const button of [this.btnGet, this.btnShare]) this.onTap(button, this.openBox);
    tutorial()?.setBattle(true);
    guideOpened(this);
  }

  private openBox(): void {
    sendGuided(this, MsgHead.DceUseItem, { tid: this.itemId, amount: 1, msgType: 1 });
    // The answer isn't waited for: the box goes as soon as the request has been handed over,
    // whatever comes of it.
    this.Release();
  }
}
