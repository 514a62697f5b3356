/*
 * Reads the player's spirits and line-up from the messages kept in `Game.GameData` and joins a
 * record with its table rows. `getSpiritDataByTid` finds the record, then `grownConfig` lays
 * growth and skin over the base form from `getSpiritConfigData`. The config is built anew on each
 * call, so a result held for long doesn't follow later growth. The handler at the end changes the
 * stored list in place, which is how later lookups see the news.
 */
import { Controller } from "#framework";
import { CfgHead, type DseSingleSpiritInfo, MsgHead, messageType, type SingleSoldier } from "#protocol";
import { Game, onMessage } from "#runtime";
import { entryById } from "../lookup";
import {
  codexPicture,
  getSpiritConfigData,
  halfLengthPhoto,
  modelOffset,
  qualityPictures,
  type SpiritConfig,
  squareHead,
} from "./config";

/** On the bus: a spirit has joined the player's own. */
export const SPIRIT_NEW_JOIN = "SPIRIT_NEW_JOIN";

/** A spirit that somebody owns, with what the tables say about it as it is grown and clad now. */
export interface SpiritData {
  data: DseSingleSpiritInfo;
  config: SpiritConfig;
  /** Formation position: 1 to 5 fight, 6 and 7 wait, 0 for none. */
  pos: number;
  /** Experience to the next level. */
  expMax?: number;
}

/** The player's own spirits, in the order of their arrival. */
export const ownedSpirits = () => Game.GameData.getValue(MsgHead.DseAllSpiritInfo)?.soldiers ?? [];
export const lineup = () => Game.GameData.getValue(MsgHead.DseFormationInfo)?.forms ?? [];

/**
 * Without `copy` this is the entry of the stored list itself, so a change to its fields shows up
 * in later lookups.
 */
export function getDseSingleSpiritInfoByTid(tid: number, copy = false): DseSingleSpiritInfo | undefined {
  const spirit = entryById(ownedSpirits(), "tid", tid);
  return copy && spirit ? cloneSpiritInfo(spirit) : spirit;
}

/**
 * Carries over just the fields picked here; a further field has to be added to both the picking
 * and the `create` call.
 */
export function cloneSpiritInfo(spirit: DseSingleSpiritInfo): DseSingleSpiritInfo {
  const { attack, awakened, breakthrough, defence, exp, level, maxhp, power } = spirit;
  const { reformed, skin, skin_unlocked, speed, talent, tid, totalexp, upgraded } = spirit;
  return messageType("DseSingleSpiritInfo").create({
    ...{ attack, awakened, breakthrough, defence, exp, level, maxhp, power },
    ...{ reformed, skin, skin_unlocked, speed, talent, tid, totalexp, upgraded },
  });
}

export function getSingleSoldierByTid(tid: number): SingleSoldier | undefined {
  return lineup().find((entry) => entry.tid === tid);
}

/**
 * An entry may have tid 0, so a result alone doesn't mean that a spirit stands there.
 */
export function getSingleSoldierByPosInfo(pos: number): SingleSoldier | undefined {
  return lineup().find((entry) => entry.pos === pos);
}

/** A spirit of the player's own, or the one of a record. */
export function getSpiritDataByTid(tid: number, record?: DseSingleSpiritInfo | null): SpiritData | undefined {
  // A given record wins even if the player owns a spirit with the same tid.
  const data = record ?? getDseSingleSpiritInfoByTid(tid);
  if (!data?.tid) return undefined;
  // Level 35 reads row 35, and after reform 2 row 2035. Without a row `expMax` stays undefined.
  const expKey = data.reformed === 0 ? data.level : 1000 * data.reformed + data.level;
  return {
    data,
    config: grownConfig(data),
    pos: getSingleSoldierByTid(data.tid)?.pos ?? 0,
    expMax: Game.ConfigData.getValue(CfgHead.spirits_exp, expKey)?.Exp,
  };
}

function grownConfig(spirit: DseSingleSpiritInfo): SpiritConfig {
  const { ConfigData } = Game;
  const config = getSpiritConfigData(spirit.tid);
  config.reform = ConfigData.getValue(CfgHead.spirits_reform, spirit.reformed);
  // One digit for each kind of growth: awakened 1, upgraded 1 and breakthrough 3 give 1113. A
  // value of 10 or more would spill into the digit before it.
  const breakRateKey = 1000 + 100 * spirit.awakened + 10 * spirit.upgraded + spirit.breakthrough;
  config.breakRate = ConfigData.getValue(CfgHead.break_rate, breakRateKey);
  if (!config.data) return config;

  // The advance stage is the index into the lists: with "1|2", stage 1 means talent 2.
  config.curTalentId = Number.parseInt(config.talentDescArray[spirit.upgraded], 10);
  config.talent = ConfigData.getValue(CfgHead.talent, config.curTalentId) ?? config.talent;
  Object.assign(config, qualityPictures(Number.parseInt(config.qualityArray[spirit.upgraded], 10)));
  config.bgIcon = `assets/frames/item_${config.curQuality}.png`;
  // For a skin without a codex row this assigns explicit undefined values, which clear the base
  // form's picture.
  Object.assign(config, codexPicture(spirit.skin));
  const model = ConfigData.getValue(CfgHead.spirits_model, spirit.skin);
  if (!model) return config;

  config.model = model;
  config.halfLengthPhotoImg = halfLengthPhoto(model);
  config.headIcon = squareHead(model);
  config.circleIcon = `assets/spirits/circle/circle_${model.SpiritsHeadSculp}.png`;
  const { x, y, scale } = modelOffset(model);
  // Cut towards zero, so -4.2 becomes -4, where `Math.floor` would give -5.
  config.offsetSpiritPoint = { x: Math.trunc(x), y: Math.trunc(y) };
  config.spiritScale = scale;
  return config;
}

onMessage(MsgHead.DseUpdateSpiritInfo, (_id, { soldiers }) => {
  const all = Game.GameData.getValue(MsgHead.DseAllSpiritInfo)?.soldiers;
  // Until the full list has arrived there is nothing to merge into, and the update is dropped.
  if (!all) return;
  for (const spirit of soldiers) {
    const place = all.findIndex(({ tid }) => tid === spirit.tid);
    if (place >= 0) {
      all[place] = spirit;
    } else {
      // Added before the event goes out, so that listeners already find the spirit in the list.
      all.push(spirit);
      Controller.SendName(SPIRIT_NEW_JOIN);
    }
  }
});
