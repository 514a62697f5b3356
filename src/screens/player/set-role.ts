/** What a `DceSetRole` asks for; the answer bears the same type. */
export enum SetRole {
  RandomNames = 1,
  Name = 2,
  Head = 3,
  Suit = 4,
  MainSpirit = 5,
  Frame = 6,
}
