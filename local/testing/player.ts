import { Player } from "../game/player";
import { Saves } from "../game/saves";
import { World } from "../game/world";

/** Somebody in a town of his own, whom no server writes down. */
export const lonePlayer = (account: string, parts?: Player["stored"]) =>
  new Player(new World([], new Saves("")), account, "1", parts);
