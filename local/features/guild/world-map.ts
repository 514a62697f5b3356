import type { DceGuildBigEarthOpt } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EarthOpt } from "#protocol/requests/world-map";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { knownLand, landOf } from "../../land";
import { hallList, hallOf } from "../../land/halls";
import { attack, hasten } from "../../land/hunt";
import { stir } from "../../land/hunters";
import type { Land } from "../../land/land";
import { recall } from "../../land/marches";
import { guildOf } from "../../people/guilds";

/** What a player does on the map. */
const operations: Record<number, (land: Land, player: Player, request: DceGuildBigEarthOpt) => void> = {
  [EarthOpt.Attack]: attack,
  [EarthOpt.SpeedUp]: hasten,
  [EarthOpt.Recall]: recall,
  [EarthOpt.Leave]: (land, player) => land.watchers.delete(player),
};

export default {
  pass: ({ world }) => {
    const land = knownLand(world);
    if (land) stir(land);
  },
  on: {
    DceGuildBigEarthData(player) {
      const land = landOf(player.world);
      const res = attempt(() => {
        hallOf(land, guildOf(player) ?? refuse(Refusal.NotInGuild));
        land.watchers.add(player);
      });
      const lists = res === 0 && {
        bosslist: [...land.beasts.values()],
        guildlist: hallList(land),
        playerlist: [...land.marches.values()],
        mydata: { apdeper: 0, speeddeper: 0 },
      };
      player.send("DseGuildBigEarthData", { res, ...lists });
    },
    DceGuildBigEarthOpt(player, request) {
      const { type, param, strparam } = request;
      const res = attempt(() => (operations[type] ?? refuse(Refusal.NotOpen))(landOf(player.world), player, request));
      player.send("DseGuildBigEarthOpt", { res, type, param, strparam });
    },
  },
} satisfies Feature;
