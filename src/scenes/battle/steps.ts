import type { BattleEnemyUnit, BattleOneUnit, BattleSpirits } from "#protocol";

/** Where in a fight somebody stands: 0 to 4 the player's side, 5 to 9 the enemy's. */
export type Slot = number;

/**
 * What a server action looks like on the screen, step by step, as plain data: `planAction` writes it, `acts` play it.
 * Steps follow one another; each tells by itself when the next one may begin, which can be before its picture is gone.
 * `id` is the fighter that a step is about, and it stands on the stage.
 */
export type Step =
  /** The camera goes to an enemy's place, 0 to 4. `isBeside`: the next step begins at once. */
  | { do: "pan"; place: number; isBeside?: boolean }
  /** The camera comes closer or steps back. */
  | { do: "zoom"; scale: number; isBeside?: boolean }
  | { do: "wait"; ms: number }
  | { do: "talk"; slot: Slot; text: string; ms: number; voice?: string }
  /** An ordinary strike: it is lifted, its light shows, it leaves the card of an own fighter and arrives. */
  | { do: "swing"; id: string }
  | { do: "fightEffect"; id: string }
  | { do: "flash"; id: string }
  | { do: "launch"; id: string; at: string }
  | { do: "hit"; id: string; by: string; effect: string }
  | { do: "miss"; id: string }
  /** A fury skill: who casts it, what it looks like, and how well it was timed. */
  | { do: "windUp"; id: string }
  | { do: "warn"; id: string }
  | { do: "cartoon"; id: string; targets: BattleEnemyUnit[] }
  /** As `cartoon`, on one of `count` who are struck each by their own; without a target it only shows. */
  | { do: "cartoonOn"; id: string; at: string; target?: BattleEnemyUnit; index: number; count: number }
  | { do: "grade"; id: string; grade: number }
  /** An incanter's deed is announced. */
  | { do: "incanter"; id: string; event: number }
  /** What changes for a fighter: healed, stunned, stronger … */
  | { do: "effect"; id: string; by: string; type: number; param: number; crit: boolean }
  /** Somebody fell, and a reserve takes the place. `record` is how it stands after the action. */
  | { do: "reserve"; id: string; fighter: BattleSpirits; record?: BattleOneUnit }
  /** Data that can't be shown; the log says why. */
  | { do: "problem"; text: string };

export type StepOf<Name extends Step["do"]> = Extract<Step, { do: Name }>;
