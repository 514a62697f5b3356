/*
 * Holds one shared record, empty at first, of commands by name.
 */
import type { Player } from "./player";
import type { World } from "./world";

export type Command = (player: Player, ...numbers: number[]) => void;
export const commands: Record<string, Command> = {};

