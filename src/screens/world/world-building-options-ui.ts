import { registered } from "#engine";
import { skinned } from "#framework";
import { WorldMap } from "#rules";
import { openPanel } from "#runtime";
import { MapPopUp } from "./map-pop-up";

const { territory } = WorldMap;

/** Ways to the guild that lives in a hall. Its data is any city of the hall. */
@registered("game.scene.world.component.WorldBuildingOptionsUI")
export class WorldBuildingOptionsUI extends skinned(MapPopUp, "ui_world_building_options") {
  declare data: number;
  private get hall() {
    return territory.hallOn(this.data);
  }

  protected override get point(): WorldMap.Place | undefined {
    return this.hall && territory.grid.pointOf(territory.grid.placeOfCity(this.hall.cityno));
  }

  override OnLoad(): void {
    super.OnLoad();
    const { hall } = this;
    if (!hall) return;
    const { x, y } = territory.grid.placeOfCity(hall.cityno);
    this.nameText.text = hall.name;
    this.placeText.text = `X:${x} Y:${y}`;
    this.onTap(this.btnInformation, () => {
      openPanel("game.ui.guild.GetGuildBaseInfo", { data: hall.guildid });
      this.Release();
    });
    this.onTap(this.btnForeign, () => {
      openPanel("game.ui.guild.GuildForeignMain", { data: [hall.guildid] });
      this.Release();
    });
  }
}
