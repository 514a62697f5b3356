import { callShell } from "./shell";

/** The app's folders on the device. */
export interface FileSystems {
  /** The folder of the app's own bundle. */
  bundle: string;
}

let folders: FileSystems | null = null;

/** Asks the shell once; later calls get the kept answer at once. */
export function getAvailableFileSystems(callback: (folders: FileSystems) => void, owner?: unknown): void {
  if (folders) {
    callback.call(owner, folders);
    return;
  }
  const answered = (answer: FileSystems) => {
    folders = answer;
    callback.call(owner, answer);
  };
  callShell(answered, null, "Tarvel", "getAvailableFileSystems", []);
}

/** Where a share goes, and what it is, in the words of the two share plugins. */
export const NativeWechatScene = { SESSION: 0, TIMELINE: 1, FAVORITE: 2 } as const;
export const NativeWechatType = { APP: 1, EMOTION: 2, FILE: 3, IMAGE: 4, MUSIC: 5, VIDEO: 6, WEBPAGE: 7 } as const;
export const NativeQQSDKScene = { QQ: 0, QQZone: 1, Favorite: 2 } as const;
export const NativeQQSDKClientType = { QQ: 0, TIM: 1 } as const;
