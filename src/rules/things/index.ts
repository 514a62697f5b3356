/** Things: what the player has of them, how they add up, and what using them does. */

export {
  type BagEntry,
  convertMItemArray,
  getCacheItem,
  getDebrisAmount,
  getItemIndexByTid,
  getPropItemCount,
  updateItemList,
} from "../bag";
export { getPropNameColor } from "../quality-color";
export * from "./for-spirits";
export { getDropData, getDropDataArray, getPropArray, getSongGuoNum } from "./owned";
export * from "./sums";
export * from "./use";
