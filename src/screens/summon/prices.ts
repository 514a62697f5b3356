import type { Image, Label } from "#engine";
import type { SkinParts } from "#engine/skin/format";
import { Color, HTMLParser } from "#framework";
import { MsgHead, type TableRow } from "#protocol";
import { BagRefusal } from "#protocol/requests/bag";
import { Summon } from "#protocol/requests/summon";
import { Currency, Drop, DropType, User } from "#rules";
import { floatError, GlobalSystem, Purse, send } from "#runtime";
import { isFree, type SummonPoolRecord } from "./pools";
import { SummonModel } from "./summon-model";

/** What a draw costs this player. */
export interface SummonCostResult {
  icon: string;
  count: number;
  /** 1 the first price can be paid, 2 the second, 3 neither; 0 there is no such draw. */
  result: number;
  /** The error text of a shortfall. */
  code: number;
  consumeType: number;
  consumeId: number;
}

const columns = { 1: "onceConsume", 2: "timesConsume" } as const;

/** Error texts of the things that a draw can cost. */
const shortfalls: [type: number, id: number | undefined, code: number][] = [
  [DropType.Cash, undefined, 1000022],
  [DropType.Currency, Currency.Friendship, 1000021],
  [DropType.Item, 1014, 1000019],
  [DropType.Item, 1015, 1000020],
];

/** Kind 1 is one draw, 2 are ten. The first price is taken whenever it can be paid. */
export function CheckCostEnough(kind: number, row: TableRow<"summon_expend_data">): SummonCostResult {
  const column = columns[kind as keyof typeof columns];
  if (!column) return { icon: "", count: 0, result: 0, code: 0, consumeType: 0, consumeId: 0 };
  const price = (choice: "First" | "Second") => {
    const [type, id, count] = [
      row[`${column}Type${choice}`],
      row[`${column}Id${choice}`],
      row[`${column}Number${choice}`],
    ];
    const isEnough = User.getValueByDropType(type, id) >= count;
    return { shown: { icon: Drop.getDropIcon(type, id), count, consumeType: type, consumeId: id }, isEnough };
  };
  if (row[`${column}TypeFirst`] > 0) {
    const { shown, isEnough } = price("First");
    if (isEnough) return { ...shown, result: 1, code: 0 };
  }
  const { shown, isEnough } = price("Second");
  if (isEnough) return { ...shown, result: 2, code: 0 };
  return { ...shown, result: 3, code: getSelfErrorCode(shown.consumeType, shown.consumeId) };
}

function getSelfErrorCode(type: number, id: number): number {
  const found = shortfalls.find(([ofType, ofId]) => ofType === type && (ofId ?? id) === id);
  return found?.[2] ?? BagRefusal.NotEnough;
}

/** Things of the bag as "owned/needed", others as the plain amount. */
function generateCostText({ consumeType, consumeId, count }: SummonCostResult): string {
  if (consumeType !== DropType.Item) return String(count);
  const owned = User.getValueByDropType(consumeType, consumeId);
  const { q_red, q_green } = Color.ColorKeywords;
  return `<font color='${owned < count ? q_red : q_green}'>${owned}</font>/${count}`;
}

/** Shows what a draw costs, and tells it. */
export function showPrice(icon: Image, label: Label, { cfg }: SummonPoolRecord, mode: Summon): SummonCostResult {
  const price = CheckCostEnough(mode, cfg);
  icon.source = price.icon;
  label.runs = HTMLParser.parse(generateCostText(price));
  return price;
}

/** Whether a draw may shine: it can be paid with what is meant for it. Nobody shall spend jade by going on tapping. */
export const isReady = ({ result, consumeType }: SummonCostResult): boolean =>
  result < 3 && consumeType !== DropType.Cash;

/** The way to draw again. */
export function offerAgain(
  { cost, costTxt, summonAgain }: SkinParts["summon_again"],
  pool: SummonPoolRecord,
  mode: Summon.One | Summon.Ten,
): void {
  const price = showPrice(cost, costTxt, pool, mode);
  const isFreeOne = mode === Summon.One && isFree(pool);
  summonAgain.skinName = isFreeOne || isReady(price) ? "btn_primary" : "btn_secondary";
}

/** Whether the player can have this draw. Who can't pay is told what is missing, or with `sellsCash` offered some. */
export function canDraw(pool: SummonPoolRecord, mode: Summon.One | Summon.Ten, sellsCash = false): boolean {
  if (mode === Summon.One && isFree(pool)) return true;
  const { result, code, consumeType, count } = CheckCostEnough(mode, pool.cfg);
  if (result < 3) return true;
  if (sellsCash && consumeType === DropType.Cash) GlobalSystem.CostCheck(Purse.Cash, count);
  else floatError(code);
  return false;
}

export function drawFrom({ msg: { id } }: SummonPoolRecord, mode: Summon): void {
  if (send(MsgHead.DceSummon, { id, mode })) SummonModel.Instance.watchCollectInfos();
}
