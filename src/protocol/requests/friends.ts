export enum FriendOpt {
  List = 1,
  Recommend = 2,
  Apply = 3,
  Answer = 4,
  Give = 5,
  Take = 6,
  TakeAll = 7,
  Part = 8,
  Search = 9,
  Applications = 10,
  Gifts = 11,
}

export enum FriendRefusal {
  GiftsTaken = 2513,
}

/** So many gifts of friends may be taken. */
export const GIFTS_A_DAY = 20;
