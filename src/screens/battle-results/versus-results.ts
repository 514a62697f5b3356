/*
 * Puts the player and an opponent side by side in one of two mirrored layouts, for subclasses to
 * call with both line-ups. Choosing a layout shows one pair of groups, hides the other, and fills
 * only the widgets of the visible pair.
 */
import { type Label, registered, skinned } from "#engine";
import { CfgHead, type TacticInfo } from "#protocol";
import { FightType } from "#protocol/requests/battle";
import { Game } from "#runtime";
import type { PlayerHead } from "#uikit";
import { FightResults } from "./fight-results";

/** Computer opponents of the championship have shorter ids. */
const PLAYER_ID_LENGTH = 6;

/** Results of fights between two players, who stand beside each other. */
@registered("game.ui.battle.VersusResults")
export abstract class VersusResults extends skinned(FightResults, "results_versus") {
  /** Of two layouts, A has the player at `mineWin`, B at `mineLose`. */
  protected showSides(layout: "A" | "B", mine: TacticInfo | null, other: TacticInfo | null): void {
    // The groups go crosswise: mineWin is shown with othersLose, othersWin with mineLose.
    const isA = layout === "A";
    this.mineWin.visible = this.othersLose.visible = isA;
    this.othersWin.visible = this.mineLose.visible = !isA;
    if (isA) {
      this.fill(mine, this.mySPirit0, this.myName0, this.myPower0);
      this.fill(other, this.otherSpirit0, this.othersName0, this.othersPower0);
    } else {
      this.fill(mine, this.mySPirit, this.myName, this.myPower);
      this.fill(other, this.otherSpirit, this.othersName, this.othersPower);
    }
  }

  private fill(side: TacticInfo | null, head: PlayerHead, name: Label, power: Label): void {
    // A missing side leaves its widgets as they were.
    if (!side) return;
    // In the championship a uid of five characters is looked up among the computer opponents, one
    // of six is not. If the table has no such row, level and name come from the side itself; head
    // and power do so in either case.
    const isNpc = this.outcome.type === FightType.Championship && side.uid.length < PLAYER_ID_LENGTH;
    const npc = isNpc ? Game.ConfigData.getValue(CfgHead.champtionships_npc, Number(side.uid)) : undefined;
    head.SetHeadData(side.head, npc?.level ?? side.level, side.headframe);
    name.text = npc?.name_l ?? side.name;
    power.text = String(side.power);
  }
}
