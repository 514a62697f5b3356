import { kept, keptToday, type Player } from "../game/player";
import { row, rows } from "../game/tables";
import type { World } from "../game/world";
import { everybody, personByUid } from "./people";

/** The id that stands for no guild. */
export const NO_GUILD = "0";
export const LEADER = 1;
export const MEMBER = 5;

interface Donation {
  /** 1 currency, 2 material. */
  kind: number;
  tblid: number;
  time: number;
}

/** The guild that a player belongs to, by its id, the rank there, and what it owes to this member. */
export const membershipOf = kept("guild", () => ({
  guild: NO_GUILD,
  grade: MEMBER,
  exp: 0,
  donations: [] as Donation[],
}));

/** A guild is kept with its leader, whose id is its own. */
export const hallOf = kept("guild-hall", () => ({
  name: "",
  badge: "1|11",
  declaration: "",
  notice: "",
  /** Whoever applies is in at once. */
  isOpen: true,
  neededLevel: 1,
  exp: 0,
  applicants: [] as string[],
}));

/** How often a player has donated today, by kind and row. */
export const donatedToday = keptToday("donations", () => ({
  times: { 1: {}, 2: {} } as Record<number, Record<number, number>>,
}));

export function guildOf(player: Player) {
  const { guild } = membershipOf(player);
  return guild === NO_GUILD ? undefined : guildById(player.world, guild);
}

export function guildById(world: World, id: string) {
  const leader = id === NO_GUILD ? undefined : personByUid(world, id);
  return leader && hallOf(leader).name ? { id, leader, hall: hallOf(leader) } : undefined;
}

export type Guild = NonNullable<ReturnType<typeof guildOf>>;

export function allGuilds(world: World): Guild[] {
  return everybody(world).flatMap(({ uid }) => guildById(world, uid) ?? []);
}

export const membersOf = ({ id, leader }: Guild) =>
  everybody(leader.world).filter((person) => membershipOf(person).guild === id);

export const expOf = (guild: Guild) =>
  membersOf(guild).reduce((sum, person) => sum + membershipOf(person).exp, guild.hall.exp);

/** The highest level that the experience is enough for. */
export function levelOf(guild: Guild): number {
  const sum = expOf(guild);
  return rows("guild_level").findLast(({ exp }) => exp <= sum)?.id ?? 1;
}

export const mostMembers = (guild: Guild) => row("guild_level", levelOf(guild))?.number ?? 0;

export const guildName = (player: Player) => guildOf(player)?.hall.name ?? "";
