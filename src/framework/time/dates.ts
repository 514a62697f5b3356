import { Clock } from "#engine";
import { Config } from "../util/config";

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

const two = (value: number) => String(value).padStart(2, "0");

/** The page clock: ms since 1970. */
export function GetTimer(): number {
  const { performance } = globalThis;
  return performance?.timeOrigin ? performance.timeOrigin + performance.now() : Date.now();
}

/** The server's seconds now, with a fraction. */
export function GetServerTime(): number {
  return Config.ServerTimer + (Clock.now() - Config.StartGameTimer) / 1000;
}

export function GetServerAccurateTime(): number {
  return Config.ServerTimer + (GetTimer() - Config.sysStartTime - Config.StartGameTimerAccurate) / 1000;
}

export function GetServerDate(): Date {
  return new Date(GetServerTime() * 1000);
}

/** A date whose calendar fields show the clock on the server's wall. */
export function GetServerDateLocal(): Date {
  return serverWallClock(GetServerTime());
}

/** The number of the day in the server's zone. */
export function GetLocalDay(seconds: number): number {
  return Math.floor((seconds * 1000 + Config.ServerZone * HOUR) / DAY);
}

export function GetServerOffDay(seconds: number): number {
  return GetOffDay(GetServerTime(), seconds);
}

export function GetOffDay(a: number, b: number): number {
  return Math.abs(GetLocalDay(a) - GetLocalDay(b));
}

export function Format(seconds: number): { hours: string; minute: string; second: string } {
  const left = Math.max(0, seconds);
  return {
    hours: two(Math.floor(left / 3600)),
    minute: two(Math.floor((left % 3600) / 60)),
    second: two(Math.floor(left % 60)),
  };
}

/** "01:02:05"; with mode 1 "02:05", the hours left out. */
export function Format1(seconds: number, mode = 0): string {
  const { hours, minute, second } = Format(seconds);
  return `${mode === 1 ? "" : `${hours}:`}${minute}:${second}`;
}

/** "1天1时1分"; with mode 1 the last minute shows its seconds. */
export function Format2(seconds: number, mode = 0): string {
  if (seconds <= 0) return "0";
  const { days, hours, minutes, rest } = split(seconds);
  const text = part(days, "天") + part(hours, "时") + part(minutes, "分");
  return mode === 1 && seconds <= 60 ? text + part(rest, "秒") : text;
}

/** "2024/5/3 9:05" on the device's clock. */
export function Format4(seconds: number, separators = ["/", "/", "", " ", ":", ""]): string {
  const date = new Date(seconds * 1000);
  const [s1, s2, s3, s4, s5, s6] = separators;
  const day = `${date.getFullYear()}${s1}${date.getMonth() + 1}${s2}${date.getDate()}`;
  return `${day}${s3}${s4}${date.getHours()}${s5}${two(date.getMinutes())}${s6}`;
}

/** "5月3日" on the server's clock, or "5月3日9时". */
export function Format5(seconds: number, withHour = false): string {
  const date = serverWallClock(seconds);
  return `${date.getMonth() + 1}月${date.getDate()}日${withHour ? `${date.getHours()}时` : ""}`;
}

/** As `Format5`, but an end at 23:59 reads as 24 o'clock. */
export function Format99(seconds: number, withHour = false): string {
  const date = serverWallClock(seconds);
  const lastMinute = withHour && date.getHours() === 23 && date.getMinutes() === 59;
  return lastMinute ? `${Format5(seconds)}24时` : Format5(seconds, withHour);
}

/** The shortest duration: seconds only below ten minutes. Days show with mode 1 and are dropped otherwise. */
export function Format6(seconds: number, mode = 0): string {
  if (seconds <= 0) return "0";
  const { days, hours, minutes, rest } = split(seconds);
  const text = (mode === 1 ? part(days, "天") : "") + part(hours, "时") + part(minutes, "分");
  return hours === 0 && minutes < 10 ? text + part(rest, "秒") : text;
}

/** A countdown: "01:02:05", "01:05". */
export function FormatTime(milliseconds: number, withSeconds = true, withMilliseconds = false): string {
  if (!(milliseconds > 0)) return "00:00";
  const seconds = Math.floor(milliseconds / 1000);
  const hours = Math.floor(seconds / 3600);
  const parts = [two(Math.floor((seconds % 3600) / 60))];
  if (hours > 0) parts.unshift(two(hours));
  if (withSeconds) parts.push(two(seconds % 60));
  if (withSeconds && withMilliseconds) parts.push(two(Math.floor(milliseconds % 1000)));
  return parts.join(":");
}

/** Field by field: the device may change to summer time between the two clocks. */
function serverWallClock(seconds: number): Date {
  const wall = new Date(seconds * 1000 + Config.ServerZone * HOUR);
  return new Date(
    wall.getUTCFullYear(),
    wall.getUTCMonth(),
    wall.getUTCDate(),
    wall.getUTCHours(),
    wall.getUTCMinutes(),
    wall.getUTCSeconds(),
    wall.getUTCMilliseconds(),
  );
}

function split(seconds: number) {
  return {
    days: Math.floor(seconds / 86400),
    hours: Math.floor(seconds / 3600) % 24,
    minutes: Math.floor((seconds % 3600) / 60),
    rest: Math.floor(seconds % 60),
  };
}

function part(value: number, unit: string): string {
  return value > 0 ? value + unit : "";
}
