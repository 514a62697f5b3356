/** How a spirit is shown, wherever that happens. Each function fills parts of the component that it is given. */
export * from "./bonus-rows";
export * from "./drop-targets";
export * from "./formats";
export * from "./looks";
export * from "./order";
export * from "./radar";
export { CardItemWidth, getCardItemList, getSpiritsCardItem, setSpiritsCardItem } from "./spirits-card-item";
export * from "./talents";
