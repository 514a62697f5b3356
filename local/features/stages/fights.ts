import type { Feature } from "../../game/feature";

const NOT_OPEN = 3;

export default {
  on: {
    DceBattleStart: (player, { targetID }) => player.send("DseBattleStart", { targetID, result: NOT_OPEN }),
    DceBattleReview: (player, { battleid }) => player.send("DseBattleReview", { res: NOT_OPEN, battleid }),
  },
} satisfies Feature;
