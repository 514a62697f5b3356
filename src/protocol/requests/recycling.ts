export enum ReforgeSpirit {
  Resolve = 1,
  Rebirth = 2,
  ResolvePreview = 3,
  RebirthPreview = 4,
}

export enum ReforgeEquip {
  Resolve = 1,
  Rebirth = 2,
}

/** In cash, for a spirit as for a piece of equipment. */
export const REBIRTH_PRICE = 50;
/** The share of what growth has cost that comes back when something is taken apart. */
export const RESOLVE_SHARE = 0.8;
/** How many go at once. */
export const RESOLVE_LIMIT = 5;
