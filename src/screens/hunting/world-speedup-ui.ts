/*
 * Shows how far a march has come and lists the items that speed it up. The march is looked up anew
 * by its uid at each use, so changed times take effect with the next tick and a march that has
 * gone is noticed. The coordinates and the jump to the goal come from the territory's own march
 * instead, and are set once on load.
 */
import { ItemRenderer, registered } from "#engine";
import { Dates, skinned } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { ItemType } from "#protocol/requests/bag";
import { EarthOpt } from "#protocol/requests/world-map";
import { Drop, DropType, Prop, WorldMap } from "#rules";
import { Game, text } from "#runtime";
import { Dialog, toggle, useOrBuy } from "#uikit";

const { territory, worldView, MarchState } = WorldMap;

type Item = TableRow<"item">;

class FasterRow extends skinned(ItemRenderer<Item>, "ui_world_speed_up_item") {
  override dataChanged(): void {
    const { id, Name_l, Remark_l } = this.data;
    const count = Prop.getPropItemCount(id);
    this.item.SetData(Drop.getDropItem(DropType.Item, id, count));
    this.labelName.text = Name_l;
    this.labelDesc.text = Remark_l;
    this.buyBtn.label = text(count > 0 ? "world.useItem" : "world.buyItem");
  }
}

/** The own march, and what makes it faster. Its data is the march's uid. */
@registered("game.scene.world.WorldSpeedupUI")
export class WorldSpeedupUI extends skinned(Dialog, "ui_world_speed_up") {
  declare data: string;

  private get march(): WorldMap.March | undefined {
    return territory.marches.get(this.data);
  }

  override OnLoad(): void {
    super.OnLoad();
    worldView.closePopUp();
    const { own } = territory;
    for (const part of [this.skip, this.goal]) toggle(part, !!own);
    if (own) {
      const { x, y } = territory.grid.placeOfCity(own.target);
      this.labelPosX.text = String(x);
      this.labelPosY.text = String(y);
      this.onTap(this.skip, () => {
        worldView.lookAtCity(own.target);
        this.Release();
      });
    }
    this.listRows(this.groupContent, FasterRow, { buyBtn: this.use });
    this.groupContent.items = Game.ConfigData.getTableArray(CfgHead.item).filter(
      ({ Type }) => Type === ItemType.MarchTime,
    );
    this.drawMarch();
    // The call before this one fills the labels at once, without waiting for the first tick.
    this.every(100, this.drawMarch);
  }

  /** New times show at once; without the march the last ones stay. */
  private drawMarch(): void {
    const { march } = this;
    if (!march) return;
    const now = Dates.GetServerAccurateTime();
    const { state } = march.at(now);
    // Relies on the order of MarchState: values up to Marching are the way out, later ones count
    // as the way back.
    const isOut = state <= MarchState.Marching;
    const isMoving = state !== MarchState.Waiting && state !== MarchState.Home;
    const [begin, end] = isOut ? [march.start, march.arrival] : [march.arrival, march.end];
    // A leg without length counts as done, which also avoids dividing by zero. From 100 to 200, at
    // 150, the share is 50 / 100 = 0.5, so the bar stands at 50 percent.
    const share = end > begin ? (now - begin) / (end - begin) : 1;
    this.labelState.text = text(isOut ? "world.departure" : "world.returnning");
    this.labelTime.text = isMoving ? Dates.FormatTime(1000 * (end - now)) : "";
    this.imgProgress.percentWidth = isMoving ? 100 * Math.min(1, share) : 100;
  }

  private use({ id }: Item): void {
    // The march may have gone while the dialog was open; then no item is spent on it.
    if (!this.march) return;
    useOrBuy(id, MsgHead.DceGuildBigEarthOpt, { type: EarthOpt.SpeedUp, param: id });
    this.Release();
  }
}
