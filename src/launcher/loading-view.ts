// What the page shows until the game has a screen of its own.

declare global {
  /** The game calls it once; then both are gone. */
  var closeLoadingView: (() => void) | undefined;
  /** Says why the game doesn't come, and offers to start anew. */
  var tellInLoadingView: ((text: string) => void) | undefined;
}

const PATIENCE_MS = 15_000;

const find = (id: string) => document.getElementById(id) as HTMLElement;

function show(id: string): void {
  find(id).hidden = false;
}

export function showLoadingView(): void {
  show("bgimg");
  find("again").onclick = () => location.reload();
  globalThis.tellInLoadingView = (text) => {
    find("status").textContent = text;
    find("progressbarGifDiv").hidden = true;
    show("logoDiv");
    show("again");
  };
  const slow = setTimeout(globalThis.tellInLoadingView, PATIENCE_MS, "网络有些慢，请再等等，或者重新进入。");
  globalThis.closeLoadingView = () => {
    clearTimeout(slow);
    for (const id of ["bgimg", "logoDiv", "progressbarGifDiv"]) find(id).remove();
    globalThis.closeLoadingView = globalThis.tellInLoadingView = undefined;
  };
}

/** Builds under review show nothing but a moving strip. */
export function showProgress(isReview: boolean): void {
  show(isReview ? "progressbarGifDiv" : "logoDiv");
}
