export { openPanel } from "#uikit";
