export * from "./grid";
export * from "./march";
export { Attacker, territory } from "./territory";
export { worldView } from "./view";
