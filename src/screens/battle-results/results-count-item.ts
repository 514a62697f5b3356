/*
 * Draws one row of the statistics, with a fighter of the own side, of the enemy, or both.
 * `dataChanged` hides the half that has nobody and lets `dataDraw` fill the other; both halves
 * share that code, as the names of their parts differ only in the prefix. The chosen kind decides
 * between one value with a bar and three plain counts.
 */
import { ItemRenderer, skinned } from "#engine";
import { Maths } from "#framework";
import type { BattleSpirits } from "#protocol";
import { Spirits, Sprite } from "#rules";
import { SpiritsUtils } from "#uikit";

/** The slot of each row; reserves follow. */
const SLOTS = [2, 1, 3, 0, 4];
/**
 * This kind has no bar; its counts are at 3, 4 and 5 of `statproperty`.
 */
const OTHERS = 3;
const BAR = 156;

/** One place of both line-ups. */
export interface CountEntry {
  atk?: BattleSpirits;
  def?: BattleSpirits;
  /** Damage, damage taken, cures, and the rest. */
  type: number;
  /**
   * The row's place, not the slot: 0 means slot 2, and from 5 on the place is used as it is.
   */
  pos: number;
  /** The largest value of that kind in the fight. */
  maxCount: number;
}

type Side = "own" | "enemy";

/** A fighter of each side with what they have done. */
export class ResultsCountItem extends skinned(ItemRenderer<CountEntry>, "ui_battle_statistics_item") {
  override dataChanged(): void {
    const { atk, def } = this.data;
    this.ownGroup.visible = !!atk;
    this.enemyGroup.visible = !!def;
    if (atk) this.dataDraw("own", atk);
    if (def) this.dataDraw("enemy", def);
  }

  private dataDraw(side: Side, fighter: BattleSpirits): void {
    const { type, pos, maxCount } = this.data;
    const { data, mode, curQuality } = Sprite.getSpriteCfg(fighter.spiritsid, fighter.upgrade, fighter.skin);
    // Values come as strings; a missing or unreadable one counts as 0.
    const count = (kind: number) => Number.parseInt(fighter.statproperty[kind] ?? "", 10) || 0;
    this[`${side}_headbg`].source = `assets/frames/item_${curQuality}.png`;
    this[`${side}_headframe`].source = `assets/frames/item_frame_${curQuality}.png`;
    this[`${side}_spirits_head`].source = `assets/spirits/square/square_${mode?.SpiritsHeadSculp}.png`;
    this[`${side}_pos`].text = SpiritsUtils.getPositionStr(SLOTS[pos] ?? pos) ?? "";
    this[`${side}_spiritsname`].runs = Spirits.getSpiritCompoundName(data?.Name_l ?? "", fighter.star, curQuality);
    const isOther = type === OTHERS;
    this[`${side}_damageGroup`].visible = !isOther;
    this[`${side}_otherGroup`].visible = isOther;
    if (isOther) {
      this[`${side}_criCounts`].text = String(count(3));
      this[`${side}_evadeCounts`].text = String(count(4));
      this[`${side}_getcriCounts`].text = String(count(5));
      return;
    }
    for (const star of [0, 1, 2, 3, 4] as const) this[`${side}_star${star}`].visible = star < fighter.break;
    const value = count(type);
    this[`${side}_damage`].text = String(value);
    this[`${side}_damagebar`].source = `assets/ui/battle_statistics/battle_statistics_blood${type}.png`;
    // The largest value fills the bar: 40 of 80 gives 78 of 156. If all are 0, the maximum is
    // taken as 100.
    this[`${side}_damagebar`].width = Maths.numPrecentage(value, maxCount || 100, BAR);
  }
}
