/*
 * Fills the dialog once, on load, from the world boss state already stored. It sends no request
 * and listens for none, so a later answer does not change an open board.
 */
import { registered, skinned } from "#engine";
import { MsgHead } from "#protocol";
import { Game, text } from "#runtime";
import { Dialog, toggle } from "#uikit";
import { RankRow } from "../../rank-row";
import { striker } from "./rank-row";

/** Who has struck the beast hardest, as the last message told it. */
@registered("game.ui.challengeDemon.ChallengeDemonRank")
export class ChallengeDemonRank extends skinned(Dialog, "ui_demon_disrupt_rank") {
  constructor() {
    super();
    this.isSubPanel = true;
  }

  override OnLoad(): void {
    super.OnLoad();
    const { ranklist, param } = Game.GameData.getValue(MsgHead.DseWorldBossOpt) ?? {};
    // Without a stored board the panel releases itself before a list is set up.
    if (!ranklist?.ranklist) {
      this.Release();
      return;
    }
    const { selfrank } = ranklist;
    this.listRows(this.groupContent, RankRow);
    toggle(this.noPerson, !ranklist.ranklist.length);
    // The player's own row is found by its rank, not by his id.
    this.groupContent.items = ranklist.ranklist.map((player) => striker(player, player.rank, player.rank === selfrank));
    this.labelDamage.text = String(param || 0);
    this.labelRank.text = selfrank > 0 ? String(selfrank) : text("rank.noNameOnList");
  }
}
