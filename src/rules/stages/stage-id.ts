// A stage's id is chapter * 10000 + scene * 100 + stage; elite stages lie 1000000 higher. A scene's key is
// chapter * 100 + scene in both campaigns.

const ELITE = 1000000;

export const isElite = (stageId: number) => stageId > ELITE;
export const sceneKey = (stageId: number) => Math.floor((isElite(stageId) ? stageId - ELITE : stageId) / 100);
export const chapterOf = (stageId: number) => Math.floor(sceneKey(stageId) / 100);

/** The scene's number from the first one of the campaign on. */
export const sceneOrdinal = (stageId: number) => 6 * (chapterOf(stageId) - 1) + (sceneKey(stageId) % 100);
