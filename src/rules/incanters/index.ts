/** The incanters: what the player has, who wears them, how they grow. */

export * from "./config";
export * from "./growth";
export * from "./owned";
export * from "./slots";
