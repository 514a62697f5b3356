/*
 * Turns the server's session messages into state on `DEV` and `Config`. An accepted login sets the
 * clock and the flags and starts the heartbeat, but the login's time-out runs on until
 * `DseMainScreenReady` calls `DEV.ready()`. A refusal or a server stop goes to `DEV.end()`
 * instead, after which no reconnect is tried.
 */
import { Clock } from "#engine";
import { Config, Dates, SysInfo } from "#framework";
import { type DseExamineState, MsgHead } from "#protocol";
import { onMessage } from "../game-message";
import { text } from "../language";
import { GetClass } from "../net/protobuf";
import { floatText } from "../notices";
import { gameData, IsMessageInit } from "../store";
import { DEV } from "./connection";
import { repairScreen } from "./repair-screen";

/** The server tells whole seconds: what is no further off doesn't move the clock, or all that moves by it would jump. */
function setServerTime(told: number): void {
  const known = Dates.GetServerAccurateTime();
  // With a known time of 1000.4, a told 1000 keeps 1000.4, while a told 1002 replaces it. A
  // difference of exactly 1 replaces it too.
  Config.ServerTimer = Math.abs(known - told) < 1 ? known : told;
  Config.StartGameTimer = Clock.now();
  Config.StartGameTimerAccurate = Dates.GetTimer() - Config.sysStartTime;
}

onMessage(MsgHead.DseAuthState, (_id, verdict) => {
  if (!verdict.pass) {
    DEV.end(text("common.confirm_socketConnect", verdict.type));
    return;
  }
  DEV.isLoggedIn = true;
  setServerTime(verdict.time);
  Config.ServerZone = verdict.zone;
  Config.IsDebug = verdict.gmenable;
  DEV.beat();
  // After a reconnect the main screen message is already stored, so the system type goes out only
  // on logins before the main screen was first reached.
  if (IsMessageInit()) return;
  const client = GetClass(MsgHead.DceSystemType);
  client.type = SysInfo.getSysStr() ?? "";
  client.send();
});

onMessage(MsgHead.DseHeartbeat, (_id, { time }) => setServerTime(time));

onMessage(MsgHead.DseMainScreenReady, (_id, _message, previous) => {
  const championship = GetClass(MsgHead.DceChamptionShipsOpt);
  championship.type = 2;
  championship.send();
  // the first one of the run belongs to the login
  if (previous) repairScreen();
  DEV.ready();
});

onMessage(MsgHead.DseSendStopSever, (_id, { type, param }) => {
  // Type 2 brings its own reason in `param[0]`; every other type gets the fixed text.
  DEV.end(type === 2 ? param[0] : text("common.confirm_01"));
});

onMessage(MsgHead.DseExamineState, (id, state) => {
  // The defaults stand in for missing entries: `[true]` gives an audit without recharging, `[]`
  // gives neither.
  const [isAudit = false, canRecharge = false] = flagsOfThisSystem(state);
  Config.IsAudit = isAudit;
  if (SysInfo.getUaInfo().client.Android) Config.IsAndroidRecharge = canRecharge;
  else Config.IsIosRecharge = canRecharge;
  gameData.remove(id);
});

function flagsOfThisSystem({ ios, android, windows }: DseExamineState): boolean[] {
  const { iPhone, Android } = SysInfo.getUaInfo().client;
  if (iPhone) return ios;
  return Android ? android : windows;
}

onMessage(MsgHead.DseClientGMResult, (_id, { response }) => {
  floatText(isSuccess(response) ? "执行GM命令 -> 成功！" : "执行GM命令 -> 失败！");
});

function isSuccess(response: string): boolean {
  // A response that isn't JSON counts as a failure, and so does a plain `null`, because reading
  // `msg` from it throws as well.
  try {
    return JSON.parse(response).msg === "success";
  } catch {
    return false;
  }
}
