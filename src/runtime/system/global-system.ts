import { GravityParticles, type Texture } from "#engine";
import { Config, Console, Load, PlatformType, platform, UIValueType } from "#framework";
import { CfgHead, MsgHead, type TableRow } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { RechargeKind } from "#protocol/requests/recharge";
import { configData } from "../config/game-config-data";
import { edition } from "../edition";
import { onMessage } from "../game-message";
import { text as displayText } from "../language";
import { confirm, floatText } from "../notices";
import { openPanel } from "../open-panel";
import { gameData } from "../store";

/** What a purchase is paid from. */
export enum Purse {
  Cash = 1,
  RechargeCash = 2,
}

interface Currency {
  key: "cash" | "rechargecash";
  /** Texts in `err_code`: it's not enough, and whether to buy some. */
  shortage: number;
  offer: number;
  rechargeTab: number;
}

const currencies: Record<number, Currency | undefined> = {
  [Purse.Cash]: { key: "cash", shortage: Refusal.NoCash, offer: 1000046, rechargeTab: 3 },
  [Purse.RechargeCash]: { key: "rechargecash", shortage: 19, offer: 1000047, rechargeTab: 2 },
};

const errorText = (code: number) => configData.getValue(CfgHead.err_code, code)?.ErrorWords_l ?? "";

/**
 * Whether a purchase may go on: the purse must hold enough, and then, with a text, the player is asked. Who has too
 * little is offered to recharge.
 */
export async function CostCheck(
  purse: Purse,
  amount: number,
  question = "",
  _unused?: unknown,
  thisObj?: unknown,
  yes?: (() => void) | null,
  no?: (() => void) | null,
): Promise<boolean> {
  const onYes = () => yes?.call(thisObj);
  const onNo = () => no?.call(thisObj);
  const currency = currencies[purse];
  if (currency && Number.isNaN(Number(amount))) {
    console.error("CostCheck: not a price:", amount);
    return false;
  }
  const owned = currency && (gameData.getValue(MsgHead.DseUserInfo)?.currency?.[currency.key] ?? 0);
  if (owned !== undefined && owned < amount) {
    offerRecharge(currency as Currency, onNo);
    return false;
  }
  if (!question) {
    onYes();
    return true;
  }
  return new Promise((resolve) => {
    const answer = (isYes: boolean, call: () => void) => () => {
      call();
      resolve(isYes);
    };
    confirm({ text: question, yes: answer(true, onYes), no: answer(false, onNo) });
  });
}

function offerRecharge({ shortage, offer, rechargeTab }: Currency, onNo: () => void): void {
  // under review this runtime has nothing to sell
  if (Config.IsAudit && platform.platformType === PlatformType.OtherMiniGame) {
    confirm({ text: errorText(shortage), yes: onNo, no: onNo });
    return;
  }
  const openRecharge = () =>
    openPanel("game.ui.recharge.RechargePanelUI", {}, (panel) => {
      panel.Release();
      panel.SetValue(UIValueType.panelType, [rechargeTab]);
    });
  confirm({ text: errorText(offer), yesLabel: displayText("common.confirm_goto"), yes: openRecharge, no: onNo });
}

/** So soon after its order, a payment is surely on its way. */
const PAYING = 15_000;
const currenciesForMoney: readonly number[] = [RechargeKind.Cash, RechargeKind.RechargeCash];
/** One order is made at a time. */
let isOrdering = false;
/**
 * When things were ordered that can be had only once. Few tills tell how a payment has ended, and the goods may take long:
 * later on, only the player knows whether he has paid.
 */
const orders = new Map<number, number>();
onMessage(MsgHead.DseRechargeResult, () => orders.clear());

/** Starts the payment of a row of `recharge_data`. */
export async function recharge(id: number | string): Promise<void> {
  const row = configData.getValue(CfgHead.recharge_data, id);
  if (!row) {
    console.error("no recharge has the id", id);
    return;
  }
  const orderedAt = orders.get(row.id);
  if (orderedAt === undefined) await order(row);
  else if (Date.now() - orderedAt < PAYING) floatText(displayText("recharge.pending"));
  else confirm({ text: displayText("recharge.payAgain"), yes: () => order(row) });
}

async function order({ id, type, amount, channelid }: TableRow<"recharge_data">): Promise<void> {
  if (isOrdering) return;
  isOrdering = true;
  const isForOnce = !currenciesForMoney.includes(type);
  if (isForOnce) orders.set(id, Date.now());
  // a web server that never answers doesn't end all purchases
  const patience = setTimeout(() => {
    isOrdering = false;
  }, PAYING);
  try {
    const isBegun = await edition().pay?.(String(id), 1, amount, String(channelid));
    if (isBegun === false) orders.delete(id);
  } finally {
    clearTimeout(patience);
    isOrdering = false;
  }
}

const bannedWords = () =>
  configData
    .getTableArray(CfgHead.checkname_data)
    .map(({ Word }) => String(Word ?? ""))
    .filter(Boolean);

/** The text with a "*" for each character of a banned word. */
export function contentCheck(text: string): string {
  return bannedWords().reduce((masked, word) => masked.replaceAll(word, "*".repeat(word.length)), text);
}

/** False when the text contains a banned word. */
export function check(text: string): boolean {
  return !bannedWords().some((word) => text.includes(word));
}

/** A particle effect from a loaded picture and its configuration. */
export function getParticle(textureName: string, configName = textureName): GravityParticles | null {
  const texture = Load.Ins().getRes<Texture>(`${textureName}.png`);
  const config = Load.Ins().getRes<string>(`${configName}.plist`);
  if (texture && config) return new GravityParticles(texture, config);
  Console.log("error particle , texture config is null!");
  return null;
}
