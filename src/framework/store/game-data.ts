import { registered } from "#engine";
import type { MessageEntry } from "../core/owning";
import { Dictionary } from "../data/dictionary";

/** The last server message of each id. Messages are shared, not copied: a change is seen by every later reader. */
@registered("game.common.GameData")
export class GameData {
  private readonly values = new Dictionary<unknown, string>();

  push(key: string, value: unknown): void {
    this.values.push(key, value);
  }

  getValue<T = any>(key: string | MessageEntry<T>): T | undefined {
    return this.values.getValue(typeof key === "object" ? String(key.id) : key) as T | undefined;
  }

  getClassData(name: string): unknown {
    return this.values.getValue(name);
  }

  containsKey(key: string): boolean {
    return this.values.containsKey(key);
  }

  remove(key: string | number): unknown {
    return this.values.remove(String(key));
  }
}
