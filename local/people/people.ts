/*
 * Finds people by uid or name, whether residents or real players, and describes them for lists.
 * Callers need not know which kind they hold: `keepPerson` saves real players and passes over the
 * rest.
 */
import type { Player } from "../game/player";
import type { World } from "../game/world";
import { recordOf, vipLevel } from "../own/record";
import { neighboursOf } from "./neighbours";
import { strengthOf } from "./resident";
import { townsman } from "./townsfolk";

/**
 * Residents are asked first, so their uids win over a player's. Undefined means that nobody has
 * this uid.
 */
export function personByUid(world: World, uid: string): Player | undefined {
  return neighboursOf(world).get(uid)?.player ?? townsman(world, uid) ?? world.byUid(uid);
}

/** Writes down a change to somebody else. Neighbours are made anew with each start. */
export function keepPerson(person: Player): void {
  const { uid, world } = person;
  if (!neighboursOf(world).has(uid) && !townsman(world, uid)) person.world.keep(person);
}

/**
 * Neighbours come first and townsfolk are left out, so `personByName` finds no townsfolk, and a
 * neighbour before a player of the same name.
 */
export function everybody(world: World): Player[] {
  return [...[...neighboursOf(world).values()].map(({ player }) => player), ...world.known];
}

export const personByName = (world: World, name: string) =>
  everybody(world).find((person) => recordOf(person).name === name);

/** A player as lists of people show one. */
export function card(person: Player) {
  const record = recordOf(person);
  const { name, level, head, frame } = record;
  return {
    uid: person.uid,
    name,
    level,
    head,
    headframe: frame,
    viplevel: vipLevel(record),
    power: strengthOf(person),
  };
}
