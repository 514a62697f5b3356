/**
 * `State` and `Found` ask; the other two change something and act.
 */
export enum CollectOpt {
  State = 1,
  Found = 2,
  Activate = 3,
  OpenBox = 4,
}
