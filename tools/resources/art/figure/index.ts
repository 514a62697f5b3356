/*
 * Hands a look to the drawing function for its body; whatever is neither person nor beast goes to
 * `creature`.
 */
import type { Look } from "../cast";
import { beast } from "./beast";
import { creature } from "./creature";
import type { Figure } from "./figure";
import { person } from "./person";

export type { BoneName, Figure } from "./figure";
export { PARENTS } from "./figure";

export function figure(look: Look): Figure {
  if (look.body === "person") return person(look);
  return look.body === "beast" ? beast(look) : creature(look);
}
