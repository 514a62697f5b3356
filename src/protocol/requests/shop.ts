export enum ShopOpt {
  List = 1,
  Buy = 2,
}

export enum ShopRefusal {
  SoldOut = 703,
  TooDear = 704,
}
