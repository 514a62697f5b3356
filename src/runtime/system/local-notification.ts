import { registered } from "#engine";
import { Console, Dates, LocalStorage, Maths } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { configData } from "../config/game-config-data";
import { gameData, IsMessageInit } from "../store";

type Trigger = { every: { hour: number; minute: number } } | { in: number; unit: "second" };

/** The plugin's own script: it puts each reminder into the form that its side of the phone understands. */
interface Plugin {
  requestPermission(answered: () => void): void;
  schedule(reminders: object[], done: null, owner: null, how: { skipPermission: boolean }): void;
  cancelAll(): void;
}
/** Nothing outside an app. */
const plugin = (): Plugin | undefined =>
  (globalThis as { cordova?: { plugins?: { notification?: { local: Plugin } } } }).cordova?.plugins?.notification
    ?.local;

const STORAGE_KEY = "LocalNotification";
const ON = 1;
const OFF = -1;

/** What the player wishes: each kind of reminder, and the hours in which none may come. */
const wishes = { 1: ON, 2: ON, 3: ON, 4: ON, 5: ON, 6: ON, 7: ON, selected: OFF, start: 22, end: 8 };
export type ReminderWishes = typeof wishes;

/** Quiet from 22 to 8 means until eight o'clock; from an hour to the same one, always. */
function isQuiet({ selected, start, end }: ReminderWishes, trigger: Trigger): boolean {
  const hour = "every" in trigger ? trigger.every.hour : new Date(Date.now() + trigger.in * 1000).getHours();
  return selected === ON && (hour - start + 24) % 24 < ((end - start + 24) % 24 || 24);
}

const builders = new Map<number, () => Trigger | null>();

/** Between the meals of noon and evening the evening one is next. */
builders.set(1, () => {
  const hour = Dates.GetServerDate().getHours();
  return { every: { hour: hour >= 12 && hour < 20 ? 19 : 11, minute: 58 } };
});

/**
 * Adds a kind of reminder (an id of `push_message_data`) for something that ends by itself. `seconds` says in how many
 * it is due; without a number above 0 there is no reminder.
 */
export function remindIn(kind: number, seconds: () => number | null | undefined): void {
  builders.set(kind, () => {
    const delay = Math.floor(seconds() ?? 0);
    return delay > 0 ? { in: delay, unit: "second" } : null;
  });
}

const FREE_POOL = 2;
remindIn(6, () => {
  const pool = gameData.getValue(MsgHead.DseSummonInterface)?.pools.find(({ id }) => id === FREE_POOL);
  return pool && Number(pool.next_free) - Dates.GetServerTime();
});

/** Reminds the player of things in the game while the app is in the background. */
@registered("game.common.LocalNotification")
export class LocalNotification {
  private static instance?: LocalNotification;

  /** The shell has answered. */
  private active = false;

  static get Instance(): LocalNotification {
    LocalNotification.instance ??= new LocalNotification();
    return LocalNotification.instance;
  }

  initialize(): void {
    this.active = false;
    const answered = () => {
      this.active = true;
      this.cancelAll();
    };
    plugin()?.requestPermission(answered);
  }

  /** Schedules what the player wants to be reminded of. Called when the app goes to the background. */
  updateStaticNotification(): void {
    if (!this.active || !IsMessageInit()) return;
    const wishes = this.getPushInfo();
    const isWished = (kind: number) => wishes[kind as keyof ReminderWishes] === ON;
    const level = gameData.getValue(MsgHead.DseUserInfo)?.info?.level ?? 0;
    const list: object[] = [];
    for (const row of configData.getTableArray(CfgHead.push_message_data)) {
      if (!isWished(row.id)) continue;
      const build = builders.get(row.id);
      if (!build) Console.log("LocalNotification Type Undefined! id=", row.id);
      const trigger = row.level <= level && build?.();
      if (!trigger || isQuiet(wishes, trigger)) continue;
      list.push({ id: Date.now() + Maths.Token(), title: row.desc_l, trigger, foreground: true, vibrate: true });
    }
    if (!list.length) return;
    Console.log("LocalNotification->", JSON.stringify(list));
    plugin()?.schedule(list, null, null, { skipPermission: true });
  }

  cancelAll(): void {
    Console.log("CancelAllLocalNotification");
    plugin()?.cancelAll();
  }

  /** As the player chose them; every kind at every hour before. */
  getPushInfo(): ReminderWishes {
    try {
      return { ...wishes, ...JSON.parse(LocalStorage.getItem(STORAGE_KEY) ?? "{}") };
    } catch {
      return { ...wishes };
    }
  }

  keepPushInfo(chosen: ReminderWishes): void {
    LocalStorage.setItem(STORAGE_KEY, JSON.stringify(chosen));
  }
}
