import { kept } from "../../game/player";

/** The investment and the gathering fund: whether they were bought, and what of them was taken. */
export const fundsOf = kept("welfare-funds", () => ({
  hasInvested: false,
  hasFreeGift: false,
  invested: [] as number[],
  hasFund: false,
  fund: [] as number[],
}));
