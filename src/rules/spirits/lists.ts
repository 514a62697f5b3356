import { type DseReformInfo, MsgHead } from "#protocol";
import { Game } from "#runtime";
import { getSpiritDataByTid, lineup, ownedSpirits, type SpiritData } from "./data";
import { compareTo } from "./order";

const isSpirit = (spirit: SpiritData | undefined): spirit is SpiritData => spirit !== undefined;

/** The spirits of the line-up, in its order. */
export function getTeamSpiritArray(): SpiritData[] {
  return lineup()
    .filter(({ tid }) => tid)
    .map(({ pos, tid }) => {
      const spirit = getSpiritDataByTid(tid);
      return spirit && { ...spirit, pos };
    })
    .filter(isSpirit);
}

/** Without those in reserve. */
export function getSpiritBattleArray(): SpiritData[] {
  return getTeamSpiritArray().filter(({ pos }) => pos >= 1 && pos <= 5);
}

export function isBattleSpiritsFull(): boolean {
  return getSpiritBattleArray().length === 5;
}

export function getTeamSpiritIndex(tid: number): number {
  return getTeamSpiritArray().findLastIndex(({ data }) => data.tid === tid);
}

/** The spirits that aren't in the line-up. */
export function getFreeSpiritArray(): SpiritData[] {
  const placed = new Set(lineup().map(({ tid }) => tid));
  return ownedSpirits()
    .filter(({ tid }) => !placed.has(tid))
    .map((record) => getSpiritDataByTid(record.tid, record))
    .filter(isSpirit);
}

/** Best first, without the spirit that is being reformed. */
export function getSortFreeSpiritArray(): SpiritData[] {
  const reform = getDseReformInfo();
  const reforming = reform?.endtime ? reform.spiritid : 0;
  return getFreeSpiritArray()
    .filter(({ data }) => data.tid !== reforming)
    .sort(compareTo);
}

export function getDseReformInfo(): DseReformInfo | undefined {
  return Game.GameData.getValue(MsgHead.DseReformInfo);
}

const otherSpirits = () => Game.GameData.getValue(MsgHead.DseQueryUserInfo)?.spiritlist ?? [];

/** A spirit of the player who was asked for last, by its place in the list. */
export function getSpiritDataByIndex(index: number): SpiritData | undefined {
  const record = otherSpirits()[index]?.spiritinfo;
  return record ? getSpiritDataByTid(record.tid, record) : undefined;
}

export function getOtherSpiritData(index: number): SpiritData | undefined {
  const spirit = getSpiritDataByIndex(index);
  return spirit && { ...spirit, pos: index + 1 };
}

export function getOtherTeamSpiritArray(): SpiritData[] {
  return otherSpirits()
    .map((_, index) => getOtherSpiritData(index))
    .filter(isSpirit);
}

export function getOtherSpiritDataByTid(tid: number): SpiritData | undefined {
  return getOtherTeamSpiritArray().find(({ data }) => data.tid === tid);
}

/** Whether the codex holds the spirit, or its awakened form. */
export function getDseCollectOptByTid(tid: number, awakened = false): boolean {
  const codex = Game.GameData.getValue(MsgHead.DseCollectOpt);
  const id = 10 * tid + (awakened ? 1 : 0);
  return !!codex && (codex.collect_id_list.includes(id) || codex.active_id_list.includes(id));
}
