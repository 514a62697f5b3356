// Phones keep the script engine of their system: what the language has learned since 2020 and the game uses.
// biome-ignore-all lint/complexity/noBannedTypes: any object may get a method

function add(target: object, methods: Record<string, Function>): void {
  for (const [name, value] of Object.entries(methods)) {
    if (!(name in target)) Object.defineProperty(target, name, { value, writable: true, configurable: true });
  }
}

type List = unknown[];
type Test = (item: unknown, index: number, list: List) => unknown;

function at(this: List | string, index: number) {
  return this[index < 0 ? this.length + index : index];
}

add(Object, { hasOwn: (object: object, name: string) => !!Object.getOwnPropertyDescriptor(object, name) });
add(String.prototype, {
  at,
  replaceAll(this: string, part: string, by: string | (() => string)) {
    return this.split(part).join(typeof by === "string" ? by : by());
  },
});
add(Array.prototype, {
  at,
  findLastIndex(this: List, test: Test) {
    let index = this.length - 1;
    while (index >= 0 && !test(this[index], index, this)) index--;
    return index;
  },
  findLast(this: List, test: Test) {
    return this[this.findLastIndex(test)];
  },
  toSorted(this: List, order?: (a: unknown, b: unknown) => number) {
    return [...this].sort(order);
  },
  toReversed(this: List) {
    return [...this].reverse();
  },
});
add(Object.getPrototypeOf(Uint8Array.prototype), { at });
