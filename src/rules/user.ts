/** The player: the record of the login, looks, and what he owns. */

export * from "./user/looks";
export * from "./user/owned";
export * from "./user/record";
export * from "./user/single-data";
