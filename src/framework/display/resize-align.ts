/** How an object follows the stage. */
export enum ResizeAlign {
  /** Keeps its size, centred. */
  CENTER = 1,
  /** Takes the stage's size. */
  FILL = 2,
  /** Scaled to fit, centred. */
  SCALE_INTACT = 3,
  /** Scaled to cover, centred. */
  SCALE_CLIP = 4,
  /** Scaled to the stage's width and height. */
  SCALE_FILL = 5,
}
