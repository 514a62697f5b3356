/**
 * Numbers the tutorial's two requests and its last chapter.
 */
export enum TutorialOpt {
  State = 1,
  Reached = 2,
}

export const LAST_CHAPTER = 19;
