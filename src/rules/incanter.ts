/** The incanters: what the player has, who wears them, how they grow. */

export * from "./incanter/growth";
export * from "./incanter/owned";
export * from "./incanter/slots";
export * from "./incanter-config";
