/** What skills do beside their strike, by the numbers that the battle scene shows. */
export const Effect = {
  FuryUp: 1,
  Heal: 2,
  Shield: 3,
  AttackUp: 4,
  DefenceUp: 5,
  Return: 6,
  Stun: 101,
  Drain: 102,
  FuryDown: 103,
  FuryStolen: 104,
  DefenceDown: 105,
  AttackDown: 106,
  HitDown: 107,
  /** Nothing stuns who has it. */
  Calm: 108,
  /** A passive skill: this and its stat. */
  Passive: 10000,
} as const;

/** They stay with whoever strikes, or go to friends; all others go to the enemy. */
export const kindEffects: number[] = [Effect.FuryUp, Effect.AttackUp, Effect.DefenceUp, Effect.Calm];

/** Of two that are opposites only the stronger one lasts. */
export const opposites: Record<number, number | undefined> = {
  [Effect.AttackUp]: Effect.AttackDown,
  [Effect.AttackDown]: Effect.AttackUp,
};
