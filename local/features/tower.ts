/*
 * Tells the client how far the player has climbed, read from the stored ventures; nothing is
 * changed here.
 */
import type { Feature } from "../game/feature";
import { venturesOf } from "../own/ventures";

/** How far the player has climbed. */
export default {
  on: {
    DceDevilTowerOpt(player, { type }) {
      const { floor } = venturesOf(player);
      // After floor 4 this sends curlayer 5 and maxlayer 4.
      player.send("DseDevilTowerOpt", { type, res: 0, deviltower: { curlayer: floor + 1, maxlayer: floor } });
    },
  },
} satisfies Feature;
