/*
 * Leads from a hall on the map to one of two panels about its guild. The hall is looked up anew at
 * each read, so when it goes, `point` gives none and the base class closes the panel on its next
 * tick.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { WorldMap } from "#rules";
import { openPanel } from "#runtime";
import { MapPopUp } from "./map-pop-up";

const { territory } = WorldMap;

/** Ways to the guild that lives in a hall. Its data is any city of the hall. */
@registered("game.scene.world.component.WorldBuildingOptionsUI")
export class WorldBuildingOptionsUI extends skinned(MapPopUp, "ui_world_building_option") {
  declare data: number;

  private get hall() {
    return territory.hallOn(this.data);
  }

  get place(): WorldMap.Place | undefined {
    // Taken from the hall's own `cityno`, so whichever of its cells is in `data`, the place is the
    // same.
    return this.hall && territory.grid.placeOfCity(this.hall.cityno);
  }

  protected override get point(): WorldMap.Place | undefined {
    return this.place && territory.grid.pointOf(this.place);
  }

  override OnLoad(): void {
    super.OnLoad();
    const { hall, place } = this;
    // With no hall, `super.OnLoad` has already released the panel.
    if (!hall || !place) return;
    this.nameText.text = hall.name;
    this.labelPosX.text = `X ${place.x}`;
    this.labelPosY.text = `Y ${place.y}`;
    this.onTap(this.btnInformation, () => {
      openPanel("game.ui.guild.GetGuildBaseInfo", { data: hall.guildid });
      this.Release();
    });
    this.onTap(this.btnForeign, () => {
      this.Release();
      openPanel("game.ui.guild.GuildForeignMain", { data: [hall.guildid] });
    });
  }
}
