export enum ReforgeSpirit {
  Resolve = 1,
  Rebirth = 2,
  ResolvePreview = 3,
  RebirthPreview = 4,
}
