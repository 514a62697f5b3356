export * from "./grid";
export * from "./march";
export { Attacker, Territory, territory } from "./territory";
export { worldView } from "./view";
