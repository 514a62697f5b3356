export enum ShopOpt {
  List = 1,
  Buy = 2,
}

/** Of the shop that sells pieces of spirits. */
export enum DecreeShopOpt {
  Buy = 1,
  State = 2,
}

export enum ShopRefusal {
  SoldOut = 703,
  TooDear = 704,
}

export const MOST_AT_ONCE = 99;
