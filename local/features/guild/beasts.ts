import type { Feature } from "../../game/feature";
import { rows } from "../../game/tables";

export default {
  on: {
    DceGuildBigEarthBossTypeData(player) {
      const kinds = new Set(rows("guild_world_boss").map(({ type }) => type));
      const bosstypelevelinfo = [...kinds].map((bosstype) => ({ bosstype, canbeatlevel: bosstype === 4 ? 0 : 2 }));
      player.send("DseGuildBigEarthBossTypeData", { bosstypelevelinfo });
    },
  },
} satisfies Feature;
