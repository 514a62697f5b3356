/*
 * Answers how much the player has of a thing, given its type and id, by picking the record that
 * holds it: the bag, the currencies, the equipment list or the experience. An optional maximum
 * comes from the row of the player's level. The two functions for vitality and action power gather
 * the same kind of figures for display, with 0 where a limit isn't known.
 */
import { CfgHead, MsgHead } from "#protocol";
import { SingleValue } from "#protocol/requests/player";
import { Game } from "#runtime";
import { getCount } from "../bag";
import { currencies } from "../drop-type";
import { User } from "./record";
import { getUserSingleData } from "./single-data";

export interface Amount {
  curr: number;
  max?: number;
}

/** What the player has of anything; for vitality and experience also how much there can be. */
export function getValueByDropType(type: number, id: number, withMaximum: true): Amount;
export function getValueByDropType(type: number, id: number, withMaximum?: false): number;
export function getValueByDropType(type: number, id: number, withMaximum = false): number | Amount {
  const curr = getAmount(type, id);
  return withMaximum ? { curr, max: type === 9 ? getMaximum(id) : undefined } : curr;
}

function getAmount(type: number, id: number): number {
  const { info, currency } = User();
  switch (type) {
    case 1:
    case 6:
    case 8:
    case 12:
    case 13:
      return getCount(type, id);
    case 2:
      return currency.cash;
    case 3:
      return currency.rechargecash;
    case 4:
      return getGold();
    case 7:
      // Equipment has one entry for each copy, so the entries are counted: tids 3, 4, 3 give 2 for
      // id 3.
      return Game.GameData.getValue(MsgHead.DseAllEquipmentInfo)?.infos.filter(({ tid }) => tid === id).length ?? 0;
    case 9: {
      // `currencies` maps an id to a field of the currency record. Experience lies in `info`
      // instead, so id 2 is handled apart.
      const key = currencies[id];
      if (key) return currency[key];
      return id === 2 ? info.exp : 0;
    }
    default:
      return 0;
  }
}

function getMaximum(id: number): number | undefined {
  const { json } = User().levelData;
  // Both limits depend on the level, and stay undefined when the level has no row.
  if (id === 1) return json?.vitalityLimit;
  return id === 2 ? json?.exp : undefined;
}

/** The server sends the gold as a text. */
export function getGold(): number {
  // A text that isn't a number parses to NaN, which becomes 0 here.
  return Number.parseInt(User().currency.gold, 10) || 0;
}

export function getVitality() {
  const { info, currency, levelData } = User();
  return {
    curValue: currency.vitality,
    maxValue: levelData.json?.vitalityLimit ?? 0,
    level: info.level,
    levelData: levelData.json,
    user: Game.GameData.getValue(MsgHead.DseUserInfo),
  };
}

export function getActionPower() {
  return {
    curValue: User().currency.action_power,
    maxValue: Number.parseInt(getUserSingleData(SingleValue.MostActionPower) ?? "", 10) || 0,
    cfgWorldBase: Game.ConfigData.getValue(CfgHead.guild_world_base, 1),
    user: Game.GameData.getValue(MsgHead.DseUserInfo),
  };
}
