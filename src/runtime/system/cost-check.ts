import { Config, PlatformType, platform, UIValueType } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { configData } from "../config/game-config-data";
import { text } from "../language";
import { confirm } from "../notices";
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
  confirm({ text: errorText(offer), yesLabel: text("common.confirm_goto"), yes: openRecharge, no: onNo });
}
