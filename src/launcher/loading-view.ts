// What the page shows until the game has a screen of its own.

declare global {
  /** The game calls it once; then both are gone. */
  var closeLoadingView: (() => void) | undefined;
  /** Says why the game doesn't come, and offers to start anew. */
  var tellInLoadingView: ((text: string) => void) | undefined;
}

const find = (id: string) => document.getElementById(id) as HTMLElement;

function show(id: string): void {
  find(id).hidden = false;
}

export function showLoadingView(): void {
  show("bgimg");
  globalThis.tellInLoadingView = (text) => {
    find("status").textContent = text;
    find("progressbarGifDiv").hidden = true;
    show("logoDiv");
    show("again");
  };
  globalThis.closeLoadingView = () => {
    for (const id of ["bgimg", "logoDiv", "progressbarGifDiv"]) find(id).remove();
    globalThis.closeLoadingView = globalThis.tellInLoadingView = undefined;
  };
}

/** Builds under review show nothing but a moving strip. */
export function showProgress(isReview: boolean): void {
  show(isReview ? "progressbarGifDiv" : "logoDiv");
}
