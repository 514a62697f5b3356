/**
 * Code, skins and pictures of scenes and screens. They come while the player looks at the login screen, and have to be
 * there before the game server's first message.
 */
let load: () => Promise<unknown> = async () => {};
let loading: Promise<unknown> | undefined;

export function setFeatures(loader: () => Promise<unknown>): void {
  load = loader;
}

export function loadFeatures(): Promise<unknown> {
  loading ??= load();
  return loading;
}
