import type { Field } from "../field";
import type { Step, StepOf } from "../steps";
import type { Unit } from "../unit";

/** Plays one kind of step; it settles when the next step may begin. */
export type Act<Name extends Step["do"]> = (
  field: Field,
  step: StepOf<Name>,
  /** Whom the step is about. */
  unit: StepOf<Name> extends { id: string } ? Unit : undefined,
) => Promise<void> | void;

export type Acts = { [Name in Step["do"]]: Act<Name> };
