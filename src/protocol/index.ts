export type * from "../generated/protocol";
export { EquipPos, ItemSourceType } from "../generated/protocol";
export type { ToObjectOptions } from "./kind";
export * from "./message-head";
export * from "./message-type";
export * from "./table-head";
