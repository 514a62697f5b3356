import { runtime } from "./runtime";

const PATIENCE = 3000;
/** An update that can't be had locks nobody out: the present version goes on. */
let hasFailed = false;

/** Whether the runtime is about to start a newer version of the game. It fetches that by itself. */
export async function checkUpdate(): Promise<boolean> {
  const manager = hasFailed ? undefined : runtime.getUpdateManager?.();
  if (!manager) return false;
  return new Promise((resolve) => {
    setTimeout(resolve, PATIENCE, false);
    manager.onCheckForUpdate(({ hasUpdate }) => {
      if (hasUpdate) runtime.showLoading({ title: "版本更新中...", mask: true });
      resolve(hasUpdate);
    });
    manager.onUpdateReady(() => {
      runtime.hideLoading();
      manager.applyUpdate();
    });
    manager.onUpdateFailed(() => {
      runtime.hideLoading();
      hasFailed = true;
    });
  });
}
