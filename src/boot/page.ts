import { classNameOf } from "#engine";
import { Controller, type Notification, Path, type Scene, Scenes } from "#framework";

/** What the page around the game knows of it. */

/** Names what the player sees, for journeys that wait for it and for measurements. */
export function showsScreen(name: string): void {
  if (!globalThis.document) return;
  document.documentElement.dataset.screen = name;
  performance.mark(`screen ${name}`);
}

/** From now on the name follows the scenes: "main", "battle", "world". */
export function followScenes(): void {
  Controller.Add(Scenes.Scene_Change_Complete_Event, ({ Body: scene }: Notification<Scene>) => {
    const name = classNameOf(scene).replace(/^.*\./, "");
    showsScreen(name.replace(/Scenes?$/, "").toLowerCase());
  });
}

/** The town at night, for pages that show it beside the game: only a wide window fetches it. */
export function showTownAround(): void {
  if (!globalThis.document) return;
  const picture = new URL(Path._getUrlVer("assets/stage/town.jpg"), document.baseURI);
  document.documentElement.style.setProperty("--town", `url("${picture}")`);
}

const view = globalThis as {
  /** Takes the page's own start-up picture away. */
  closeLoadingView?(): void;
  /** Shows a text in it, and a way to start anew. */
  tellInLoadingView?(text: string): void;
};

export function closeLoadingView(): void {
  view.closeLoadingView?.();
}

export function tellInLoadingView(text: string): void {
  view.tellInLoadingView?.(text);
}
