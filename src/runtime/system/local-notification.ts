import { registered } from "#engine";
import { Console, callShell, Dates, LocalStorage, Maths } from "#framework";
import { CfgHead, MsgHead } from "#protocol";
import { configData } from "../config/game-config-data";
import { gameData, IsMessageInit } from "../store";

type Trigger = { every: { hour: number; minute: number } } | { in: number; unit: "second" };

const SERVICE = "LocalNotification";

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
    callShell(answered, answered, SERVICE, "requestPermission", []);
  }

  /** Schedules what the player wants to be reminded of. Called when the app goes to the background. */
  updateStaticNotification(): void {
    if (!this.active || !IsMessageInit()) return;
    const wishes = this.getPushInfo();
    const level = gameData.getValue(MsgHead.DseUserInfo)?.info?.level ?? 0;
    const list: object[] = [];
    for (const row of configData.getTableArray(CfgHead.push_message_data)) {
      if (wishes[row.id] !== 1) continue;
      const build = builders.get(row.id);
      if (!build) Console.log("LocalNotification Type Undefined! id=", row.id);
      const trigger = row.level <= level && build?.();
      if (!trigger) continue;
      list.push({ id: Date.now() + Maths.Token(), title: row.desc_l, trigger, foreground: true, vibrate: true });
    }
    if (!list.length) return;
    Console.log("LocalNotification->", JSON.stringify(list));
    callShell(() => {}, null, SERVICE, "schedule", [list]);
  }

  cancelAll(): void {
    Console.log("CancelAllLocalNotification");
    callShell(() => {}, null, SERVICE, "cancelAll", []);
  }

  /** 1 for each kind that the player wants; all of them until the player chooses. */
  getPushInfo(): Record<string, number> {
    const kept = LocalStorage.getItem(SERVICE);
    return kept ? JSON.parse(kept) : { 1: 1, 2: 1, 3: 1, 4: 1, 5: 1, 6: 1, 7: 1 };
  }
}
