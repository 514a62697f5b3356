export enum FirstRecharge {
  State = 1,
  Claim = 2,
}
