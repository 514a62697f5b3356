/** A module of its own, so that only browsers without WebGL load it. */
export { CanvasRenderer } from "pixi.js";
