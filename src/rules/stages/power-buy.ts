import { Clock } from "#engine";
import { CfgHead, type DseSupplyData, MsgHead } from "#protocol";
import { Option, OptionList, Privilege } from "#protocol/requests/options";
import { Game, onMessage, openPanel, send } from "#runtime";
import { User } from "../player/record";

// The two kinds of stamina: vitality, spent by stages and sweeps, and action power, spent on the world map.

/** When the server last told (ms), the seconds of recovery that were left then, and the purchases of the day. */
interface Recovery {
  startTime: number;
  updatetime: string;
  count: number;
}

export let _power: Recovery = { startTime: 0, updatetime: "0", count: 0 };
export let _linePower: Recovery = { ..._power };

onMessage(MsgHead.DseSupplyData, (_id, { type, data }) => {
  if (!data) return;
  const recovery = { startTime: Clock.now(), updatetime: data.updatevitalitytime, count: data.vitalitycount };
  if (type === 1) _power = recovery;
  else _linePower = recovery;
});

/** Whole seconds of recovery that are left. */
export const getPowerRecTime = () => secondsLeft(_power);
export const getLinePowerTime = () => secondsLeft(_linePower);

function secondsLeft({ startTime, updatetime }: Recovery): number {
  const end = startTime + (Number.parseInt(updatetime, 10) || 0) * 1000;
  return Math.floor(Math.max(0, end - Clock.now()) / 1000);
}

/** Whether the vitality is enough; if not, the player is offered more. */
export function checkPower(cost: number, offersMore = true): boolean {
  const enough = User().currency.vitality >= cost;
  if (!enough && offersMore) openPanel("game.ui.powerBuy.PowerBuyUi");
  return enough;
}

export function checkLinePower(cost: number): boolean {
  const enough = User().currency.action_power >= cost;
  if (!enough) openPanel("game.ui.powerBuy.LinePowerBuyUi");
  return enough;
}

/** What the next purchase of vitality costs and gives, and how many the day allows. */
export function getGlobalInfo() {
  const { ConfigData } = Game;
  const option = ConfigData.getValue(CfgHead.global_options, Option.StaminaBought);
  const option_array = ConfigData.getValue(CfgHead.global_options_array, OptionList.StaminaPrices);
  const vip_privilege = ConfigData.getValue(CfgHead.vip_privilege, Privilege.StaminaPurchases);
  const prices = option_array?.Num ?? [];
  return {
    money: prices[Math.min(_power.count, prices.length - 1)],
    powerBuyCount: option?.Num ?? 0,
    buyMaxNum: vip_privilege?.number[User().info.vipLevel] ?? 0,
    option,
    option_array,
    vip_privilege,
    user: Game.GameData.getValue(MsgHead.DseUserInfo),
  };
}

export const buy = (told: (answer: DseSupplyData) => void): boolean => send(MsgHead.DceSupplyData, { type: 1 }, told);
