/** State that the framework heeds itself; the tutorial writes it: `State.Guide.IsNewPlayer2`. */
export const Guide = {
  /** The new-player tutorial is running. */
  IsNewPlayer2: false,
  /** The level-up guide is running. */
  IsLevelGuide: false,
};
