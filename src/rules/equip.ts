/** The equipment: what the player has, how it is shown, what it costs and gives back. */

export * from "./equip/dots";
export * from "./equip/growth";
export * from "./equip/lists";
export * from "./equip/open-panel";
export * from "./equip/owned";
export * from "./equip/quality";
export * from "./equip/returns";
export { MILESTONES, mainValue as getMainValue } from "./equip/sums";
export * from "./equip/wearer";
