export { check, contentCheck } from "./banned-words";
export { CostCheck } from "./cost-check";
export { getParticle } from "./particle";
export { recharge } from "./recharge";
