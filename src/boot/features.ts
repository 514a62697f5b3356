/**
 * The code of scenes and screens. It comes while the player looks at the login screen, and has to be there before the
 * game server's first message.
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
