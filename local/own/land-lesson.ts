import { kept } from "../game/player";

/** The lesson that whoever sees the guilds' land for the first time gets. */
export const landLesson = kept("landLesson", () => ({ isDone: false }));
