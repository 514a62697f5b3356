import { registered } from "#engine";
import { skinned } from "#framework";
import { CellPopUp } from "./cell-pop-up";

/** Marks a cell of free land. */
@registered("game.scene.world.component.WorldLandOptionUI")
export class WorldLandOptionUI extends skinned(CellPopUp, "ui_world_land_option") {}

/** Marks the four cells of a hall. Its data is the first one. */
@registered("game.scene.world.component.WorldLandOption4UI")
export class WorldLandOption4UI extends skinned(CellPopUp, "ui_world_land_option4") {}
