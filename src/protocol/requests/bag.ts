export enum BagRefusal {
  /** Takes the name of what is missing. */
  NotEnough = 501,
  AlreadyOwned = 1000049,
}
