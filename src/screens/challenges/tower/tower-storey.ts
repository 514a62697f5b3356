/*
 * Draws one storey by comparing its id with the player's current stage, which decides both its
 * state and whether its gifts still show.
 */
import { ItemRenderer, skinned } from "#engine";
import type { TableRow } from "#protocol";
import { ChallengeTowerModel as Tower } from "./challenge-tower-model";

/** A storey of the tower, as it stands beside the guard. */
export class TowerStorey extends skinned(ItemRenderer<TableRow<"tower_stage_data">>, "tower_storey") {
  override dataChanged(): void {
    const { id, gift, fiveFirst } = this.data;
    // Without a current stage this is 0, so ids above 0 are ahead.
    const now = Tower.CurrTowerStage?.id ?? 0;
    this.state = id < now ? "passed" : id === now ? "now" : "ahead";
    this.storeyNumber.text = String(id);
    this.storeyGift.visible = gift > 0 && id >= now;
    this.storeyFirst.visible = fiveFirst > 0 && id >= Tower.MaxLayer;
  }
}
