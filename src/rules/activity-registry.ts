import { Dates } from "#framework";
import { CfgHead, type DseUserInfo, type FuncSwitchData, MsgHead } from "#protocol";
import { EventGroup } from "#protocol/requests/events";
import { Game, onMessage } from "#runtime";
import { User } from "./player/record";

// Which timed activities are on, and when. An activity's id is its group * 10000 + n; each group has one at a time.

/** 0 not started, 1 running, 2 over or not there at all. */
export type ActivityState = 0 | 1 | 2;

export interface ActivityTimeInfo {
  state: ActivityState;
  start: number;
  end: number;
  /** Seconds left. */
  surplus: number;
  user?: DseUserInfo;
  curServerTime: number;
  param?: string[];
  id: number;
}

export const HUNT_MASTER = 199;

/** The open activities by group. Each `DseFuncSwitch` brings a new map, so read it afresh. */
export let actOpenList: Readonly<Record<number, FuncSwitchData>> = {};

export const getGroupId = (id: number) => Math.floor(id / 10000);
export const getActivityType = (id: number) => id % 10;

export function getActOpenTimeItem(group: number): FuncSwitchData | undefined {
  return actOpenList[group];
}

export function getActById(id: number): FuncSwitchData | undefined {
  const activity = actOpenList[getGroupId(id)];
  return activity?.id === id ? activity : undefined;
}

/** Only the offer of the hunt master is asked for in this way. */
export function getActIsOpen(key: number): boolean {
  const offer = key === HUNT_MASTER && Game.GameData.getValue(MsgHead.DseGuardianMaster);
  if (!offer || Number(offer.buffstarttime) > 0) return false;
  const openLevel = Game.ConfigData.getValue(CfgHead.guardian_master_base_data, 1)?.openLevel ?? 0;
  return User().info.level >= openLevel;
}

export function getActivityData(
  position: number,
  group: number,
  user = Game.GameData.getValue(MsgHead.DseUserInfo),
  now = Dates.GetServerTime(),
): ActivityTimeInfo {
  const activity = actOpenList[group];
  const isThere = activity?.showposition === position && Number(activity.starttime) > 0;
  const start = isThere ? Number(activity.starttime) : 0;
  const end = isThere ? Number(activity.endtime) : 0;
  return {
    state: start > now ? 0 : now < end ? 1 : 2,
    start,
    end,
    surplus: Math.max(0, end - now),
    user,
    curServerTime: now,
    param: isThere ? activity.param : undefined,
    id: isThere ? activity.id : 0,
  };
}

/** Whether the seven-day goals of that kind are on. */
export function isOpenActivityThree(_unused: unknown, type: number): boolean {
  const goals = actOpenList[EventGroup.SevenDays];
  return !!goals && Game.ConfigData.contains(CfgHead.funcswitch_client, goals.id) && getActivityType(goals.id) === type;
}

onMessage(MsgHead.DseFuncSwitch, (_id, { funcswitch }) => {
  actOpenList = Object.fromEntries(funcswitch.map((activity) => [getGroupId(activity.id), activity]));
});
