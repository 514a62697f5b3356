/*
 * Previews the guild's hall on a block of two by two cells and asks for the move on confirmation.
 * `data` names the cell with the smallest x and y. The base class calls `refresh` on each tick,
 * which checks the cells anew and enables the button only while all four are free. Once the guild
 * has no home, `point` gives none and the base class closes the panel.
 */
import { type Node, registered } from "#engine";
import { skinned } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { EarthOpt } from "#protocol/requests/world-map";
import { Guild, WorldMap } from "#rules";
import { Game } from "#runtime";
import { priceOfUse, useOrBuy } from "#uikit";
import { MapPopUp } from "./map-pop-up";

const { territory } = WorldMap;

/** Where the guild's hall would stand, and what the move costs. Its data is the first of the four cells. */
@registered("game.scene.world.component.WorldBuildingMove")
export class WorldBuildingMove extends skinned(MapPopUp, "ui_world_building_move") {
  declare data: number;

  private get price(): number {
    // Not the amount itself: `priceOfUse` makes the icon and the count from it, and `useOrBuy`
    // takes it as it is.
    return Game.ConfigData.getValue(CfgHead.guild_world_base, 1)?.tiem_id ?? 0;
  }

  protected override get point(): WorldMap.Place | undefined {
    return territory.home ? territory.grid.pointOf(territory.grid.placeOfCity(this.data)) : undefined;
  }

  override OnLoad(): void {
    super.OnLoad();
    const hall = territory.halls.get(territory.home ?? 0);
    // Without a hall the labels stay unfilled and the button gets no handler.
    if (!hall) return;
    const { emblem, ground } = Guild.badgeParts(hall.badge);
    this.labelGuild.text = hall.name;
    this.badge.source = emblem.imgUrl;
    this.flag.source = ground.imgUrl;
    const { icon, count } = priceOfUse(this.price);
    this.iconPrice.source = icon;
    this.labelPrice.text = String(count);
    this.onTap(this.btnConfirm, () => {
      if (!this.btnConfirm.enabled) return;
      useOrBuy(this.price, MsgHead.DceGuildBigEarthOpt, { type: EarthOpt.MoveBuilding, param: this.data });
      this.Release();
    });
  }

  /** Somebody else may settle there meanwhile. */
  protected override refresh(): void {
    const { x, y } = territory.grid.placeOfCity(this.data);
    let isRoom = true;
    // The digits are the steps in x and y, and also end the names of the skin's parts. From (10,
    // 20), "10" checks (11, 20) and "01" checks (10, 21).
    for (const step of ["00", "10", "01", "11"]) {
      const isFree = territory.isFree({ x: x + Number(step[0]), y: y + Number(step[1]) });
      // The loop goes on after a taken cell, because each cell needs its own marker set.
      isRoom &&= isFree;
      (this.getPart(`valid${step}`) as Node).visible = isFree;
      (this.getPart(`invalid${step}`) as Node).visible = !isFree;
    }
    this.btnConfirm.enabled = isRoom;
  }
}
