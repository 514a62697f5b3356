const memory = new Map<string, string>();

/** Private windows, full disks and closed-off frames refuse the browser's own store. */
function attempt<T>(action: (store: globalThis.Storage) => T): T | undefined {
  try {
    return action(globalThis.localStorage);
  } catch {
    return undefined;
  }
}

/** Texts by key that outlive the page where the browser allows it, and last for the run where it doesn't. */
export const Storage = {
  get(key: string): string | null {
    return memory.get(key) ?? attempt((store) => store.getItem(key)) ?? null;
  },

  /** Tells whether the text will outlive the page. */
  set(key: string, value: string): boolean {
    const kept = attempt((store) => {
      store.setItem(key, value);
      return true;
    });
    if (kept) memory.delete(key);
    else memory.set(key, value);
    return kept === true;
  },

  remove(key: string): void {
    memory.delete(key);
    attempt((store) => store.removeItem(key));
  },

  clear(): void {
    memory.clear();
    attempt((store) => store.clear());
  },
};
