/** Where the tutorial stops a battle. Any kind but `default` hides the controls on the right. */
export const EnumStopType = { default: 0, activeSKill: 1, fury: 2, furyP: 3 } as const;
export type EnumStopType = (typeof EnumStopType)[keyof typeof EnumStopType];

/** The tutorial sets it, the battle heeds it. */
export const Battle = {
  stopType: EnumStopType.default as EnumStopType,
};
