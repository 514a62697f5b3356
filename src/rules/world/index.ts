export * from "./grid";
export * from "./march";
export { territory } from "./territory";
export { worldView } from "./view";
