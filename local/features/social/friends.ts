/*
 * Keeps each player's friends, applicants and the gifts of points given and taken today, and
 * serves them all through one request with a type. The handler first lets the type change
 * something, which may be refused, and then builds the answer from the state after it, so a
 * refused request still gets current lists. Friendship is stored on both sides and has to be made
 * through the function that updates both. An application to a neighbour is the exception in
 * timing: it is accepted later and brings a second, unasked answer.
 */
import type { DceFriendOpt, FriendData } from "#protocol";
import { DropType } from "#rules/drop-type";
import type { Feature } from "../../game/feature";
import { kept, keptToday, type Player } from "../../game/player";
import { attempt, refuse } from "../../game/refusal";
import { gain, thing } from "../../own/things";
import { guildName } from "../../people/guilds";
import { neighboursOf } from "../../people/neighbours";
import { card, everybody, keepPerson, personByUid } from "../../people/people";

const LIST = 1;
const RECOMMEND = 2;
const APPLY = 3;
const ANSWER = 4;
const GIVE = 5;
const TAKE = 6;
const TAKE_ALL = 7;
const PART = 8;
const SEARCH = 9;
const APPLICATIONS = 10;
const GIFTS = 11;

const MOST_GIFTS = 20;
const GIFTS_TAKEN = 2513;
const POINTS = 10;
const THINKING_TIME = 3000;

/**
 * Beginners start without friends and with one application; others start with three friends and
 * two applications.
 */
const friendsOf = kept("friends", ({ isBeginner }) => ({
  friends: isBeginner ? [] : ["2900000001", "2900000003", "2900000005"],
  applicants: isBeginner ? ["2900000009"] : ["2900000006", "2900000010"],
}));
const giftsToday = keptToday("friendship", () => ({ given: [] as string[], taken: [] as string[] }));

function befriend(a: Player, b: Player): void {
  for (const [one, other] of [
    [a, b],
    [b, a],
  ]) {
    const circle = friendsOf(one);
    // Any application between the two is settled here in both directions, so neither remains in a
    // list once they are friends.
    circle.applicants = circle.applicants.filter((uid) => uid !== other.uid);
    if (!circle.friends.includes(other.uid)) circle.friends.push(other.uid);
    keepPerson(one);
  }
}

function records(player: Player, uids: string[]): Partial<FriendData>[] {
  const { world } = player;
  return uids.flatMap((uid) => {
    // An uid that no longer leads to a person is left out instead of failing the whole list.
    const person = personByUid(world, uid);
    if (!person) return [];
    const isHere = person.session || neighboursOf(world).has(uid);
    // "0" marks somebody who is present, which neighbours always are. Everybody else is shown as
    // last seen 3600 before now, whatever the real time was.
    const lasttime = isHere ? "0" : String(world.now() - 3600);
    return [
      {
        ...card(person),
        lasttime,
        guildname: guildName(person),
        issend: giftsToday(player).given.includes(uid),
        pointid: uid,
      },
    ];
  });
}

/** Neighbours think about it for a moment, then agree; other players find the application in their list. */
function apply(player: Player, uid: string): void {
  const { world } = player;
  const person = personByUid(world, uid) ?? refuse(14);
  if (person === player || friendsOf(player).friends.includes(uid)) refuse(2);
  if (neighboursOf(world).has(uid)) {
    // The request itself is answered at once, without the new friend. The list sent from here
    // brings the friend in.
    world.after(THINKING_TIME, () => {
      befriend(player, person);
      player.send("DseFriendOpt", answer(player, LIST));
    });
    return;
  }
  const { applicants } = friendsOf(person);
  if (!applicants.includes(player.uid)) applicants.push(player.uid);
  // The changed list belongs to the other person, not to the player who asked, so it is that
  // person who must be kept.
  world.keep(person);
}

function takeGifts(player: Player, uids: string[]): void {
  const { taken } = giftsToday(player);
  for (const uid of uids) {
    // Checked before each gift: with 19 taken, one more passes and the next is refused. Taking all
    // from 25 friends thus ends in a refusal at the 21st.
    if (taken.length >= MOST_GIFTS) refuse(GIFTS_TAKEN);
    if (taken.includes(uid) || !friendsOf(player).friends.includes(uid)) refuse(2);
    taken.push(uid);
    gain(player, [thing(DropType.Currency, 4, POINTS)]);
  }
}

function act(player: Player, { type, uid, isPass, isAll }: DceFriendOpt): void {
  const circle = friendsOf(player);
  if (type === APPLY) apply(player, uid);
  else if (type === ANSWER) {
    // The application goes whether it is accepted or turned down; only a pass leads on to a
    // friendship.
    circle.applicants = circle.applicants.filter((other) => other !== uid);
    if (isPass) befriend(player, personByUid(player.world, uid) ?? refuse(14));
  } else if (type === GIVE) {
    const { given } = giftsToday(player);
    // The filter runs over the list as it was before the push, so a friend who got points today
    // isn't entered again.
    given.push(...(isAll ? circle.friends : [uid]).filter((friend) => !given.includes(friend)));
  } else if (type === TAKE) takeGifts(player, [uid]);
  else if (type === TAKE_ALL) takeGifts(player, gifts(player));
  else if (type === PART) circle.friends = circle.friends.filter((friend) => friend !== uid);
}

/** Every friend sends points once a day. */
function gifts(player: Player): string[] {
  const { taken } = giftsToday(player);
  // The result is a new list, so takeGifts can add to the taken ones while it walks through it.
  return friendsOf(player).friends.filter((uid) => !taken.includes(uid));
}

/** The own friends are in every answer but those that offer strangers. */
function answer(player: Player, type: number, typed = "") {
  const { friends, applicants } = friendsOf(player);
  const strangers = everybody(player.world).filter((person) => person !== player && !friends.includes(person.uid));
  let listed = friends;
  if (type === RECOMMEND) listed = strangers.slice(0, 6).map(({ uid }) => uid);
  // The typed text is matched against any part of the name, with case respected. It arrives in the
  // uid field of the request.
  if (type === SEARCH) listed = strangers.filter((one) => card(one).name.includes(typed)).map(({ uid }) => uid);
  if (type === APPLY) listed = [];
  return {
    res: 0,
    type,
    friend_list: records(player, listed),
    request_list: type === ANSWER || type === APPLICATIONS ? records(player, applicants) : [],
    point_list: type === TAKE || type === TAKE_ALL || type === GIFTS ? records(player, gifts(player)) : [],
    point_get: giftsToday(player).taken.length,
  };
}

export default {
  on: {
    DceFriendOpt(player, request) {
      const { type, uid, isPass } = request;
      const res = attempt(() => act(player, request));
      // The res of the attempt comes after the spread and replaces the 0 that the answer carries
      // by default.
      player.send("DseFriendOpt", { ...answer(player, type, uid), res, isPass });
    },
  },
} satisfies Feature;
