import { allFeatures } from "../game/feature";
import type { ServerMessage } from "../game/frames";
import { features } from "../index";

/** The fields of all answers by the operations that fill them, as the features tell it. */
export const filledBy: { [N in ServerMessage]?: Record<string, "always" | readonly number[]> } = Object.assign(
  {},
  ...allFeatures(features).map(({ fills }) => fills),
);

const isFilled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : !!value);

/** The fields of a message that its operation has no right to. */
export function unlisted(name: ServerMessage, message: object): string[] {
  const fields = message as Record<string, unknown>;
  const operation = Number(fields.opttype || fields.opt_type || fields.type || fields.optype || fields.action);
  const isRefusal = !!(fields.res || fields.code);
  return Object.entries(filledBy[name] ?? {})
    .filter(([field, operations]) => {
      const isListed = !isRefusal && (operations === "always" || operations.includes(operation));
      return !isListed && isFilled(fields[field]);
    })
    .map(([field]) => `${name} ${operation}${isRefusal ? " refused" : ""}: ${field}`);
}
