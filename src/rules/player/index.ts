/** The player: the record of the login, looks, and what he owns. */

export * from "./looks";
export * from "./name";
export * from "./owned";
export * from "./record";
export * from "./single-data";
