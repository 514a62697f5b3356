/**
 * Both operations change the black list, so `requestKinds` lists neither as asking.
 */
export enum BlackListOpt {
  Add = 1,
  Remove = 2,
}

export enum ChatRefusal {
  TooLong = 1802,
  Silenced = 1806,
  Empty = 1000027,
}
