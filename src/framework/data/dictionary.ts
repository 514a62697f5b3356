type Key = string | number;

/**
 * A map with two orders: the key list (insertion, `unshift`, `splice`), which everything follows, and the store's
 * own (whole numbers rising, then the rest), which only `forEachValue` follows.
 * A number and its decimal text are the same key. A null value counts as absent and isn't kept.
 */
export class Dictionary<V, K extends Key = Key> {
  private readonly _keys: K[] = [];
  private readonly _items: Record<Key, V> = Object.create(null);

  get length(): number {
    return this._keys.length;
  }

  push(key: K, value: V): V {
    return this.store(key, value, this._keys.length);
  }

  unshift(key: K, value: V): V {
    return this.store(key, value, 0);
  }

  /** Moves a present key; a negative index only removes it. */
  splice(index: number, key: K, value: V): V | null {
    this.remove(key);
    return index < 0 ? null : this.store(key, value, index);
  }

  getValue(key: K | string): V | undefined {
    return this._items[key];
  }

  getKey(index: number): K | undefined {
    return this._keys[index];
  }

  getIndexValue(index: number): V | null {
    if (index < 0) {
      console.log("Dictionary index out of range:", index);
      return null;
    }
    return index < this._keys.length ? this._items[this._keys[index]] : null;
  }

  shift(): V | null {
    return this.removeAt(0) ?? null;
  }

  pop(): V | null {
    return this.removeAt(this._keys.length - 1) ?? null;
  }

  remove(key: K | string): V | undefined {
    return this.removeAt(this._keys.findIndex((other) => String(other) === String(key)));
  }

  removeAt(index: number): V | undefined {
    if (index < 0 || index >= this._keys.length) return undefined;
    const [key] = this._keys.splice(index, 1);
    const value = this._items[key];
    delete this._items[key];
    return value;
  }

  allRemove(): void {
    while (this._keys.length) this.removeAt(0);
  }

  containsKey(key: K | string): boolean {
    return key in this._items;
  }

  containsValue(value: unknown): boolean {
    // biome-ignore lint/suspicious/noDoubleEquals: ids arrive as numbers and as decimal text
    return this.toArray().some((other) => other == value);
  }

  toArray(): V[] {
    return this._keys.map((key) => this._items[key]);
  }

  /** The key list itself, not a copy. */
  keys(): K[] {
    return this._keys;
  }

  forEachKey(callback: (key: K) => void, owner?: unknown): void {
    for (const key of [...this._keys]) callback.call(owner, key);
  }

  forEachValue(callback: (value: V) => void, owner?: unknown): void {
    for (const value of Object.values(this._items)) callback.call(owner, value);
  }

  private store(key: K, value: V, index: number): V {
    if (value === null || value === undefined) {
      this.remove(key);
      return value;
    }
    const old = this._items[key];
    if (old === undefined) this._keys.splice(index, 0, key);
    this._items[key] = value;
    return old ?? value;
  }
}
