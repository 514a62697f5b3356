import { registered, skinned } from "#engine";
import type { BattleInfo, BattleSpirits, TacticInfo } from "#protocol";
import { Dialog } from "#uikit";
import { type CountEntry, ResultsCountItem } from "./results-count-item";

/** The slots from the front to the back. */
const ORDER = [2, 1, 3, 0, 4];

/** What each fighter of both sides has done in the fight that `data` holds. */
@registered("game.ui.battle.ResultsCount")
export class ResultsCount extends skinned(Dialog, "ui_battle_statistics") {
  declare data: [BattleInfo];
  override OnLoad(): void {
    super.OnLoad();
    this.listRows(this.list, ResultsCountItem);
    this.tabButtons([this.damageBtn, this.getdamageBtn, this.cureBtn, this.othersBtn], this.drawItemList);
  }

  private get info(): BattleInfo | undefined {
    return this.data?.[0];
  }

  drawItemList(type: number): void {
    const own = fightersOf(this.info?.attackTac);
    const enemies = fightersOf(this.info?.defendTac);
    const amountOf = (fighter?: BattleSpirits) => Number.parseInt(fighter?.statproperty[type] ?? "", 10) || 0;
    const maxCount = Math.max(0, ...[...own, ...enemies].map(amountOf));
    const places = Array.from({ length: Math.max(own.length, enemies.length) }, (_, pos) => pos);
    this.list.items = places
      .map((pos): CountEntry => ({ atk: own[pos], def: enemies[pos], type, pos, maxCount }))
      .filter(({ atk, def }) => atk || def);
  }
}

/** In the order of the rows; nobody in an empty slot. */
function fightersOf(side?: TacticInfo | null): (BattleSpirits | undefined)[] {
  const fighters = [...ORDER.map((slot) => side?.spiritslist[slot]), ...(side?.reserverspiritslist ?? [])];
  return fighters.map((fighter) => (fighter && fighter.id !== "0" ? fighter : undefined));
}
