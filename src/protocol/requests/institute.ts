/**
 * Only `InstituteOptData` asks; the other two operations count as acting.
 */
export enum InstituteOpt {
  InstituteOptData = 1,
  InstituteOptUpgrade = 2,
  InstituteOptFreeOver = 3,
}
