/*
 * Tells players at the start and on request that they have no guild, and answers help requests
 * with empty data.
 */
import type { Feature } from "../../game/feature";

/** The id that stands for no guild. */
const NONE = "0";

export default {
  start: (player) => player.send("DseGuildData", { id: NONE }),
  on: {
    DceGuildData: (player, { way }) => player.send("DseGuildData", { id: NONE, way }),
    DceGuildHelp: (player, { type }) => player.send("DseGuildHelp", { res: 0, type, helpdata: {} }),
  },
} satisfies Feature;
