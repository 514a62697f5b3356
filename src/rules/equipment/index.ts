/** The equipment: what the player has, how it is shown, what it costs and gives back. */

export * from "./dots";
export * from "./growth";
export * from "./lists";
export * from "./open-panel";
export * from "./owned";
export * from "./quality";
export * from "./returns";
export { MILESTONES, mainValue as getMainValue } from "./sums";
export * from "./wearer";
