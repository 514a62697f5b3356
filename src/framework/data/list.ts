/** A list of items with three attributes that it only carries. */
export class List<T> {
  Name = "";
  Tag: unknown = null;
  IsNotify = false;

  private arrData: T[] = [];

  get Count(): number {
    return this.arrData.length;
  }

  /** The items themselves, not a copy. */
  get Enumerator(): T[] {
    return this.arrData;
  }

  Add(item: T): void {
    this.arrData.push(item);
  }

  /**
   * Follows `Array.splice`: an index past the end appends, a negative one counts from the end, so
   * -1 in [a, b] gives [a, item, b].
   */
  Insert(item: T, index: number): void {
    this.arrData.splice(index, 0, item);
  }

  /**
   * Takes out the first occurrence; an absent item has index -1, which `RemoveAt` refuses.
   */
  Remove(item: T): boolean {
    return this.RemoveAt(this.arrData.indexOf(item));
  }

  RemoveAt(index: number): boolean {
    // Without this check `splice` would take -1 as the last item and drop it.
    if (!(index in this.arrData)) return false;
    this.arrData.splice(index, 1);
    return true;
  }

  Clear(): void {
    // Empties the array in place, so whoever holds `Enumerator` sees it empty too.
    this.arrData.length = 0;
  }

  Contains(item: T): boolean {
    return this.arrData.includes(item);
  }

  IndexOf(item: T): number {
    return this.arrData.indexOf(item);
  }

  ItemAt(index: number): T | undefined {
    return this.arrData[index];
  }

  clone(): List<T> {
    const copy = new List<T>();
    copy.arrData = [...this.arrData];
    copy.Name = this.Name;
    copy.Tag = this.Tag;
    copy.IsNotify = this.IsNotify;
    return copy;
  }
}
