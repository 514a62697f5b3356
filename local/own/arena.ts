import { kept } from "../game/player";

export const arenaOf = kept("arena", ({ isBeginner }) => ({ rank: isBeginner ? 211 : 120 }));
