import { registered } from "#engine";
import { ModuleManager, UIValueType } from "#framework";
import type { DropDescriptor } from "#rules/drop";
import { MultipleRewards } from "./multiple-rewards";

/** The common ways into the bag's pop-ups. */
@registered("game.ui.bagSystem.BagManager")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class BagManager {
  /** Shows what the player has received. While the pop-up is open, further lists are not shown. */
  static OpenMultipleRewards(rewards: DropDescriptor[]): void {
    const panel = ModuleManager.Ins.Get(MultipleRewards);
    panel.SetValue(UIValueType.data, rewards);
    panel.Load();
  }
}
