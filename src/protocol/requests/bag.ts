export enum BagRefusal {
  /** Takes the name of what is missing. */
  NotEnough = 501,
  AlreadyOwned = 1000049,
}

/** `msgType` of a pine cone that the wheel uses: what it brings is for the wheel to show. */
export const PINECONE_WHEEL = -1;

/** `Type` of a row of `item`: what using it does. */
export enum ItemType {
  Material = 2,
  Ticket = 3,
  PickOne = 4,
  SpiritExp = 7,
  ResearchTime = 8,
  MarchTime = 9,
  /** Restores stamina, so many times a day. */
  Food = 10,
  /** Restores action power. */
  Provisions = 13,
}

/** Items that have a part to play. */
export enum ItemId {
  /** A newcomer's, which the tutorial opens. */
  FirstBox = 1001,
  ArenaTicket = 1035,
  ArenaTicketPack = 1037,
  /** Two larger ones follow. */
  Pinecone = 1038,
  BoardDie = 1141,
}
