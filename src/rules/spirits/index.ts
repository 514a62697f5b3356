/** The spirits: their records, lists and looks, and how they grow. */

export * from "../spirit-growth/bonus-texts";
export * from "../spirit-growth/conditions";
export * from "../spirit-growth/preview";
export * from "../spirit-growth/spent";
export * from "../spirit-growth/stats";
export * from "../spirit-growth/team-lock";
export * from "../spirit-growth/tracks";
export * from "./appearance";
export * from "./config";
export * from "./data";
export * from "./lists";
export * from "./order";
