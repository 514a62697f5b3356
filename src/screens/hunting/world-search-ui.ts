/*
 * Reads two typed numbers, checks them against the grid and moves the map there, then opens an
 * options panel for what stands on that place and closes itself. Empty fields do nothing, and a
 * place outside the grid brings a notice; in both cases the dialog stays open.
 */
import { registered } from "#engine";
import { skinned } from "#framework";
import { Notice } from "#protocol/requests/common";
import { WorldMap } from "#rules";
import { floatError, openPanel } from "#runtime";
import { Dialog } from "#uikit";

const { territory, worldView } = WorldMap;

/** Goes to typed coordinates, and marks what is there. */
@registered("game.scene.world.WorldSearchUI")
export class WorldSearchUI extends skinned(Dialog, "ui_world_search") {
  override OnLoad(): void {
    super.OnLoad();
    worldView.closePopUp();
    this.inputTxtX.text = String(territory.grid.width / 2);
    this.inputTxtY.text = String(territory.grid.height / 2);
    this.onTap(this.btnGoto, this.search);
  }

  private search(): void {
    if (!this.inputTxtX.text || !this.inputTxtY.text) return;
    // parseInt keeps the leading digits only, so "12.7" becomes 12.
    const place = {
      x: Number.parseInt(this.inputTxtX.text, 10),
      y: Number.parseInt(this.inputTxtY.text, 10),
    };
    if (!territory.grid.has(place)) {
      floatError(Notice.NoSuchPlace);
      return;
    }
    worldView.lookAt(place);
    const city = territory.grid.cityAt(place);
    const hall = territory.hallOn(city);
    // The hall's panel gets the hall's own cityno, the other panel the city found at the place.
    if (hall) openPanel("game.scene.world.component.WorldLandOption4UI", { data: hall.cityno });
    else openPanel("game.scene.world.component.WorldLandOptionUI", { data: city });
    this.Release();
  }
}
