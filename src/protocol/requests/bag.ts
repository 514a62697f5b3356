export enum BagRefusal {
  AlreadyOwned = 1000049,
}
