/** The boards of the ranking panel. All but the last are asked for with `DceRankList`. */
export enum Board {
  Arena = 1,
  Tower = 2,
  Power = 3,
  Level = 4,
  Championship = 5,
}
