/*
 * Shows the territory as one scaled picture, marks the home city on it and turns a tap into a move
 * of the map view. Both directions share one ratio of picture pixels to grid points: markHome
 * multiplies by it, goTo divides by it. The horizontal middle of the picture is x = 0 of the
 * grid's points, so half the width is added one way and taken off the other.
 */
import { registered, type TouchEvent, UIEvent } from "#engine";
import { skinned } from "#framework";
import { WorldMap } from "#rules";
import { Dialog, toggle } from "#uikit";

const { territory, worldView } = WorldMap;

/** The whole territory in one picture. A tap on it goes there. */
@registered("game.scene.world.WorldMapPreviewUI")
export class WorldMapPreviewUI extends skinned(Dialog, "ui_world_map") {
  override OnLoad(): void {
    super.OnLoad();
    this.imageMap.source = "assets/bigpic/ui_world_map_resources1.jpg";
    this.imageResource.source = "assets/bigpic/ui_world_map_resources2.png";
    const showNames = () => {
      this.imageResource.visible = this.checkResource.selected;
    };
    showNames();
    this.listenTo(this.checkResource, UIEvent.Change, showNames);
    toggle(this.focusGuild, !!territory.home);
    if (territory.home) this.markHome(territory.home);
    this.onTap(this.imageMap, this.goTo);
    // its place is found on the map itself
    this.onTap(this.btnSearch, this.Release);
  }

  /** Pixels of the picture for one of the map's points, across and down. */
  private get ratio(): WorldMap.Place {
    const { width, height, blockWidth, blockHeight } = territory.grid;
    const { imageMap } = this;
    // The grid's height in points is taken as half of width + height blocks, hence the 2. A
    // picture 600 high over 10 by 10 blocks, each 20 high, gives 1200 / 400 = 3 pixels per point.
    return {
      x: imageMap.width / (blockWidth * width),
      y: (2 * imageMap.height) / (blockHeight * (width + height)),
    };
  }

  private markHome(city: number): void {
    const { x, y } = territory.grid.pointOf(territory.grid.placeOfCity(city));
    const { imageMap, ratio } = this;
    this.focusGuild.x = imageMap.x + imageMap.width / 2 + x * ratio.x;
    this.focusGuild.y = imageMap.y + y * ratio.y;
    this.beckon.play();
  }

  private goTo({ stageX, stageY }: TouchEvent): void {
    const { x, y } = this.imageMap.globalToLocal(stageX, stageY);
    const { imageMap, ratio } = this;
    const place = territory.grid.placeOf({ x: (x - imageMap.width / 2) / ratio.x, y: y / ratio.y });
    const city = territory.grid.cityNear(place);
    // Where no city is near the tap, the dialog stays open and the view doesn't move.
    if (!city) return;
    worldView.lookAtCity(city);
    this.Release();
  }
}
