/** What skills do beside their strike, by the numbers that the battle scene shows. */
export const Effect = {
  FuryUp: 1,
  Heal: 2,
  Shield: 3,
  AttackUp: 4,
  Return: 6,
  Stun: 101,
  Drain: 102,
  FuryDown: 103,
  DefenceDown: 105,
  AttackDown: 106,
  HitDown: 107,
} as const;

/** Of two that are opposites only the stronger one lasts. */
export const opposites: Record<number, number | undefined> = {
  [Effect.AttackUp]: Effect.AttackDown,
  [Effect.AttackDown]: Effect.AttackUp,
};
