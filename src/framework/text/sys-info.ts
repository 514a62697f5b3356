/*
 * Finds out the browser, system, device and engine by matching the user agent against tables of
 * patterns. `readUserAgent` builds a new result from its arguments alone, while `getUaInfo` runs
 * it once on the real environment and keeps the answer in a shared object. `getSysStr` boils that
 * down to one word for the device.
 */
import { platform } from "../util/platform";

/**
 * The keys become the keys of the result. Entries of a table don't exclude each other: all
 * patterns are tried, and several may match.
 */
const PATTERNS = {
  browser: {
    IE: /MSIE (\d+)|rv:(11)\.0/i,
    Edge: /Edge\/(\d+)/i,
    Chrome: /Chrome\/(\d+)/i,
    FireFox: /Firefox\/(\d+)/i,
    Safari: /Safari\/(\d+)/i,
    Opera: /OPR\/(\d+)/i,
    Wecat: /MicroMessenger\/(\d+)/i,
  },
  os: {
    Windows: /Windows NT (\d+\.\d+); WOW(\d*){0,1}/i,
    MacOS: /Mac OS X (\d{0,9}_?\d{0,9}_?\d{0,9})/,
    IOS: /iP.*;.* OS (\d+_?\d+_?\d{0,9})/i,
    Android: /Android (\d{0,9}\.?\d{0,9}\.?\d{0,9})/i,
    Linux: /Linux/i,
    BlackBerry: /BB(\d+)/i,
    Tablet: /Tablet OS (\d{0,9}\.?\d{0,9}\.?\d{0,9})/i,
  },
  client: {
    PC: /Windows|Mac OS X /i,
    iPhone: /iPhone/i,
    iPad: /iPad/i,
    Android: /Android/i,
    Mobile: /iPhone|Android|BB\d+|PlayBook|Mobile/i,
    Pad: /iPad/i,
  },
  enigne: {
    WebKit: /WebKit\/(\d+)/i,
    Trident: /Trident\/(\d+)/i,
    Gecko: /Gecko\/(\d+)/i,
    AppleWebKit: /AppleWebKit\/(\d+)/i,
  },
};

type Found<T> = { [K in keyof T]?: string };

export interface UaInfo {
  browser: Found<typeof PATTERNS.browser>;
  os: Found<typeof PATTERNS.os> & { bit?: string };
  client: Found<typeof PATTERNS.client>;
  enigne: Found<typeof PATTERNS.enigne>;
  isInit: boolean;
}

/**
 * Filled in place on the first request. The copied `isInit: true` is what stops a second reading.
 */
const info: UaInfo = { browser: {}, os: {}, client: {}, enigne: {}, isInit: false };

/** What kind of device and browser this is; read once. */
export function getUaInfo(): UaInfo {
  if (!info.isInit) Object.assign(info, readUserAgent(globalThis.navigator?.userAgent ?? "", platform.system));
  return info;
}

/** The client's system type, as the login reports it. */
export function getSysStr(): string | undefined {
  const { Android, iPhone, iPad, Pad, PC } = getUaInfo().client;
  // `PC` comes last because an iPhone or iPad may also name "Mac OS X " and match it.
  return Android || iPhone || iPad || Pad || PC;
}

/** `system` is what a mini-game runtime says of its system; it counts for more than the user agent. */
export function readUserAgent(userAgent: string, system?: string): UaInfo {
  const found: UaInfo = { browser: {}, os: {}, client: {}, enigne: {}, isInit: true };
  for (const [table, patterns] of Object.entries(PATTERNS)) {
    const entries = found[table as keyof typeof PATTERNS] as Record<string, string>;
    for (const [name, pattern] of Object.entries(patterns)) {
      const match = pattern.exec(userAgent);
      if (!match) continue;
      // Client patterns have no groups, so the entry holds its own name. The other tables store
      // the first filled group: "rv:11.0" gives IE "11" from its second one, and Linux, without
      // groups, falls back to its name.
      if (table === "client") entries[name] = name;
      else entries[name] = match[1] || match[2] || name;
      // Only the Windows pattern has a second group here: "Windows NT 6.1; WOW64" gives version
      // "6.1" and bit "64".
      if (table === "os" && match[2]) found.os.bit = match[2];
    }
  }
  if (system === undefined) return found;
  // Only the system table is emptied. The client entries stay, and one of them may be overwritten
  // with the runtime's text.
  found.os = {};
  if (system.includes("iOS")) found.os.IOS = found.client.iPhone = system;
  else if (system.includes("Android")) found.os.Android = found.client.Android = system;
  return found;
}
