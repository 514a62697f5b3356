export enum IncanterGearUp {
  PutOn = 1,
  TakeOff = 2,
  Fill = 3,
  TakeAllOff = 4,
  Show = 5,
}

export enum IncanterDevelop {
  LevelUp = 1,
  Refine = 2,
}

export enum IncanterDraw {
  Show = 1,
  /** For cash: `param` 1 ten times. */
  Inner = 2,
  /** At the layer that the player has come to; `param` 1 to 3 for quick explorations. */
  Layer = 3,
}

export enum IncanterReforge {
  Cut = 1,
  Preview = 2,
}
