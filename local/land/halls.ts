/*
 * Finds a city for each guild's hall on first demand and describes the halls to clients, so even
 * asking for the list can build halls.
 */
import { allGuilds, type Guild, leaderOf, levelOf, mostMembers } from "../people/guilds";
import { card } from "../people/people";
import { HALL, type Land } from "./land";

/** The city of a guild's hall, which is built when somebody first asks for it. */
export function hallOf(land: Land, guild: Guild): number {
  const { id } = guild;
  const known = land.halls.get(id);
  if (known) return known;
  const city = land.room(HALL, 3 + 11 * land.halls.size);
  // Must be stored before the message: `hallData` calls `hallOf` again, which without this entry
  // would look for room again and never end.
  land.halls.set(id, city);
  land.tell("DseGuildBigEarthUpdateGuild", { updateguild: hallData(land, guild) });
  return city;
}

export const hallList = (land: Land) => allGuilds(land.world).map((guild) => hallData(land, guild));

export function hallData(land: Land, guild: Guild) {
  const { id: guildid, name, badge, members } = guild;
  return {
    guildid,
    name,
    badge,
    cityno: hallOf(land, guild),
    guildlevel: levelOf(guild),
    chiefname: card(leaderOf(land.world, guild)).name,
    membernum: Object.keys(members).length,
    membermax: mostMembers(guild),
  };
}
