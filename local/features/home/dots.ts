import type { Feature } from "../../game/feature";
import { showWhole } from "../../game/show";
import { eventDots } from "../../own/events";

/** Red dots follow whatever the player does: each feature says when its own are due. */
export default {
  shows: [
    showWhole("DseRedDotInfo", (player) => ({
      reddotfunclist: player.world.features.flatMap(({ dots = {} }) =>
        Object.entries(dots).map(([id, isDue]) => ({ index: Number(id), state: isDue(player) })),
      ),
      reddotactivelist: eventDots(player),
    })),
  ],
} satisfies Feature;
