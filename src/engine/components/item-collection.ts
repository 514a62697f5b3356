import { Emitter, UIEvent } from "../events";

/** What a collection reports with `UIEvent.Change`. */
export type CollectionChange<T> =
  | { kind: "add" | "remove" | "update"; item: T; index: number }
  | { kind: "reset"; item?: undefined; index?: undefined };

/** A list of data that reports its changes, so that a list redraws only the rows concerned. */
export class ItemCollection<T = unknown> extends Emitter {
  #items: T[];

  constructor(items: Iterable<T> = []) {
    super();
    this.#items = [...items];
  }

  get length(): number {
    return this.#items.length;
  }

  get items(): readonly T[] {
    return this.#items;
  }

  getAt(index: number): T | undefined {
    return this.#items[index];
  }

  indexOf(item: T): number {
    return this.#items.indexOf(item);
  }

  add(item: T, index = this.#items.length): void {
    const place = Math.max(0, Math.min(index, this.#items.length));
    this.#items.splice(place, 0, item);
    this.#report({ kind: "add", item, index: place });
  }

  remove(item: T): void {
    this.removeAt(this.#items.indexOf(item));
  }

  removeAt(index: number): T | undefined {
    if (index < 0 || index >= this.#items.length) return undefined;
    const [item] = this.#items.splice(index, 1);
    this.#report({ kind: "remove", item, index });
    return item;
  }

  /** Puts another item in the place of one; only its row redraws. */
  replaceAt(index: number, item: T): void {
    if (index < 0 || index >= this.#items.length) return;
    this.#items[index] = item;
    this.#report({ kind: "update", item, index });
  }

  /** Tells that an item has changed inside. */
  itemUpdated(item: T): void {
    const index = this.#items.indexOf(item);
    if (index >= 0) this.#report({ kind: "update", item, index });
  }

  replace(items: Iterable<T>): void {
    this.#items = [...items];
    this.#report({ kind: "reset" });
  }

  clear(): void {
    this.replace([]);
  }

  #report(change: CollectionChange<T>): void {
    this.emit(UIEvent.Change, change);
  }
}
