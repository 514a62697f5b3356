/** Names one setting of a panel, object or scene; `T` is what is kept under it. */
export interface ValueKey<T = any> {
  readonly id: number;
  readonly valueType?: T;
}

export function valueKey<T>(id: number): ValueKey<T> {
  return { id };
}

export class ValueStore {
  private readonly values = new Map<number, unknown>();

  get<T>(key: ValueKey<T>): T | null {
    return (this.values.get(key.id) as T | undefined) ?? null;
  }

  set<T, V extends T | null>(key: ValueKey<T>, value: V): V {
    this.values.set(key.id, value);
    return value;
  }

  clear(): void {
    this.values.clear();
  }
}
