export enum NewDugeonOpt {
  State = 1,
  ClaimDaily = 2,
  BuyTries = 3,
  ClaimStars = 4,
  BuyStars = 5,
}
