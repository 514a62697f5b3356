import type { Feature } from "../../game/feature";

/** Offers and events that the main face asks about. None of them runs. */
export default {
  on: {
    DceOneGetMoreOpt: (player, { optype }) => player.send("DseOneGetMoreOpt", { optype, getmoney: 0, showed: true }),
  },
} satisfies Feature;
