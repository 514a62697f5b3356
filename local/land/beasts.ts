/*
 * Brings the beasts onto the land, takes them off and tells the clients. `land.beasts` is keyed by
 * city, and what leaves it stays in `land.gone` under the same city, so that a march that comes
 * too late can still learn what stood there. The table's count is the ceiling for each kind,
 * whether its beasts come at midnight or after a felling.
 */
import { EarthThing } from "#protocol/requests/world-map";
import { rows } from "../game/tables";
import type { Beast, Land } from "./land";

/** After so many ms another one comes for each that was felled. */
const RETURN = 45_000;

/** Beasts of the day, each kind as often as its table says. */
export function enterBeasts(land: Land): void {
  for (const { id, count } of rows("guild_world_boss_refresh")) for (let i = 0; i < count; i++) enter(land, id);
}

function enter(land: Land, tblid: number): Beast | undefined {
  const { count = 0, hp = 0 } = rows("guild_world_boss_refresh").find(({ id }) => id === tblid) ?? {};
  // A timer from `fell` can outlast midnight, when `enterBeasts` has already filled the kind; the
  // late beast then stays away.
  if ([...land.beasts.values()].filter((beast) => beast.tblid === tblid).length >= count) return undefined;
  const number = land.nextBeast++;
  const beast: Beast = {
    bossid: String(number),
    tblid,
    cityno: land.room(1, number),
    expiretime: String(land.world.midnight(1)),
    maxhp: String(hp),
    nowhp: String(hp),
    attackrecords: [],
    firstkillreward: !land.felled.has(tblid),
  };
  land.beasts.set(beast.cityno, beast);
  return beast;
}

/** They go at midnight, and others come. */
export function renewBeasts(land: Land): void {
  const now = land.world.now();
  const old = [...land.beasts.values()].filter(({ expiretime }) => Number(expiretime) <= now);
  if (!old.length) return;
  // Must come before `enterBeasts`, because `enter` reads it to decide on `firstkillreward`.
  land.felled.clear();
  for (const { cityno } of old) remove(land, cityno, false);
  enterBeasts(land);
  for (const updateboss of land.beasts.values()) land.tell("DseGuildBigEarthUpdateBoss", { updateboss });
}

export function fell(land: Land, { cityno, tblid }: Beast): void {
  land.felled.add(tblid);
  remove(land, cityno, true);
  for (const updateboss of land.beasts.values()) {
    // The first felling of a kind uses up the double reward of those still standing; only beasts
    // that lose it are told of.
    if (updateboss.tblid !== tblid || !updateboss.firstkillreward) continue;
    updateboss.firstkillreward = false;
    land.tell("DseGuildBigEarthUpdateBoss", { updateboss });
  }
  land.world.after(RETURN, () => {
    const updateboss = enter(land, tblid);
    if (updateboss) land.tell("DseGuildBigEarthUpdateBoss", { updateboss });
  });
}

function remove(land: Land, cityno: number, bossdead: boolean): void {
  const beast = land.beasts.get(cityno);
  if (beast) land.gone.set(cityno, beast);
  land.beasts.delete(cityno);
  land.tell("DseGuildBigEarthDelBuilding", { type: EarthThing.Boss, cityno, bossdead });
}
