// What the page shows until the game has a screen of its own.

declare global {
  /** The game calls it once; then it is gone. */
  var closeLoadingView: (() => void) | undefined;
}

const find = (id: string) => document.getElementById(id);

export function showLoadingView(): void {
  (find("bgimg") as HTMLElement).hidden = false;
  globalThis.closeLoadingView = () => {
    for (const id of ["bgimg", "logoDiv", "progressbarGifDiv"]) find(id)?.remove();
    globalThis.closeLoadingView = undefined;
  };
}

/** Builds under review show nothing but a moving strip. */
export function showProgress(isReview: boolean): void {
  const view = find(isReview ? "progressbarGifDiv" : "logoDiv");
  if (view) view.hidden = false;
}
