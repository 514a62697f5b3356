import { registered } from "#engine";
import { DragonBones, skinned } from "#framework";
import type { DseTownPatrolOpt } from "#protocol";
import { Drop } from "#rules";
import { EffectPlayer, FullPanel } from "#uikit";
import { handOver } from "./board";
import { RewardKind, type TownRewardsData } from "./town-rewards";

const DUEL = "ui_effect_guess";
/** Long enough to see who has won. */
const PAUSE = 700;

/** The gesture that meets the player's: 1 beats 3, 3 beats 2, 2 beats 1. `result` is the player's: 1, 0, -1. */
export const opposing = (own: number, result: number) => ((own - 1 - result + 3) % 3) + 1;

/** Both hands come out at once. */
@registered("game.ui.town.TownGuessResultUI")
export class TownGuessResultUI extends skinned(FullPanel, "ui_town_guess_results") {
  declare data: DseTownPatrolOpt;

  constructor() {
    super();
    this.SetValues({ fadeInEffect: null });
    this.resGroupArr = DragonBones.getLoadResGroup(DUEL);
  }

  override OnLoad(): void {
    super.OnLoad();
    const { param, guessres, optiondroplist } = this.data;
    const data: TownRewardsData = [RewardKind.Morra, Drop.getDropDataList(optiondroplist), [guessres]];
    const goOn = () => handOver(this, "game.ui.town.TownRewards", { data });
    this.onTap(this, goOn);
    const duel = new EffectPlayer(this, this.duel, DUEL);
    duel.playOnce(`${param}${opposing(param, guessres)}`, () => this.after(PAUSE, goOn));
  }
}
