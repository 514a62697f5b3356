import { BitmapLabel, classByName, Group, registered, Tween } from "#engine";
import { Dates, Maths } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { Game, keepWhenRefused } from "#runtime";

keepWhenRefused(MsgHead.DseWorldBossOpt, "gold", "cash", "param", "countdowntime", "ranklist", "ramdomlist");

type Clock = [hour: number, minute: number];
export enum Phase {
  Fighting = 1,
  Awards = 2,
  Closed = 3,
}

const MINUTE = 60;
const FONT = "assets/ui/demon_disrupt/ui_demon_disrupt_font";

export const demonRules = () => Game.ConfigData.getValue(CfgHead.demon_disrupt_base_data, 1);

/** A time of window n; nothing when there is no such window. */
function timeOf(column: "StartTime" | "EndTime" | "AwardTime", n: number): Clock | undefined {
  const time = (demonRules() as Record<string, unknown> | undefined)?.[`${column}${n}`] as Clock | undefined;
  return (time?.length ?? 0) >= 2 ? time : undefined;
}

const minutes = ([hour, minute]: Clock) => hour * 60 + minute;

function isReached(time: Clock | undefined): boolean {
  const now = Dates.GetServerDate();
  return !!time && minutes([now.getHours(), now.getMinutes()]) >= minutes(time);
}

/** Seconds of the server's clock at a time of today, or of another day. */
function secondsAt([hour, minute]: Clock, days = 0): number {
  const date = Dates.GetServerDate();
  date.setDate(date.getDate() + days);
  date.setHours(hour, minute);
  return date.getTime() / 1000;
}

/** The window that was looked at last. */
let current = -1;

/** When the beast comes and goes, and how much life it has left: all by the clock. */
@registered("game.ui.challengeDemon.ChallengeDemonModel")
// biome-ignore lint/complexity/noStaticOnlyClass: others find it by its registered name
export class ChallengeDemonModel {
  static readonly BossMaxHP = 10000;
  static phase = Phase.Closed;
  /** The player's damage when he last saw it; what he has done before the first look needs no show. */
  static damageSeen = Number.POSITIVE_INFINITY;

  static CheckPhase(n: number): Phase {
    current = n;
    if (!isReached(timeOf("StartTime", n))) return Phase.Closed;
    if (!isReached(timeOf("EndTime", n))) return Phase.Fighting;
    if (!isReached(timeOf("AwardTime", n))) return Phase.Awards;
    return timeOf("StartTime", n + 1) ? ChallengeDemonModel.CheckPhase(n + 1) : Phase.Closed;
  }

  static GetBossHPRatio(): number {
    const { BossMaxHP } = ChallengeDemonModel;
    const [from, to] = [timeOf("StartTime", current), timeOf("EndTime", current)];
    if (!from || !to) return 0;
    const [start, end, now] = [secondsAt(from), secondsAt(to), Dates.GetServerTime()];
    const checkpoints = Game.GameData.getValue(MsgHead.DseWorldBossOpt)?.ramdomlist ?? [];
    if (!checkpoints.length)
      return Maths.KeepRange(0, Math.round(((end - now) / (end - start)) * BossMaxHP), BossMaxHP);
    const slice = (end - start) / checkpoints.length;
    const place = Math.floor((now - start) / slice);
    if (place < 0) return 0;
    if (place >= checkpoints.length) return BossMaxHP;
    const left = 1 - (now - start - place * slice) / slice;
    const before = checkpoints[place - 1] ?? BossMaxHP;
    return Math.floor((checkpoints[place] + (before - checkpoints[place]) * left) * (BossMaxHP / 10000));
  }

  /** What somebody else has just struck. */
  static PopDamageNum(x: number, y: number, value: number, isFirstFont: boolean, place: Group): void {
    const label = new BitmapLabel();
    label.font = `${FONT}${isFirstFont ? "" : "2"}.fnt`;
    label.text = `-${value}`;
    const number = new Group();
    label.x = -label.width / 2;
    number.addChild(label);
    Object.assign(number, { x, y, scaleX: 0, scaleY: 0, touchEnabled: false, touchChildren: false });
    place.addChild(number);
    const rate = classByName("game.scene.BattleScenes")?.PLAYFRAMES ?? 1;
    Tween.of(number)
      .to({ scaleX: 2, scaleY: 2 }, 200 / rate)
      .to({ scaleX: 1, scaleY: 1 }, 200 / rate)
      .wait(400 / rate)
      .to({ y: y - 50 }, 200 / rate)
      .call(() => number.destroy());
  }

  /** When the beast comes next, or goes if it is here; in seconds of the server's clock. */
  static nextTurn(): number {
    const phase = ChallengeDemonModel.CheckPhase(1);
    const next = phase === Phase.Fighting ? timeOf("EndTime", current) : nextStart();
    const isToday = !isReached(next);
    const seconds = next ? secondsAt(next, isToday ? 0 : 1) : 0;
    return seconds - (seconds % MINUTE);
  }
}

function nextStart(): Clock | undefined {
  for (let n = 1; timeOf("StartTime", n); n++) if (!isReached(timeOf("StartTime", n))) return timeOf("StartTime", n);
  return timeOf("StartTime", 1);
}
