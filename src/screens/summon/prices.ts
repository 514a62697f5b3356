import type { Image, Label } from "#engine";
import { HTMLParser } from "#framework";
import { Summon } from "#protocol/requests/summon";
import { DropType } from "#rules";
import { floatError, GlobalSystem } from "#runtime";
import { type SummonCostResult, SummonModel, type SummonPoolRecord } from "./summon-model";

export function showPrice(icon: Image, label: Label, price: SummonCostResult): void {
  icon.source = price.icon;
  label.runs = HTMLParser.parse(SummonModel.generateCostText(price));
}

/** Whether the player can have this draw. Who can't pay is told what is missing, or offered to recharge. */
export function canDraw(pool: SummonPoolRecord, mode: Summon.One | Summon.Ten): boolean {
  if (mode === Summon.One && SummonModel.isFree(pool)) return true;
  const { result, code, consumeType, count } = SummonModel.CheckCostEnough(mode, pool.cfg);
  if (result < 3) return true;
  if (consumeType === DropType.Cash) GlobalSystem.CostCheck(1, count);
  else floatError(code);
  return false;
}
