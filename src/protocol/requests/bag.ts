export enum BagRefusal {
  /** Takes the name of what is missing. */
  NotEnough = 501,
  AlreadyOwned = 1000049,
}

/** `msgType` of a pine cone that the wheel uses: what it brings is for the wheel to show. */
export const PINECONE_WHEEL = -1;
