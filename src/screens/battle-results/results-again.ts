import { registered, skinned } from "#engine";
import type { TacticInfo } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { type FightOutcome, User } from "#rules";
import { VersusResults } from "./versus-results";

const STAGES = [FightType.Stage, FightType.EliteStage];
const PLAIN_VICTORY = 2;

/** After an old fight was watched: the same result, seen from the side of whoever watches. */
@registered("game.ui.battle.ResultsAgain")
export class ResultsAgain extends skinned(VersusResults, "ui_results_again") {
  private get isDefender(): boolean {
    return this.outcome.info.defendTac?.uid === User.User().info.uid;
  }

  protected override get sides(): (TacticInfo | null)[] {
    return this.isDefender ? super.sides.reverse() : super.sides;
  }

  protected draw({ type, info }: FightOutcome): void {
    this.pvpGroup.visible = !STAGES.includes(type);
    const { isDefender } = this;
    const [mine, other] = this.sides;
    const hasWon = isDefender ? info.score === 0 : info.score > 0;
    // the winner always stands at `othersWin` or `othersLose`, whose marks say so
    if (hasWon) this.showSides("B", other, mine);
    else this.showSides("A", mine, other);
    this.celebrate(isDefender && hasWon ? PLAIN_VICTORY : hasWon ? info.score : 0);
  }
}
