import { classByName } from "#engine";

// Objects of the rooms above, looked up when they are called: the framework loads without them.

export const busySpinner = () => classByName("game.ui.loading.Loading")?.Ins;
export const sceneCurtain = () => classByName("game.ui.loading.LoadingScene")?.Ins;
