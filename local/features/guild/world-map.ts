/*
 * Connects players with the map on which guilds hunt beasts. Opening the map makes the player a
 * watcher and answers with everything on it; after that, operations are looked up by their type
 * and run on the land. What they do is written in the land modules, and the code here turns
 * refusals into the res of the answer. Each pass also tidies up the land and sets its hunters
 * going, if there is a land yet.
 */
import type { DceGuildBigEarthOpt } from "#protocol";
import { Refusal } from "#protocol/requests/common";
import { EarthOpt } from "#protocol/requests/world-map";
import type { Feature } from "../../game/feature";
import type { Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { row } from "../../game/tables";
import { knownLand, landOf } from "../../land";
import { hallList, hallOf } from "../../land/halls";
import { attack, hasten } from "../../land/hunt";
import { stir, wake } from "../../land/hunters";
import type { Land } from "../../land/land";
import { marchList, recall } from "../../land/marches";
import { clearOut, moveHall } from "../../land/moves";
import { landLesson } from "../../own/land-lesson";
import { researchBonus } from "../../own/research";
import { BEAST_FOUND, callGuild } from "../../people/chat-room";
import { guildOf } from "../../people/guilds";

/** What a player does on the map. */
const operations: Record<number, (land: Land, player: Player, request: DceGuildBigEarthOpt) => void> = {
  [EarthOpt.Attack]: attack,
  [EarthOpt.SpeedUp]: hasten,
  [EarthOpt.Recall]: recall,
  [EarthOpt.MoveBuilding]: moveHall,
  // Takes back what opening the map did. Leaving without having been a watcher does no harm.
  [EarthOpt.Leave]: (land, player) => land.watchers.delete(player),
  [EarthOpt.ShareBoss]: share,
};

/** Tells the guild of a beast, and the way there. */
function share(land: Land, player: Player, { strparam }: DceGuildBigEarthOpt): void {
  // The beast is looked up by its id among those on the land now, so one that is gone can't be
  // shared any more. This is checked before the membership, and its refusal comes first.
  const beast = [...land.beasts.values()].find(({ bossid }) => bossid === strparam) ?? refuse(Refusal.ConditionMissing);
  if (!guildOf(player)) refuse(Refusal.NotInGuild);
  const { level, Name_l } = row("guild_world_boss", beast.tblid) ?? {};
  callGuild(player, BEAST_FOUND, [player.account, `${level}级${Name_l}`, String(beast.cityno)]);
}

export default {
  pass: ({ world }) => {
    const land = knownLand(world);
    // Until a land is known in this world there is nothing to tidy up, and a pass shouldn't be
    // what creates one.
    if (!land) return;
    clearOut(land);
    stir(land);
  },
  commands: {
    /** Whether the lesson of the first visit is over. */
    setland(player, isDone) {
      // Just an explicit 0 starts the lesson over; the command without a number counts as done.
      landLesson(player).isDone = isDone !== 0;
    },
  },
  on: {
    DceGuildBigEarthData(player) {
      const land = landOf(player.world);
      const res = attempt(() => {
        // Comes first, so that a player without a guild is refused before he becomes a watcher.
        // The hall's place isn't used here, but the call precedes the reading of the hall list
        // below.
        hallOf(land, guildOf(player) ?? refuse(Refusal.NotInGuild));
        land.watchers.add(player);
        wake(land);
      });
      // After a refusal this is false, and spreading false adds nothing, so the answer carries res
      // alone.
      const lists = res === 0 && {
        bosslist: [...land.beasts.values()],
        guildlist: hallList(land),
        playerlist: marchList(land),
        mydata: { apdeper: 0, speeddeper: researchBonus(player, "march") },
      };
      player.send("DseGuildBigEarthData", { res, ...lists });
    },
    DceGuildBigEarthOpt(player, request) {
      const { type, param, strparam } = request;
      // An unknown type is refused before the land is fetched. The answer repeats type, param and
      // strparam, whether it worked or not, so the client can tell which operation it belongs to.
      const res = attempt(() => (operations[type] ?? refuse(Refusal.NotOpen))(landOf(player.world), player, request));
      player.send("DseGuildBigEarthOpt", { res, type, param, strparam });
    },
    DceGuildBigEarthGuide(player) {
      // The lesson counts as over as soon as the client reports it, without any condition.
      landLesson(player).isDone = true;
      player.send("DseGuildBigEarthGuide", { res: 0 });
    },
  },
} satisfies Feature;
