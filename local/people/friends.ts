/*
 * Keeps friends and applicants of each player as lists of uids, and joins two players on both
 * sides at once.
 */
import { kept, type Player } from "../game/player";
import { keepPerson } from "./people";

export const friendsOf = kept("friends", ({ isBeginner }) => ({
  friends: isBeginner ? [] : ["2900000001", "2900000003", "2900000005"],
  applicants: isBeginner ? ["2900000009"] : ["2900000006", "2900000010"],
}));

export const areFriends = (a: Player, b: Player) => friendsOf(a).friends.includes(b.uid);

export function befriend(a: Player, b: Player): void {
  // Both sides are written because `areFriends` looks only into the first player's list.
  // Befriending twice adds no second entry.
  for (const [one, other] of [
    [a, b],
    [b, a],
  ]) {
    const circle = friendsOf(one);
    circle.applicants = circle.applicants.filter((uid) => uid !== other.uid);
    if (!circle.friends.includes(other.uid)) circle.friends.push(other.uid);
    keepPerson(one);
  }
}
