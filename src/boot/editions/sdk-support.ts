import { registerClass, Storage } from "#engine";
import { platform } from "#framework";

/** Reports the moments of a player's life to the publisher: as a word in browsers, as a number in apps. */
function report(word: string, code: number): void {
  platform.statistics?.(word);
  platform.report?.(code);
}

export const PlatformRuntimeSdkSupport = {
  login: () => report("server", 1001),
  startGame: () => report("entergame", 1003),

  levelUp(_level: number): void {
    platform.statistics?.("levelup");
    if (platform.osType === "android") platform.report?.(1004);
  },

  /** Once for each player on a device. */
  createJob(): void {
    const key = `PlatformRuntimeSdkSupport.createJob.${platform.uid}`;
    if (Storage.get(key)) return;
    Storage.set(key, "1");
    report("create", 1002);
  },
};

registerClass("PlatformRuntimeSdkSupport", Object.assign(class {}, PlatformRuntimeSdkSupport));

declare module "#engine/registry" {
  interface ClassTypes {
    PlatformRuntimeSdkSupport: typeof PlatformRuntimeSdkSupport;
  }
}
